// Texts that float above a count bar: skill names, bubbles, misses,
// and numbers of fallen and revived soldiers.
#include "app/views/combat/costsprite.h"

#include <cmath>
#include <limits>

#include "base/files.h"
#include "base/format.h"
#include "engine/action.h"
#include "engine/engine.h"
#include "engine/image.h"
#include "engine/layout.h"
#include "engine/timeline.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {

constexpr float numberAside = 54, rise = 15;
constexpr Color damageColor{255, 92, 70}, healColor{124, 232, 128}, ink{22, 26, 36}, white{255, 255, 255},
    black{0, 0, 0};

std::shared_ptr<Text> NewOutlinedText(const std::string& text, int size, Color color, Color outline) {
    auto label = New<Text>(text, size, boldFont);
    label->SetTextColor(color);
    label->SetOutline(outline, 2);
    return label;
}

std::shared_ptr<Image> NewSignImage(const std::string& name, float scale, Vec2 place = {}) {
    auto image = New<Image>("icon/combat/" + name + ".png");
    image->SetScale(scale);
    image->SetPosition(place);
    image->SetCascadeOpacity(true);
    return image;
}

// A number in an optional bitmap font, in which "*" and "#" are the signs for fallen
// and revived soldiers. Null if the font is missing.
std::shared_ptr<Text> NewBitmapNumber(bool critical, bool animate, double delta) {
    const char* kind = delta > 0 ? "heal" : animate && !critical ? "die" : "dmg";
    const std::string font = base::Format("font/combat_norm_%s.fnt", kind);
    if (!base::TheFiles().Exists(font)) return nullptr;
    const char* sign = !animate || critical ? "" : delta > 0 ? "#" : "*";
    return New<Text>(sign + CostSprite::NumberText(delta), 20, font);
}

}  // namespace

NodePtr NewSkillName(const std::string& text) {
    const NodePtr name = LoadLayout("ui/test.csb");
    FindPart<Text>(*name, "skillName").SetText(GetDesc(text));
    if (const NodePtr plate = name->Find("plate")) plate->SetCascadeOpacity(true);
    Timeline::Of(*name).Play("shake");
    return name;
}

NodePtr CostSprite::NewHolder() {
    auto holder = New<Node>();
    holder->SetCascadeOpacity(true);
    floating_->AddChild(holder);
    return holder;
}

void CostSprite::FloatUp(Node& holder) {
    holder.SetOpacity(0);
    holder.Run(Sequence({MoveBy(0.13, {0, rise}), Wait(0.17), MoveBy(0.67, {0, rise}), RemoveSelf()}));
    holder.Run(Sequence({FadeIn(0.13), Wait(0.34), FadeOut(0.5)}));
}

void CostSprite::AddCost(bool critical, bool animate, double delta) {
    queue_.push_back([this, critical, animate, delta] { PlayHPChange(critical, animate, delta); });
}

void CostSprite::PlayString(std::vector<std::string> lines, Kind kind) {
    queue_.push_back([this, lines = std::move(lines), kind] { PlayText(lines, kind); });
}

void CostSprite::PlayText(const std::vector<std::string>& lines, Kind kind) {
    const NodePtr holder = NewHolder();
    if (kind == SKILL) {
        constexpr float scale = 0.85f;
        const NodePtr name = NewSkillName(lines.front());
        name->SetScale(scale);
        name->SetPosition(0, rise);  // skill names stay at this height, other texts float up beyond it
        holder->AddChild(name);
        const Size size = FindPart<Text>(*name, "skillName").GetSize() * scale;
        PlaceSign(holder, size, TextPlaces(size), false);
        return holder->Run(Sequence({Wait(0.8), FadeOut(0.2), RemoveSelf()}));
    }
    constexpr float apart = 30;
    const auto last = static_cast<float>(lines.size() - 1);
    Size size;
    for (size_t i = 0; i < lines.size(); ++i) {
        const auto sign = NewSignImage(kind == MISS ? "unattack" : "speek", kind == MISS ? 0.8f : 1);
        const auto label = kind == MISS ? NewOutlinedText(GetDesc(lines[i]), 24, black, white)
                                        : NewOutlinedText(lines[i], 20, white, black);
        label->SetPosition(sign->GetSize().width / 2, sign->GetSize().height / 2);
        sign->AddChild(label);
        sign->SetPosition(0, apart * (static_cast<float>(i) - last / 2));
        holder->AddChild(sign);
        size = {sign->GetSize().width * sign->ScaleX(), apart * (last + 1)};
    }
    PlaceSign(holder, size, TextPlaces(size), false);
    FloatUp(*holder);
}

std::string CostSprite::NumberText(double delta) { return base::Format("%d", static_cast<int64_t>(delta)); }

// ---- positions of floating texts

// Positions for numbers by priority: on the unit's own side, on the opponents' side, above the unit.
CostSprite::Places CostSprite::NumberPlaces() const {
    constexpr float step = 11;
    constexpr int lines = 8;
    const float side = soldier_ && soldier_->isDefend ? 1 : -1, lowest = IsAtUpperEdge() ? -44 : 0,
                up = IsAtUpperEdge() ? -step : step;
    Places places;
    for (float column : {side * numberAside, -side * numberAside, 0.f})
        for (int line = 0; line < lines; ++line)
            places.push_back({column, lowest + up * static_cast<float>(line)});
    return places;
}

// Positions for texts by priority: above the unit, on the opponents' side, behind the unit. If there is no
// room above the unit, the first position is below its bar.
CostSprite::Places CostSprite::TextPlaces(Size size) const {
    constexpr float step = 20, barWidth = 76;
    const bool below = IsAtUpperEdge();
    const float beside = (soldier_ && soldier_->isDefend ? -1.f : 1.f) * (barWidth + size.width) / 2;
    Places places;
    for (int line = 0; line < 4; ++line) {
        const float away = size.height / 2 + step * static_cast<float>(line);
        places.push_back({0, below ? -40 - away : away - 10});
    }
    for (float column : {beside, 2 * beside, -beside, 3 * beside})
        for (int line : {0, 1, -1, 2, -2, 3, -3, 4, -4, 5, -5})
            places.push_back({column, step * static_cast<float>(line) - size.height / 2});
    return places;
}

void CostSprite::PlaceSign(const NodePtr& holder, Size size, const Places& places, bool isNumber) {
    std::erase_if(signs_, [](const Floating& old) { return old.holder.expired(); });
    Vec2 best;
    float least = std::numeric_limits<float>::max();
    for (const Vec2& place : places) {
        const float hidden = CoveredArea(BoxOf(place, size));
        if (hidden < least) best = place, least = hidden;
    }
    holder->SetPosition(best);
    signs_.push_back({holder, best, size, isNumber});
}

Rect CostSprite::BoxOf(Vec2 place, Size size) const {
    const Size bar = layout_->GetSize();
    const Vec2 middle =
        Position() + floating_->Position() - Vec2{bar.width / 2, bar.height / 2} + place + Vec2{0, rise};
    return {middle.x - size.width / 2, middle.y - size.height / 2, size.width, size.height};
}

// Penalty for a text at that position: the area of counts and other texts that it would cover, plus its own
// area outside of the screen or behind the heroes.
float CostSprite::CoveredArea(const Rect& box) const {
    constexpr float countWeight = 10;  // counts weigh more because they are permanent
    constexpr Vec2 barMiddle{0, 7};
    constexpr Size barSize{76, 24};
    const auto common = [&box](const Rect& other) {
        const Rect both = box.Intersection(other);
        return both.width * both.height;
    };
    const float highest = Parent()->GetSize().height;
    const float outside =
        std::max(0.f, -Parent()->ToWorld({box.x, box.y}).x) +
        std::max(0.f, Parent()->ToWorld({box.Right(), box.y}).x - TheEngine().VisibleSize().width);
    float hidden = countWeight * outside * box.height;
    if (highest > 0) hidden += countWeight * std::max(0.f, box.Top() + rise - highest) * box.width;
    for (const NodePtr& node : Parent()->Children()) {
        const auto* unit = dynamic_cast<const CostSprite*>(node.get());
        if (!unit || !unit->IsVisible()) continue;
        const Vec2 bar = unit->Position() + barMiddle;
        hidden += countWeight * common({bar.x - barSize.width / 2, bar.y - barSize.height / 2, barSize.width,
                                        barSize.height});
        for (const Floating& sign : unit->signs_)
            if (!sign.holder.expired()) hidden += common(unit->BoxOf(sign.place, sign.size));
    }
    return hidden;
}

bool CostSprite::IsAtUpperEdge() const {
    constexpr float room = 40;
    const float highest = Parent() ? Parent()->GetSize().height : 0;
    return highest > 0 && Position().y + room > highest;
}

// The font size grows with the share of the unit that has fallen.
int CostSprite::NumberFontSize(double change, bool critical) const {
    constexpr double smallest = 19, growth = 40, largest = 30;
    const double whole = soldier_ ? std::max(1.0, soldier_->initCount) : 1;
    return static_cast<int>(std::min(largest, smallest + growth * change / whole)) + (critical ? 4 : 0);
}

// Shows a skull for fallen soldiers, a cross for revived ones, and a star for critical hits.
void CostSprite::PlayHPChange(bool critical, bool animate, double delta) {
    if (delta == 0) return;
    const NodePtr holder = NewHolder();
    const bool isCritical = critical && delta < 0;
    if (const auto number = NewBitmapNumber(isCritical, animate, delta)) {
        if (isCritical) {
            holder->AddChild(NewSignImage("critical", 0.8f));
            number->SetPosition(42, -5);
        }
        holder->AddChild(number);
        PlaceSign(holder, number->GetSize(), NumberPlaces(), true);
        return FloatUp(*holder);
    }
    auto number = NewOutlinedText(NumberText(delta), NumberFontSize(std::abs(delta), isCritical),
                                  delta < 0 ? damageColor : healColor, ink);
    if (isCritical) {
        holder->AddChild(NewSignImage("critical", 0.8f));
        number->SetTextColor(white);
    } else if (animate) {
        holder->AddChild(
            NewSignImage(delta < 0 ? "die" : "heal", 0.7f, {-number->GetSize().width / 2 - 2, 0}));
        number->SetPosition(12, 0);
    }
    holder->AddChild(number);
    constexpr float signWidth = 30;
    const auto height = static_cast<float>(NumberFontSize(std::abs(delta), isCritical));
    PlaceSign(holder, {number->GetSize().width + signWidth, height}, NumberPlaces(), true);
    FloatUp(*holder);
}

void CostSprite::PauseNumbers(bool held) {
    for (const Floating& sign : signs_)
        if (const NodePtr holder = sign.isNumber ? sign.holder.lock() : nullptr)
            held ? holder->Pause() : holder->Resume();
}

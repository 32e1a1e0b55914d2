#include "app/views/combat/costsprite.h"

#include <cmath>

#include "app/controls/readable.h"
#include "app/controls/timelineutil.h"
#include "app/views/combat/starrow.h"
#include "base/format.h"
#include "engine/action.h"
#include "engine/image.h"
#include "engine/layout.h"
#include "engine/timeline.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {

constexpr double barFrames = 30;  // that a bar takes for its whole way, about
constexpr float numberAside = 54, numberLine = 22, rise = 15;
constexpr Color damageColor{255, 92, 70}, healColor{124, 232, 128}, ink{22, 26, 36}, white{255, 255, 255};

std::shared_ptr<Text> Outlined(const std::string& text, int size, Color color, Color outline) {
    auto label = New<Text>(text, size, boldFont);
    label->SetTextColor(color);
    label->SetOutline(outline, 2);
    return label;
}

std::shared_ptr<Image> Sign(const std::string& name, float scale, Vec2 place = {}) {
    auto image = New<Image>("icon/combat/" + name + ".png");
    image->SetScale(scale);
    image->SetPosition(place);
    image->SetCascadeOpacity(true);
    return image;
}

}  // namespace

NodePtr NewSkillName(const std::string& text) {
    const NodePtr name = LoadLayout("ui/test.csb");
    name->Find<Text>("skillName")->SetText(GetDesc(text));
    name->Find("plate")->SetCascadeOpacity(true);
    if (Timeline* timeline = Timeline::Of(*name)) timeline->Play("shake");
    name->Run(Sequence({Wait(1), RemoveSelf()}));
    return name;
}

CostSprite::CostSprite() {
    layout_ = LoadLayout("ui/costbar.csb");
    layout_->SetVisible(false);  // until it has a unit
    AddChild(layout_);
    count_ = layout_->Find<Text>("lbCount");
    floating_ = layout_->Find("panel_cost");
}

void CostSprite::initWithParent(const battle::CombatSoldier& soldier) {
    if (std::exchange(soldier_, &soldier)) return;
    for (bool isDefend : {false, true}) {
        const NodePtr side = layout_->Find(isDefend ? "lyDef" : "lyAtk");
        side->SetVisible(isDefend == soldier.isDefend);
        if (!side->IsVisible()) continue;
        front_ = side->Find<LoadingBar>("progress_hp");
        back_ = side->Find<LoadingBar>("progress_hp2");
        left_ = side->Find<LoadingBar>("progress_left");
        lost_ = side->Find<LoadingBar>("progress_lost");
    }
    running_ = front_;
    ShowStars(*layout_->Find("ndStar"), soldier.info.star);
    Reset();
    SetUpdate([this](double) { Update(); });
    Run(Call([this] { KeepReadable(*count_); }));  // once it stands on its board
}

void CostSprite::Reset() {
    if (!soldier_) return;
    ShowCount(soldier_->count);
    front_->SetPercent(100);
    back_->SetPercent(100);
    left_->SetPercent(100);
    lost_->SetPercent(100);
    step_ = 0;
    layout_->SetVisible(true);
}

void CostSprite::ShowCount(double count) {
    shown_ = count;
    count_->SetText(std::to_string(static_cast<int64_t>(count)));
}

void CostSprite::Update() {
    if (soldier_) {
        MoveBars(soldier_->count, soldier_->hp, soldier_->attributes[battle::ATTR_TYPE::HP]);
        ShowLeft();
    }
    if (queue_.empty()) return;
    const auto next = std::move(queue_.front());
    queue_.pop_front();
    next();
}

// The one bar shows at once what is left, the other runs after it: down behind, or up in front.
void CostSprite::MoveBars(double count, double hp, double wholeHp) {
    const double target = wholeHp > 0 ? std::clamp(std::ceil(hp * 100 / wholeHp), 0.0, 100.0) : 0;
    double current = running_->GetPercent();
    if (shown_ != count) {
        running_ = count > shown_ ? front_ : back_;
        current = count > shown_ ? 0 : 100;
        step_ = 0;
        ShowCount(count);
    } else {
        running_ = current < target ? front_ : back_;
    }
    (running_ == front_ ? back_ : front_)->SetPercent(static_cast<float>(target));
    if (current == target) {
        step_ = 0;
    } else {
        const double way = (target - current) / barFrames;
        if (step_ == 0) step_ = way > 0 ? std::ceil(way) : std::floor(way);
        const bool arrives =
            (target - current) / step_ <= 1;  // also when the target has passed to the other side
        current = arrives ? target : current + step_;
        layout_->SetVisible(count > 0 || current > 0);
    }
    running_->SetPercent(static_cast<float>(current));
}

// What has just been lost stays for a moment.
void CostSprite::ShowLeft() {
    constexpr float run = 1.2f;
    const auto share = static_cast<float>(soldier_->count * 100 / std::max(1.0, soldier_->initCount));
    left_->SetPercent(share);
    lost_->SetPercent(std::max(share, lost_->GetPercent() - run));
}

// ---- what rises over the bar

NodePtr CostSprite::NewHolder() {
    auto holder = New<Node>();
    holder->SetCascadeOpacity(true);
    floating_->AddChild(holder);
    return holder;
}

void CostSprite::Rise(Node& holder) {
    holder.SetOpacity(0);
    holder.Run(Sequence({MoveBy(0.13, {0, rise}), Wait(0.17), MoveBy(0.67, {0, rise}), RemoveSelf()}));
    holder.Run(Sequence({FadeIn(0.13), Wait(0.34), FadeOut(0.5)}));
}

void CostSprite::AddCost(bool critical, bool animate, double delta) {
    queue_.push_back([this, critical, animate, delta] { PlayHPChange(critical, animate, delta); });
}

void CostSprite::PlayString(const std::string& text, Kind kind) {
    queue_.push_back([this, text, kind] { PlayText(text, kind); });
}

void CostSprite::PlayText(const std::string& text, Kind kind) {
    const NodePtr holder = NewHolder();
    auto sign = Sign(kind == MISS ? "unattack" : "speek", kind == MISS ? 0.8f : 1);
    auto label = Outlined(GetDesc(text), 24, ink, white);
    label->SetPosition(sign->GetSize().width / 2, sign->GetSize().height / 2);
    sign->AddChild(label);
    holder->AddChild(sign);
    Rise(*holder);
}

std::string CostSprite::NumberText(double delta) { return base::Format("%d", static_cast<int64_t>(delta)); }

// The lowest line that no other number has and where it hides no other unit's count: on the side from where the unit
// comes, else over its opponents, else over itself. In a crowd it may lie on another unit's number, which fades.
Vec2 CostSprite::FreePlace(Node& holder, Size number) {
    constexpr int lines = 3;  // more would cover the units behind
    std::erase_if(numbers_, [](const Number& old) { return old.holder.expired(); });
    if (numbers_.size() >= lines) {
        if (const NodePtr oldest = numbers_.front().holder.lock()) oldest->RemoveFromParent();
        numbers_.erase(numbers_.begin());
    }
    const float side = soldier_ && soldier_->isDefend ? 1 : -1,
                lowest = IsAtUpperEdge() ? -2 * numberLine : 0,
                up = IsAtUpperEdge() ? -numberLine : numberLine,
                highest = Parent() ? Parent()->GetSize().height : 0;
    const float columns[]{side * numberAside, -side * numberAside, 0};
    const auto placeOf = [&](int place) {
        const int column = place / lines,
                  line = place % lines + (column == 2 ? 1 : 0);  // its own count stays free
        return Vec2{columns[column], lowest + up * static_cast<float>(line)};
    };
    int best = -1, fewest = 3;
    for (int place = 0; place < lines * static_cast<int>(std::size(columns)) && fewest > 0; ++place) {
        if (std::ranges::any_of(numbers_,
                                [&](const Number& other) { return other.holder.lock()->Tag() == place; }))
            continue;
        const Vec2 middle = Position() + floating_->Position() + placeOf(place) + Vec2{0, rise};
        const Rect box{middle.x - number.width / 2, middle.y - number.height / 2, number.width,
                       number.height};
        const bool isHidden = highest > 0 && middle.y + rise > highest;  // by heroes
        const int faults = isHidden || IsTaken(*this, box) ? 2 : IsOnNumberOfOthers(box) ? 1 : 0;
        if (faults < fewest) best = place, fewest = faults;
    }
    holder.SetTag(best);
    return placeOf(best);
}

bool CostSprite::IsOnNumberOfOthers(const Rect& box) const {
    const auto hasNumberThere = [&](const CostSprite& unit) {
        return std::ranges::any_of(unit.numbers_, [&](const Number& number) {
            const NodePtr holder = number.holder.lock();
            if (!holder) return false;
            const Vec2 middle = unit.Position() + unit.floating_->Position() + holder->Position();
            const Size size = number.size;
            return box.Intersects(
                {middle.x - size.width / 2, middle.y - size.height / 2, size.width, size.height});
        });
    };
    return std::ranges::any_of(Parent()->Children(), [&](const NodePtr& sign) {
        const auto* other = dynamic_cast<const CostSprite*>(sign.get());
        return other && other != this && hasNumberThere(*other);
    });
}

bool CostSprite::IsAtUpperEdge() const {
    constexpr float room = 40;
    const float highest = Parent() ? Parent()->GetSize().height : 0;
    return highest > 0 && Position().y + room > highest;
}

// The greater the part of the unit that falls, the larger.
int CostSprite::NumberSize(double change, bool critical) const {
    constexpr double smallest = 19, growth = 40, largest = 30;
    const double whole = soldier_ ? std::max(1.0, soldier_->initCount) : 1;
    return static_cast<int>(std::min(largest, smallest + growth * change / whole)) + (critical ? 4 : 0);
}

// Fallen soldiers under a skull, revived ones under a cross, critical hits in a star.
void CostSprite::PlayHPChange(bool critical, bool animate, double delta) {
    if (delta == 0) return;
    const NodePtr holder = NewHolder();
    const bool isCritical = critical && delta < 0;
    auto number = Outlined(NumberText(delta), NumberSize(std::abs(delta), isCritical),
                           delta < 0 ? damageColor : healColor, ink);
    if (isCritical) {
        holder->AddChild(Sign("critical", 0.8f));
        number->SetTextColor(white);
    } else if (animate) {
        holder->AddChild(Sign(delta < 0 ? "die" : "heal", 0.7f, {-number->GetSize().width / 2 - 2, 0}));
        number->SetPosition(12, 0);
    }
    holder->AddChild(number);
    constexpr float signWidth = 30, height = 22;
    const Size size{number->GetSize().width + signWidth, height};
    holder->SetPosition(FreePlace(*holder, size));
    numbers_.push_back({holder, size});
    Rise(*holder);
}

void CostSprite::Pause() {
    for (const Number& number : numbers_)
        if (const NodePtr holder = number.holder.lock()) holder->Pause();
}

void CostSprite::Resume() {
    for (const Number& number : numbers_)
        if (const NodePtr holder = number.holder.lock()) holder->Resume();
}

#include "app/views/chat/speechcell.h"

#include "app/controls/layoutlook.h"
#include "app/controls/markup.h"
#include "app/controls/measuredbox.h"
#include "app/controls/portraitutil.h"
#include "app/controls/rowplaces.h"
#include "app/controls/signalcolors.h"
#include "base/format.h"
#include "base/utf8.h"
#include "engine/font.h"
#include "engine/placement.h"
#include "rules/clock/servertime.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {
constexpr float timeHeight = 23;
constexpr int textSize = 18;
constexpr float flagX = 43, besideFlag = 86, withoutFlag = 16, bubbleY = 8, nameHeight = 26, badgeSize = 24;
}  // namespace

namespace {
// Fast check for short lines without markup, which need no text layout.
bool FitsOneLine(const std::string& content, float wrap) {
    if (content.find_first_of("<[&\n") != std::string::npos) return false;
    const auto font = Font::Get("", textSize);
    float length = 0;
    for (const char32_t character : base::Utf8Decode(content)) length += font->Advance(character);
    return length < wrap - textSize;
}

float LineHeight() {
    static const float height = [] {
        RichText text;
        text.SetDefaults({.fontSize = textSize});
        text.SetText("0");
        return text.GetSize().height;
    }();
    return height;
}
}  // namespace

float SpeechCell::GuessHeight(const std::string& content, bool showTime) {
    constexpr float aByte = textSize / 3.f;  // width per byte; most characters have three bytes
    const SpeechMeasures chat;
    const float lines = 1 + std::floor(static_cast<float>(content.size()) * aByte / chat.wrap);
    return chat.above + (showTime ? timeHeight : 0) + lines * LineHeight();
}

Size SpeechCell::CalculateCellSize(const std::string& content, bool showTime,
                                   const SpeechMeasures& measures) {
    const float above = measures.above + (showTime ? timeHeight : 0);
    if (FitsOneLine(content, measures.wrap)) return {measures.width, above + LineHeight()};
    RichText text;
    text.SetDefaults({.fontSize = textSize});
    text.SetMaximumWidth(measures.wrap);
    text.SetText(PlayerTextToMarkup(content));
    return {measures.width, above + text.GetSize().height};
}

void SpeechCell::ShowOffice(const std::string& icon) {
    const bool isNumber = !icon.empty() && icon.find_first_not_of("0123456789") == std::string::npos;
    const std::string badge = isNumber ? "nation/servant" + icon : "";
    if (ndOffice && ndOfficeIcon) {
        ndOffice->SetVisible(isNumber);
        return void(SetIcon(*ndOfficeIcon, badge));
    }
    if (!office_) nodeName->AddChild(office_ = New<Node>());
    office_->SetVisible(isNumber);
    office_->SetScale(1);
    SetIcon(*office_, badge, {.async = false});
    if (const float height = BoxWithDescendants(*office_).height; height > 0)
        office_->SetScale(badgeSize / height);
}

void SpeechCell::ResetPlaces() {
    for (Node* part :
         {BoundNode("nodePos").get(), static_cast<Node*>(&*labelNote), static_cast<Node*>(&*nodeName),
          static_cast<Node*>(&imageBubble[1]), static_cast<Node*>(&imageBubble[2])})
        if (part) part->SetAnchor({0, 0});
    if (const NodePtr all = BoundNode("nodePos")) all->SetPosition(0, 0);
}

void SpeechCell::LineUpName() {
    if (IsPlacedByParent(*labelName)) return;
    constexpr float gap = 6;
    float x = 0;
    for (Node* part : {office_.get(), static_cast<Node*>(&*labelTinyName), static_cast<Node*>(&*labelName)}) {
        if (!part || !part->IsVisible() || part->Parent() != &*nodeName) continue;
        const Rect box = BoxWithDescendants(*part);
        part->SetPosition(x - box.x, nameHeight / 2 - box.y - box.height / 2);
        x += box.width + gap;
    }
    nodeName->SetSize({std::max(0.f, x - gap), nameHeight});
}

void SpeechCell::ShowSpeech(const std::string& content, int64_t time, bool showTime, bool isFlip) {
    const float bubbleX = nodeFlag->IsVisible() ? besideFlag : withoutFlag;
    ResetPlaces();
    LineUpName();
    labelNote->SetMaximumWidth(measures.wrap / labelNote->ScaleX());
    labelNote->SetText(PlayerTextToMarkup(content));
    labelNote->SetAlign(isFlip ? RichText::Align::Right : RichText::Align::Left);
    const Rect text = labelNote->Box(), name = nodeName->Box();
    const auto& [width, wrap, above, beside, around, most, besideName] = measures;
    const float words = std::max(text.width, name.width + besideName), padding = beside / 2;
    const Size bubble{std::min(words + beside, most), text.height + around};
    float top = bubbleY + bubble.height;
    getResourceNode()->SetSize({width, above + text.height + (showTime ? timeHeight : 0)});

    const Node& row = *getResourceNode();
    const auto put = [&row](Node& part, Vec2 place) {
        part.SetPosition(part.Parent()->ToLocal(row.ToWorld(place)));
    };
    auto side = [&, whole = width](float x, float own) { return isFlip ? whole - x - own : x; };
    put(*nodeFlag, {side(flagX, 0), top - 24});
    put(*ndSameWar, {side(flagX, 0), top - 58});
    put(*nodeName, {side(bubbleX + padding, name.width), top - 8 - nameHeight});
    put(*labelNote, {side(bubbleX + padding, text.width), bubbleY + (around - nameHeight - 6) / 2});
    const int shown = isFlip ? 2 : 1;
    const float arrow = std::abs(imageArrow[shown].ScaleX());
    imageArrow[shown].SetScale(isFlip ? -arrow : arrow, imageArrow[shown].ScaleY());
    for (int i = 1; i <= 2; ++i) {
        imageBubble[i].SetVisible(i == shown);
        imageArrow[i].SetVisible(i == shown);
    }
    imageBubble[shown].SetSize(
        {bubble.width / imageBubble[shown].ScaleX(), bubble.height / imageBubble[shown].ScaleY()});
    put(imageBubble[shown], {side(bubbleX, bubble.width), bubbleY});
    put(imageArrow[shown], {side(bubbleX - 5, 0), top - 24});

    labelTime->SetVisible(showTime);
    auto [day, hour] = FormatTalkTime(time);
    SetLocalString(*labelTime, day, hour);
    if (!IsPlacedByParent(*labelTime) && !labelTime->Attached<Placement>())
        put(*labelTime, {width / 2, row.GetSize().height - timeHeight / 2});
}

void SpeechCell::TintBubbles() {
    for (int i = 1; i <= 2; ++i)
        for (Node* part : {static_cast<Node*>(&imageBubble[i]), static_cast<Node*>(&imageArrow[i])})
            part->SetTint(i == 1 ? othersSpeechTint : ownSpeechTint);
}

std::pair<std::string, std::string> FormatTalkTime(int64_t time) {
    Calendar date = SyncTimer.GetLocalDate(time);
    std::string hour = base::Format("%02d:%02d", date.hour, date.minute);
    if (IsToday(time)) return {GetDesc("今天"), hour};
    if (IsToday(time + secondsPerDay)) return {GetDesc("昨天"), hour};
    return {base::Format("%d-%02d-%02d", date.year, date.month, date.day), hour};
}

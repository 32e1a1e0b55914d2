#include "tools/tapwatch.h"

#include "app/controls/hintbase.h"
#include "base/log.h"
#include "engine/engine.h"
#include "engine/widgetat.h"
#include "record/player.h"
#include "rules/economy/currencytypes.h"
#include "rules/records/records.h"

using namespace engine;

namespace {

constexpr size_t freeThings = 3;  // how many of the last numbers of Holdings() are free attempts

// Returns the amounts of everything that taps can use up, from the records of the server or of the client.
std::vector<int64_t> Holdings(const auto& all) {
    std::vector<int64_t> held;
    const auto sum = [&](const char* tag, const char* field) {
        int64_t whole = 0;
        for (const auto& record : all(tag)) whole += record->Int(field);
        return whole;
    };
    for (int currency = CURRENCY_TYPE::RMB; currency <= CURRENCY_TYPE::Silver; ++currency)
        held.push_back(sum("player", CURRENCY_NAME(currency)));
    for (const char* things : {"hero", "equip"}) held.push_back(std::ssize(all(things)));
    held.push_back(sum("item", "stack"));
    held.push_back(-sum("tavern", "goldFreeTime"));
    held.push_back(sum("bigwheel", "todaytimes"));
    held.push_back(-sum("herotraincrash", "times"));
    return held;
}

bool IsLess(const std::vector<int64_t>& now, const std::vector<int64_t>& before, size_t leftOut = 0) {
    for (size_t i = 0; i + leftOut < std::min(now.size(), before.size()); ++i)
        if (now[i] < before[i]) return true;
    return false;
}

std::string PathTo(const Node& node) {
    std::string path = node.Name();
    for (const Node* parent = node.Parent(); parent; parent = parent->Parent())
        if (!parent->Name().empty()) path = parent->Name() + "/" + path;
    return path;
}

// Adds the texts on the button to `words`, also those of other nodes that lie over it, such as prices.
void ReadWords(const Node& node, const Widget& button, std::string& words) {
    if (!node.IsVisible()) return;
    const auto [width, height] = node.GetSize();
    if (const auto* text = dynamic_cast<const Widget*>(&node); text && !text->ScriptText().empty())
        if (button.ContainsPoint(text->ToWorld({width / 2, height / 2}))) words += text->ScriptText() + " ";
    for (const NodePtr& child : node.Children()) ReadWords(*child, button, words);
}

}  // namespace

namespace {

// True if the text still says the same or has only smaller numbers. A smaller number is fine, since it is
// what the player has left, or a lower price.
bool HasNoHigherNumbers(const std::string& now, const std::string& before) {
    size_t i = 0, k = 0;
    const auto number = [](const std::string& text, size_t& at) {
        double value = 0;
        for (; at < text.size() && std::isdigit(static_cast<unsigned char>(text[at])); ++at)
            value = value * 10 + (text[at] - '0');
        return value;
    };
    while (i < now.size() && k < before.size()) {
        if (number(now, i) > number(before, k)) return false;
        if (i < now.size() && k < before.size() && now[i++] != before[k++]) return false;
    }
    return i == now.size() && k == before.size();
}

}  // namespace

TapWatch::Sight TapWatch::Sight::At(Vec2 place) {
    Sight sight;
    if (const auto button = WidgetAt(place)) {
        sight.button = button;
        ReadWords(button->Parent() ? *button->Parent() : *button, *button, sight.words);
    }
    return sight;
}

void TapWatch::WatchPlaces(const std::vector<Vec2>& places) {
    watchedPlaces_.clear();
    if (HintBase::ShownHint()) return;  // a tooltip covers the places
    for (const Vec2 place : places) watchedPlaces_.push_back({place, Sight::At(place)});
}

void TapWatch::UpdatePlaces() {
    constexpr int moment = 12;  // frames
    for (WatchedPlace& aimed : watchedPlaces_) {
        Sight now = Sight::At(aimed.place);
        if (now == aimed.now)
            ++aimed.frames;
        else
            aimed.now = std::move(now), aimed.frames = 0;
        if (aimed.frames == moment) aimed.seen.push_back(aimed.now);
    }
}

std::string TapWatch::UnseenText(Vec2 place) const {
    const auto aimed = std::ranges::find(watchedPlaces_, place, &WatchedPlace::place);
    if (aimed == watchedPlaces_.end()) return "";
    const Sight now = Sight::At(place);
    const auto isKnown = [&now](const Sight& seen) {
        return seen.button.lock() == now.button.lock() && HasNoHigherNumbers(now.words, seen.words);
    };
    if (std::ranges::any_of(aimed->seen, isKnown) || std::ranges::any_of(known_, isKnown)) return "";
    return base::Format("\"%s\" after \"%s\"", now.words, aimed->seen.back().words);
}

TapWatch::TapWatch(dev::Server& server) : server_(server) {
    TheEngine().touches.wrap = [this](const char* name, const std::function<void()>& handler) {
        clicks_ += std::string_view(name) == "syscall_addClickEventListener";
        handler();
    };
}

void TapWatch::MarkKnown(Vec2 place) {
    std::erase_if(known_, [](const Sight& sight) { return sight.button.expired(); });
    known_.push_back(Sight::At(place));
}

void TapWatch::NoteTap(Vec2 place) {
    const auto button = WidgetAt(place);
    const bool isHeard = TheEngine().touches.IsEnabled();
    tap_ = {button ? PathTo(*button) : "the ground", isHeard ? UnseenText(place) : "",
            hasUnseenPayment_ && isHeard};
    if (isHeard && tap_.unseen.empty()) MarkKnown(place);
    if (isHeard) tapped_ = {button, clicks_};
    // Not a whole page.
    else if (button && button == clicked_.lock() && button->GetSize().width < designSize.width / 3)
        ignoredTaps_.push_back({button, place, clicks_, 0});
}

void TapWatch::Update() {
    if (clicks_ > tapped_.second) clicked_ = tapped_.first;
    UpdatePlaces();
    CheckPayments();
    CheckIgnoredTaps();
}

void TapWatch::CheckPayments() {
    // Number of frames after which the server has received the request of a tap.
    constexpr int soon = 3;
    dev::Lord* lord = server_.FirstLord();
    if (!lord || !lord->FindOne<record::player>() || !OneRecord<record::player>()) {
        held_.clear();
        hasUnseenPayment_ = false;
        return;
    }
    const std::vector<int64_t> now = Holdings([lord](const char* tag) { return lord->All(tag); });
    const bool isOfTap = ++tap_.frames <= soon;
    if (isOfTap && IsLess(now, held_, freeThings)) {
        if (!tap_.unseen.empty())
            base::ReportError(
                "a tap paid for something that the player hadn't seen: " + tap_.button + "\n" + tap_.unseen,
                base::Harm::Some);
        if (tap_.hasUnseenPayment)
            base::ReportError("a tap paid before the client showed what was left: " + tap_.button,
                              base::Harm::Some);
    }
    hasUnseenPayment_ = (hasUnseenPayment_ || (isOfTap && IsLess(now, held_))) &&
                        IsLess(now, Holdings([](const char* tag) { return AllRecords(tag); }));
    held_ = now;
}

// Reports taps during a wait that had no effect. After the wait, such a tap must count,
// or its button must shake.
void TapWatch::CheckIgnoredTaps() {
    constexpr int longest = 30;  // frames after the wait
    std::erase_if(ignoredTaps_, [this](IgnoredTap& tap) {
        const auto button = tap.button.lock();
        if (!button || clicks_ > tap.clicks || button->Rotation() != 0 || WidgetAt(tap.place) != button)
            return true;
        tap.frames = TheEngine().touches.IsEnabled() && !button->IsPressed() ? tap.frames + 1 : 0;
        if (tap.frames < longest) return false;
        base::ReportError("a tap had no effect, and the button didn't shake: " + PathTo(*button),
                          base::Harm::Some);
        return true;
    });
}

#include "app/controls/hastytap.h"

#include <unordered_map>

#include "base/clock.h"
#include "engine/engine.h"
#include "engine/lackedbuttons.h"
#include "engine/tableview.h"
#include "engine/widget.h"
#include "native/tags/army.h"
#include "native/tags/goods.h"
#include "native/tags/war.h"
#include "rules/economy/costmgr.h"
#include "rules/records/playerdatamgr.h"

using engine::Node;
using engine::TheEngine;

namespace {

constexpr double glance = 0.2;  // nobody has seen what came later than that
constexpr double look = 0.4;  // whoever has waited so long since it came, and since his last tap, has
constexpr double longEnough = 1;  // ... and then it's there for those who go on tapping, too
constexpr double recordsFollow = 1;  // with records that come behind their reply
constexpr float near = 60;

// These put something else in the place of what he sees, under the same button. With the records that say what.
struct Lot {
    int tag;
    const char* record;
};
constexpr Lot lots[] = {
    {MSG_TAG::Hero_TalendRand, "herotalent"},       {MSG_TAG::Equip_RandExAttr, "equipExAttr"},
    {MSG_TAG::Equip_GradeRandTmpl, "equip"},        {MSG_TAG::Shop_Refresh, "shopitem"},
    {MSG_TAG::War_WarTreasure_Refresh, "Treasure"}, {MSG_TAG::Activity_DailySellBuy, "dailysell"},
};

struct Sight {
    double since;
    uint64_t frame;
    std::weak_ptr<Node> node;  // its memory isn't another's as long as this is kept
};
std::unordered_map<const Node*, Sight> sights;  // what takes touches, while it shows

struct {
    double time = -10, taken = -10;  // the last one, and the last that was heeded
    int refused = 0;
    engine::Vec2 place, takenPlace;
    std::weak_ptr<Node> target;  // of the one that was heeded
    bool isQuick = false, isPutOff = false,
         wasPutOff = false;  // the price that it would pay is new; so was that of the one before
    CostList prices, formerPrices;  // that it would pay, and the one before
} tap;
struct {
    std::weak_ptr<Node> node;
    double since = 0;
} newcomer;  // has been tapped in vain
struct {
    std::weak_ptr<Node> button;
    const char* record = nullptr;
    uint64_t before = 0;
    double shown = 0;
} drawn;

double Now() { return base::TheClock().Monotonic(); }
bool IsBeingTold() { return Now() == tap.time; }
bool IsSeen(double since) { return Now() - std::max(since, tap.time) >= look || Now() - since >= longEnough; }

void Note(Node& node, uint64_t frame) {
    if (!node.IsVisible()) return;
    if (node.TouchListeners()) {
        const auto [sight, isNew] = sights.try_emplace(&node, Now(), frame);
        if (isNew) sight->second.node = node.Self();
        sight->second.frame = frame;
    }
    for (const engine::NodePtr& child : node.Children()) Note(*child, frame);
}

void Look(double) {
    const uint64_t frame = TheEngine().FrameCount();
    if (Node* scene = TheEngine().RunningScene()) Note(*scene, frame);
    std::erase_if(sights, [frame](const auto& each) { return each.second.frame != frame; });
    const bool waits = !TheEngine().touches.IsEnabled();
    if (waits) tap.time = Now();  // what it brings comes now
    if (!drawn.record) return;
    const bool hasCome = GetManager<PlayerDataMgr>().ChangedAt(drawn.record) != drawn.before;
    if (hasCome || waits) drawn.shown = Now() + (hasCome ? 0 : recordsFollow);
    if (hasCome) drawn.record = nullptr;
}

double ShownSince(const Node& node) {
    const auto sight = sights.find(&node);
    if (sight != sights.end()) return sight->second.since;
    return node.TouchListeners() || !node.Parent() ? Now() : ShownSince(*node.Parent());
}

bool TakesTaps(const Node& node, engine::Vec2 place) {
    if (const auto* row = dynamic_cast<const engine::TableCell*>(&node))
        return row->Index() >= 0 && row->Hits(place);
    const auto* widget = dynamic_cast<const engine::Widget*>(&node);
    return widget && widget->IsTouchEnabled() && widget->IsTouchable(place);
}

engine::NodePtr TargetAt(Node& node, engine::Vec2 place) {
    if (!node.IsVisible() || (node.ClipsTouches() && !node.Hits(place))) return nullptr;
    const auto& children = node.Children();
    auto child = children.rbegin();
    for (; child != children.rend() && (*child)->Z() >= 0; ++child)
        if (auto found = TargetAt(**child, place)) return found;
    if (TakesTaps(node, place)) return node.Self();
    for (; child != children.rend(); ++child)
        if (auto found = TargetAt(**child, place)) return found;
    return nullptr;
}

engine::NodePtr TargetAt(engine::Vec2 place) {
    Node* scene = TheEngine().RunningScene();
    return scene ? TargetAt(*scene, place) : nullptr;
}

bool IsTooEarly(const engine::NodePtr& target, engine::Vec2 place) {
    if (!target) return false;  // a map
    const double since = ShownSince(*target);
    const bool cameByItself = since - tap.time > longEnough;
    if (Now() - since < (cameByItself ? look : glance)) return true;
    if (target == drawn.button.lock() && !IsSeen(drawn.shown)) return true;
    if (place.Distance(tap.place) > near || engine::IsWayOut(*target)) return false;
    const bool isUnchanged = TargetAt(tap.takenPlace) == tap.target.lock();
    if (isUnchanged && since <= tap.taken) return false;  // it, or what stood beside it
    return !IsSeen(target == newcomer.node.lock() ? newcomer.since : std::max(since, tap.time));
}

bool End(const engine::Touch& touch) {
    if (!engine::ScrollView::IsTap(touch)) return false;
    const engine::NodePtr target = TargetAt(touch.position);
    constexpr int most = 8;  // in a row: no button stays dead, whatever the clocks say
    const bool isTooEarly = tap.refused < most && IsTooEarly(target, touch.position);
    tap.refused = isTooEarly ? tap.refused + 1 : 0;
    tap.isQuick = touch.position.Distance(tap.place) < near && Now() - tap.time < look;
    tap.time = Now();
    tap.place = touch.position;
    if (!isTooEarly) {
        tap.target = target;
        tap.taken = tap.time;
        tap.takenPlace = tap.place;
        tap.formerPrices = std::exchange(tap.prices, {});
        tap.wasPutOff = std::exchange(tap.isPutOff, false);
    } else if (target != newcomer.node.lock()) {
        newcomer = {target, tap.time};
    }
    return isTooEarly;
}

// For who goes on tapping a new price has been there once another of his taps has asked for it.
bool IsPriceUnseen(const Cost& price) {
    if (!IsBeingTold()) return false;
    tap.prices.push_back(price);
    const bool isNew = std::ranges::find(tap.formerPrices, price) == tap.formerPrices.end();
    if (tap.isQuick && isNew && !tap.wasPutOff) tap.isPutOff = true;
    return tap.isPutOff;
}

}  // namespace

void InstallHastyTaps() {
    constexpr int beforeTheScene = -1;  // who only watches all touches hears it, too
    static const auto listener = TheEngine().touches.ListenFixed(
        beforeTheScene,
        engine::TouchListener{
            .began = [](const engine::Touch&) { return true; }, .ended = End, .swallow = false});
    constexpr double often = 0.05;  // the whole scene is gone through
    TheEngine().scheduler.Every(often, Look);
    CostMgr::isUnseen = IsPriceUnseen;
}

bool IsTapHasty(base::Vec2 place) { return IsTooEarly(TargetAt(place), place); }

void NoteRequest(int tag) {
    const auto lot = std::ranges::find(lots, tag, &Lot::tag);
    if (lot == std::end(lots) || !IsBeingTold()) return;
    drawn = {tap.target, lot->record, GetManager<PlayerDataMgr>().ChangedAt(lot->record),
             Now() + recordsFollow};
}

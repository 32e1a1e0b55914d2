// What the hand of a guide points at. Most things are nodes with a name; of others the screen that shows them tells where they stand:
//
//     OfferGuidePlace(*this, "soldier", [this](int64_t type) { return RowPlace(list, ...); });
#pragma once
#include <optional>

#include "app/controls/tableviewutil.h"
#include "engine/node.h"
#include "rules/economy/cost.h"
#include "rules/records/records.h"

struct GuidePlace {
    engine::NodePtr node;  // none: it isn't there, or can't be tapped now
    std::function<void()> show = nullptr;  // brings it onto the screen; alone: only then there is a node
    std::function<void()> open = nullptr;  // the tap there, which he is spared each time he asks for the way
    std::optional<Cost> lacks =
        std::nullopt;  // what keeps him from it: the hand leads to where that comes from
    explicit operator bool() const { return node || show; }
};

GuidePlace LackOf(const CostList& costs);  // the first that he can't pay
struct PricedButton {  // attached to one that is grey while he can't pay
    CostList costs;
};

void OfferGuidePlace(engine::Node& screen, const std::string& kind,
                     std::function<GuidePlace(int64_t which)> find);
void OfferGuidePlace(engine::Node& screen, const std::string& kind,
                     std::function<GuidePlace(const std::string& key)> find);

bool OffersGuidePlace(const engine::Node& node, const std::string& kind);

// Below a view: a name, or {kind, which}; `which` is a number or a key.
GuidePlace FindGuidePlace(engine::Node& view, const script::Value& at);
engine::NodePtr FindShown(engine::Node& from, const std::string& name);  // the first that the player can see

// The topmost view of the running scene that steps may belong to; null while the screen isn't the guides', or another hand stands
// before it.
engine::NodePtr TopView(bool isBeneathHand = false);
// Where the hand points now; nothing while none does.
std::optional<engine::Vec2> HandsPlace();
bool StandsAt(const engine::Node& node, const script::Value& at);  // below the view on top, hands left aside

GuidePlace ScrolledPlace(const engine::NodePtr& node);  // it may lie outside of its list's window

// The first row of a list that passes, or the one with this index.
GuidePlace RowPlace(const std::shared_ptr<ListView>& list,
                    const std::function<bool(const script::Value& row)>& test);
GuidePlace RowPlace(const std::shared_ptr<ListView>& list, int index);

bool IsOnScreen(const engine::Node& node);  // its middle, and nothing cuts it off there
bool IsUnderBars(const engine::Node& node);  // on a map, whose edges are full of buttons
// Where a map's camera looks to show a place to the hand: what stands at the left edge lies below the chat's last line then.
engine::Vec2 LookFor(engine::Vec2 place, float scale);
// A tap on the node's middle that reaches it, a part of it, or the list that it is a row of: nothing beside it.
void GiveTap(engine::Node& node);

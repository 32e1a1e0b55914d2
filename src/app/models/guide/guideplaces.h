// What a guide's hand points at. Most targets are nodes with a name. For others, the screen that shows them
// provides the place:
//
//     RegisterGuidePlace(*this, "soldier", [this](int64_t type) { return FindRowPlace(list, ...); });
#pragma once
#include <optional>

#include "app/controls/tableviewutil.h"
#include "engine/node.h"
#include "rules/economy/cost.h"
#include "rules/records/records.h"

struct GuidePlace {
    engine::NodePtr node;  // null: it isn't there, or can't be tapped now
    // Brings the target onto the screen. If `node` is null, the target is only created by this.
    std::function<void()> show = nullptr;
    std::function<void()> open = nullptr;  // opens the target for the player, each time they ask for the way
    // What the player lacks to use the target. The hand then leads to a source of it.
    std::optional<Cost> lacks = std::nullopt;
    explicit operator bool() const { return node || show; }
};

GuidePlace UnaffordablePlace(const CostList& costs);  // the first one that the player can't pay
struct PricedButton {  // attached to a button that is grey while the player can't pay
    CostList costs;
};

void RegisterGuidePlace(engine::Node& screen, const std::string& kind,
                        std::function<GuidePlace(int64_t which)> find);
void RegisterGuidePlace(engine::Node& screen, const std::string& kind,
                        std::function<GuidePlace(const std::string& key)> find);

bool HasRegisteredGuidePlace(const engine::Node& node, const std::string& kind);

// Searches below a view for a name, or for {kind, which}; `which` is a number or a key.
GuidePlace FindGuidePlace(engine::Node& view, const script::Value& at);
engine::NodePtr FindVisibleNode(engine::Node& from, const std::string& name);

// The topmost view of the running scene that steps may belong to. Null if the screen isn't free for guides,
// or if a hand covers the view, unless `isBeneathHand` is set.
engine::NodePtr TopView(bool isBeneathHand = false);
// The point that the hand shows; nothing without a hand.
std::optional<engine::Vec2> HandPosition();
// Whether FindGuidePlace finds this node for `at` in the top view; hands are ignored.
bool IsGuidePlace(const engine::Node& node, const script::Value& at);

// Returns a place that first scrolls its list, if the node is outside of the list's visible part.
GuidePlace ScrolledPlace(const engine::NodePtr& node);

// The first row of a list that passes the test, or the row with this index.
GuidePlace FindRowPlace(const std::shared_ptr<ListView>& list,
                        const std::function<bool(const script::Value& row)>& test);
GuidePlace FindRowPlace(const std::shared_ptr<ListView>& list, int index);

bool IsOnScreen(const engine::Node& node);  // its middle is on the screen and isn't cut off
bool IsUnderBars(const engine::Node& node);  // whether buttons at the screen's edges may cover a map's node
// Where a map's camera must look so that the hand can point at a place. The place is then a little below the
// screen's middle, since the chat's last line would cover places at the map's left edge.
engine::Vec2 CameraTargetFor(engine::Vec2 place, float scale);
// Simulates a tap on the node's middle. It reaches the node, its children, and the list that the node is a
// row of, but nothing else.
void SimulateTap(engine::Node& node);

#include "app/models/guide/guideplaces.h"

#include "app/controls/colorutil.h"
#include "app/controls/popup.h"
#include "app/controls/screenturn.h"
#include "app/models/guide/guidemgr.h"
#include "app/models/guide/guideview.h"
#include "engine/engine.h"
#include "engine/lackedbuttons.h"
#include "engine/scrollview.h"
#include "engine/touch.h"
#include "engine/widget.h"
#include "rules/economy/costmgr.h"

using namespace engine;

namespace {

struct RegisteredPlaces {
    std::map<std::string, std::function<GuidePlace(const script::Value& which)>> places;
};

Vec2 MiddleOf(const Node& node) {
    const Rect box = node.WorldBox();
    return {box.x + box.width / 2, box.y + box.height / 2};
}

// Grey buttons don't react to taps. In some groups of tabs, the selected tab doesn't either.
bool TakesTaps(const Node& node) {
    const auto* widget = dynamic_cast<const Widget*>(&node);
    return !IsGray(node) && (!widget || (widget->IsBright() && widget->IsEnabled()));
}

// Scrolls a node into the visible part of its list.
std::function<void()> MakeScroller(const NodePtr& node) {
    for (Node* parent = node->Parent(); parent; parent = parent->Parent())
        if (auto* list = dynamic_cast<ScrollView*>(parent))
            return list->WeakCallback([list, weak = std::weak_ptr<Node>(node)] {
                const NodePtr shown = weak.lock();
                if (!shown) return;
                const Vec2 middle{list->GetSize().width / 2, list->GetSize().height / 2};
                // The view can still be in its opening animation, so distances are measured with ToLocal, in
                // the list's own coordinates.
                list->SetOffset(list->Offset() + middle - list->ToLocal(MiddleOf(*shown)));
            });
    return nullptr;
}

GuidePlace FindRegisteredPlace(Node& from, const std::string& kind, const script::Value& which) {
    if (!from.IsVisible()) return {};
    if (const RegisteredPlaces* offered = from.Attached<RegisteredPlaces>())
        if (const auto place = offered->places.find(kind); place != offered->places.end())
            return place->second(which);
    for (const NodePtr& child : from.Children())
        if (GuidePlace place = FindRegisteredPlace(*child, kind, which); place || place.lacks) return place;
    return {};
}

struct NodeListener {
    NodePtr node;
    std::shared_ptr<TouchListener> listener;
};

void AddListenersOf(Node& node, std::vector<NodeListener>& asked) {
    if (const auto* own = node.TouchListeners())
        for (const auto& listener : *own) asked.push_back({node.Self(), listener});
}

void AddListenersBelow(Node& node, std::vector<NodeListener>& asked) {
    if (!node.IsVisible()) return;
    const auto& children = node.Children();
    for (auto child = children.rbegin(); child != children.rend(); ++child) AddListenersBelow(**child, asked);
    AddListenersOf(node, asked);
}

}  // namespace

void RegisterGuidePlace(Node& screen, const std::string& kind, std::function<GuidePlace(int64_t)> find) {
    screen.Attach<RegisteredPlaces>().places[kind] = [find = std::move(find)](const script::Value& which) {
        return find(which.Int());
    };
}
void RegisterGuidePlace(Node& screen, const std::string& kind,
                        std::function<GuidePlace(const std::string&)> find) {
    screen.Attach<RegisteredPlaces>().places[kind] = [find = std::move(find)](const script::Value& which) {
        return find(which.Text());
    };
}

bool HasRegisteredGuidePlace(const Node& node, const std::string& kind) {
    const RegisteredPlaces* offered = node.Attached<RegisteredPlaces>();
    return offered && offered->places.contains(kind);
}

NodePtr TopView(bool isBeneathHand) {
    Node* scene = TheEngine().RunningScene();
    if (!scene || !IsScreenFree(ScreenPriority::Guide)) return nullptr;
    for (auto child = scene->Children().rbegin(); child != scene->Children().rend(); ++child) {
        if ((*child)->Name().empty() || (*child)->Attached<IgnoredByGuides>() || IsClosing(**child)) continue;
        const bool isHand = dynamic_cast<GuideOverlay*>(child->get());
        if (isHand && isBeneathHand) continue;
        return isHand ? nullptr : *child;
    }
    return nullptr;
}

bool IsGuidePlace(const Node& node, const script::Value& at) {
    const NodePtr top = TopView(true);
    return top && FindGuidePlace(*top, at).node.get() == &node;
}

std::optional<Vec2> HandPosition() {
    const auto* hand = dynamic_cast<GuideOverlay*>(Guides().guideView().get());
    const script::Value at = hand ? hand->tmpl()["at"] : script::Value();
    const NodePtr view = at.IsNil() ? nullptr : TopView(true);
    const NodePtr place = view ? FindGuidePlace(*view, at).node : nullptr;
    return place ? std::optional(MiddleOf(*place)) : std::nullopt;
}

NodePtr FindVisibleNode(Node& from, const std::string& name) {
    if (!from.IsVisible()) return nullptr;
    if (from.IsNamed(name) || from.Name() == name) return from.Self();
    for (const NodePtr& child : from.Children())
        if (NodePtr found = FindVisibleNode(*child, name)) return found;
    return nullptr;
}

GuidePlace FindGuidePlace(Node& view, const script::Value& at) {
    if (const script::Table offered = at.AsTable()) {
        GuidePlace place = FindRegisteredPlace(view, offered.Text(1), offered[2]);
        if (place.node && place.node->Attached<IgnoredByGuides>()) return {};
        if (const NodePtr shown = place.node ? LayoutNodeFor(*place.node) : nullptr) {
            place.node = shown;
            place.show = MakeScroller(shown);
        }
        return place;
    }
    const NodePtr node = FindVisibleNode(view, at.Text());
    if (node && node->Attached<IgnoredByGuides>()) return {};
    if (node && TakesTaps(*node)) return ScrolledPlace(node);
    const auto* priced = node ? node->Attached<PricedButton>() : nullptr;
    return priced ? UnaffordablePlace(priced->costs) : GuidePlace{};
}

GuidePlace UnaffordablePlace(const CostList& costs) {
    const auto lack = std::ranges::find_if(costs, [](const Cost& cost) { return !CostMgr::CanPay({cost}); });
    return lack == costs.end() ? GuidePlace{} : GuidePlace{.lacks = *lack};
}

GuidePlace ScrolledPlace(const NodePtr& node) { return {node, MakeScroller(node)}; }

GuidePlace FindRowPlace(const std::shared_ptr<ListView>& list,
                        const std::function<bool(const script::Value&)>& test) {
    const auto& rows = list->Rows();
    const auto row = std::ranges::find_if(rows, test);
    return row == rows.end() ? GuidePlace{} : FindRowPlace(list, static_cast<int>(row - rows.begin()));
}

GuidePlace FindRowPlace(const std::shared_ptr<ListView>& list, int index) {
    return {list->ViewAt(index), [weak = std::weak_ptr<ListView>(list), index] {
                if (const auto shown = weak.lock()) shown->ScrollToCell(index);
            }};
}

bool IsOnScreen(const Node& node) {
    const Vec2 middle = MiddleOf(node);
    const Size screen = TheEngine().VisibleSize();
    if (!node.IsRunning() || !Rect{0, 0, screen.width, screen.height}.Contains(middle)) return false;
    for (const Node* parent = node.Parent(); parent; parent = parent->Parent())
        if (!parent->IsVisible() || (parent->ClipsTouches() && !parent->ContainsPoint(middle))) return false;
    return true;
}

bool IsUnderBars(const Node& node) {
    // On the left, the edge is wide enough for the chat's last line.
    constexpr float top = 200, left = 420, right = 90, bottom = 100;
    constexpr Size doors{490, 210};  // buttons to the other maps at the right, with five teams above them
    const Size screen = TheEngine().VisibleSize();
    const Vec2 middle = MiddleOf(node);
    return !Rect{left, bottom, screen.width - left - right, screen.height - top - bottom}.Contains(middle) ||
           Rect{screen.width - doors.width, 0, doors.width, doors.height}.Contains(middle);
}

Vec2 CameraTargetFor(Vec2 place, float scale) {
    constexpr float belowChat = 100;
    return place + Vec2{0, belowChat / scale};
}

void SimulateTap(Node& node) {
    constexpr int guidesFinger = 99;
    const Vec2 middle = MiddleOf(node);
    const Touch touch{guidesFinger, middle, middle, middle};
    std::vector<NodeListener> asked, claims;
    AddListenersBelow(node, asked);
    // The node itself comes first: a tap on a team's card would otherwise show details of its soldiers.
    std::ranges::stable_partition(asked,
                                  [&node](const NodeListener& each) { return each.node.get() == &node; });
    for (Node* parent = node.Parent(); parent; parent = parent->Parent())
        if (dynamic_cast<ScrollView*>(parent)) AddListenersOf(*parent, asked);
    for (const NodeListener& each : asked) {
        if (!each.listener->enabled || !each.listener->began || !each.listener->began(touch)) continue;
        claims.push_back(each);
        if (each.listener->swallow) break;
    }
    bool isTaken = false;
    for (const auto& [owner, listener] : claims) {
        if (!owner->IsRunning()) continue;
        if (isTaken && listener->cancelled) listener->cancelled(touch);
        if (!isTaken) isTaken = (listener->ended && listener->ended(touch)) || listener->swallow;
    }
}

#include "engine/standin.h"

#include "base/log.h"
#include "engine/button.h"
#include "engine/editbox.h"
#include "engine/image.h"
#include "engine/lackedbuttons.h"
#include "engine/layout.h"
#include "engine/placement.h"
#include "engine/scrollview.h"

namespace engine {
namespace {

// Adds a widget that fills a plain node and takes its touches, because a plain node can't be tapped. The
// widget is active while code listens to touches of the stand-in.
Widget& AddTouchArea(Node& place, const std::shared_ptr<Widget>& wanted) {
    const auto area = New<Widget>();
    area->Place({.left = Length{}, .right = Length{}, .top = Length{}, .bottom = Length{}});
    area->SetUpdate([&area = *area, weak = std::weak_ptr(wanted)](double) {
        const auto listens = weak.lock();
        area.SetTouchEnabled(listens && listens->IsTouchEnabled());
    });
    place.AddChild(area, -1);  // below the node's children, which take their own taps
    return *area;
}

// Sends taps on the layout's node `other` to its stand-in `node`, if the code needs something to tap there.
// Returns whether it does so.
bool RedirectTaps(Node* other, const NodePtr& node) {
    const auto wanted = std::dynamic_pointer_cast<Widget>(node);
    auto* area = dynamic_cast<Widget*>(other);
    if (!other || !wanted || (area && !dynamic_cast<Button*>(node.get()))) return false;
    if (!area) area = &AddTouchArea(*other, wanted);
    area->Attach<TapRedirection>().button = wanted;
    area->OnClick([weak = std::weak_ptr(wanted)] {
        const auto tapped = weak.lock();
        if (tapped && tapped->IsTouchEnabled()) tapped->Click();
    });
    return true;
}

class StandIns : public Node {
  public:
    StandIns() {
        SetName("stand-ins");
        SetVisible(false);
    }
    void Add(const NodePtr& node, Node* other) {
        if (other) {
            node->SetVisible(other->IsVisible());
            others_.emplace_back(node, other->Self());
        }
        if (RedirectTaps(other, node)) tapped_.insert(node.get());
        AddChild(node);
    }
    bool HasMissingButton() const {
        return std::ranges::any_of(Children(), [this](const NodePtr& child) {
            const auto* widget = dynamic_cast<const Widget*>(child.get());
            return widget && widget->IsTouchEnabled() && !tapped_.contains(widget);
        });
    }

    NodePtr FindLayoutNode(const Node& node) const {
        const auto found =
            std::ranges::find_if(others_, [&](const auto& pair) { return pair.first.get() == &node; });
        return found == others_.end() ? nullptr : found->second.lock();
    }

  protected:
    NodePtr MakeEmptyCopy() const override { return New<StandIns>(); }
    void ChildChanged() override {
        for (const auto& [node, other] : others_)
            if (const NodePtr shown = other.lock()) shown->SetVisible(node->IsVisible());
    }

  private:
    std::vector<std::pair<NodePtr, std::weak_ptr<Node>>> others_;
    std::set<const Node*> tapped_;  // stand-ins that can be tapped through the layout's own node
};

Node& LayoutRoot(Node& owner) {  // for a view, the root of its layout
    for (const NodePtr& child : owner.Children())
        if (child->Attached<LayoutOrigin>()) return *child;
    return owner;
}

void ShowInCorner(Node& layout, const NodePtr& button) {
    constexpr float size = 56, edge = 12;
    const auto sign = New<Image>("art/close.png");
    button->SetSize({size, size});
    sign->Place({.centerX = Length{}, .centerY = Length{}});
    button->AddChild(sign);
    button->Place({.right = Length{edge}, .top = Length{edge}});
    layout.AddChild(button, 10);
}

bool HasBoundNodes(const Node& place) {
    return std::ranges::any_of(place.Children(), [](const NodePtr& child) {
        return child->StoredName().starts_with('#') || HasBoundNodes(*child);
    });
}

// If code needs a list or an edit box where the layout has a panel, places the list or the edit box inside
// the panel, so that the player sees it. Returns false for all other nodes. Also returns false for a list if
// the panel contains bound nodes, because the list would cover them.
bool PlaceInPanel(const NodePtr& node, Node* place) {
    if (!place || dynamic_cast<Text*>(place)) return false;
    const bool isList = dynamic_cast<ScrollView*>(node.get());
    if (isList ? HasBoundNodes(*place) : !dynamic_cast<EditBox*>(node.get())) return false;
    node->SetSize(place->GetSize());
    place->AddChild(node);
    node->Place({.left = Length{}, .right = Length{}, .top = Length{}, .bottom = Length{}});
    return true;
}

StandIns& StandInsOf(Node& owner) {
    for (const NodePtr& child : owner.Children())
        if (auto* known = dynamic_cast<StandIns*>(child.get())) return *known;
    const auto made = New<StandIns>();
    made->SetPosition(owner.GetSize().width / 2, owner.GetSize().height / 2);
    owner.AddChild(made);
    return *made;
}

}  // namespace

std::string LayoutOf(const Node& node) {
    for (const Node* above = &node; above; above = above->Parent()) {
        if (const auto* origin = above->Attached<LayoutOrigin>()) return origin->file;
        for (const NodePtr& child : above->Children())
            if (const auto* origin = child->Attached<LayoutOrigin>()) return origin->file;
    }
    return node.Name();
}

NodePtr AddStandIn(Node& owner, const std::string& name, MakeNode make, Node* other) {
    NodePtr node = make();
    node->SetName(name);
    if (!other && IsCloseButton(*node) && dynamic_cast<Widget*>(node.get()))
        ShowInCorner(LayoutRoot(owner), node);
    else if (!PlaceInPanel(node, other))
        StandInsOf(owner).Add(node, other);
    return node;
}

bool IsCloseButton(const Node& button) {
    return std::ranges::any_of(TheLayoutHooks().closeButtons,
                               [&](const std::string& name) { return button.IsNamed(name); });
}

bool HasMissingButton(const Node& layout) {
    const auto* holder = dynamic_cast<const StandIns*>(&layout);
    return (holder && holder->HasMissingButton()) ||
           std::ranges::any_of(layout.Children(),
                               [](const NodePtr& child) { return HasMissingButton(*child); });
}

NodePtr LayoutNodeFor(const Node& standIn) {
    const auto* holder = dynamic_cast<const StandIns*>(standIn.Parent());
    return holder ? holder->FindLayoutNode(standIn) : nullptr;
}

void ReportMissingNode(const Node& owner, const std::string& name, const Node* other) {
    if (other)
        printFlaw("%s: '%s' has the wrong class %s", LayoutOf(owner), name,
                  base::DemangledName(typeid(*other).name()));
    else
        printFlaw("%s has no '%s'", LayoutOf(owner), name);
}

}  // namespace engine

#include "app/views/war/battle/teamdrops.h"

#include "app/controls/app.h"
#include "app/views/base/dropwidgets.h"
#include "engine/action.h"
#include "rules/economy/dropmanager.h"

using namespace engine;

namespace {

struct FloatStacks {
    std::map<std::pair<int, int>, std::vector<Node*>> holders;  // by where they began
};
// Floats the node up from its position inside the parent and removes it; earlier ones from there make room.
void FloatView(Node& parent, const NodePtr& node, float height) {
    std::pair place{static_cast<int>(node->Position().x), static_cast<int>(node->Position().y)};
    auto holder = New<Node>();
    holder->SetPosition(node->Position());
    auto& stack = parent.Attach<FloatStacks>().holders[place];
    for (Node* other : stack) other->SetPosition(other->Position() + Vec2{0, height});
    stack.push_back(holder.get());
    node->SetPosition(0, 0);
    node->SetOpacity(0);
    node->SetCascadeOpacity(true);
    holder->AddChild(node);
    parent.AddChild(holder);
    constexpr double frame = 1 / 60.0;
    node->Run(Sequence({Parallel({FadeIn(8 * frame), MoveTo(8 * frame, {0, 6}), ScaleTo(8 * frame, 1.3f)}),
                        Parallel({MoveTo(8 * frame, {0, 12}), ScaleTo(8 * frame, 1.2f)}),
                        Parallel({MoveTo(16 * frame, {0, 23}), ScaleTo(16 * frame, 1)}), MoveTo(0.8, {0, 43}),
                        Parallel({FadeOut(1), MoveTo(1, {0, 50})}),
                        Call([holder = holder.get()] { holder->RemoveFromParent(); })}));
    holder->OnCleanup([&parent, place, holder = holder.get()] {
        if (auto* stacks = parent.Attached<FloatStacks>()) std::erase(stacks->holders[place], holder);
    });
}

}  // namespace

void FloatTeamDrops(Node& layer, Vec2 team, const DropList& drops) {
    constexpr float above = 60;
    std::vector<ViewPtr> rows;
    float widest = 0;
    for (const Drop& drop : drops) {
        const ViewPtr row = AppStatic->createView("base.view.uiemptyview", "ui/base/drop_node.csb");
        auto* value = dynamic_cast<Text*>(row->Bound("lbValue").get());
        auto* name = dynamic_cast<Text*>(row->Bound("lbName").get());
        SetDrop(drop,
                {.icon = row->Bound("ndIcon").get(), .amount = value, .name = name, .keepsAmount = true});
        row->SetSize(row->getResourceNode()->GetSize());
        widest = std::max(widest, row->GetSize().width);
        rows.push_back(row);
    }
    for (const ViewPtr& row : rows) {
        auto holder = New<Node>();
        holder->SetPosition(team + Vec2{0, above});
        row->SetPosition((row->GetSize().width - widest) / 2, 0);
        holder->AddChild(row);
        FloatView(layer, holder, row->GetSize().height);
    }
}

#include "app/controls/floatview.h"

#include "engine/action.h"

using namespace engine;

namespace {
struct FloatStacks {
    std::map<std::pair<int, int>, std::vector<Node*>> holders;  // by their start position
};
}  // namespace

void FloatView(Node& parent, const NodePtr& node, float height) {
    std::pair place{static_cast<int>(node->Position().x), static_cast<int>(node->Position().y)};
    auto holder = New<Node>();
    holder->SetPosition(node->Position());
    parent.AddChild(holder);
    node->Reparent(*holder, 0);
    auto& stack = parent.Attach<FloatStacks>().holders[place];
    for (Node* other : stack) other->SetPosition(other->Position() + Vec2{0, height});
    stack.push_back(holder.get());
    node->SetPosition(0, 0);
    node->SetOpacity(0);
    node->SetCascadeOpacity(true);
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

#include "app/views/hero/increaseeffects.h"

#include "app/controls/listening.h"
#include "app/controls/portraitutil.h"
#include "engine/engine.h"
#include "engine/scene.h"

using namespace engine;

namespace {

// Whether nothing covers the part of the scene that contains the node.
bool IsOnTop(const Node& node) {
    const Node* scene = TheEngine().RunningScene();
    const Node* branch = &node;
    while (branch->Parent() && branch->Parent() != scene) branch = branch->Parent();
    return scene && branch->Parent() == scene && scene->Children().back().get() == branch;
}

void StopEffect(Node& node) {
    SetFrequenceCall(node, 0, nullptr);
    PlayTimePartical(node, "");
}

}  // namespace

void IncreaseEffects::SetSubject(const std::string& subject) {
    if (subject == subject_) return;
    subject_ = subject;
    values_.clear();
    for (auto& [what, marked] : marked_)
        if (NodePtr node = marked.lock()) StopEffect(*node);
    marked_.clear();
}

void IncreaseEffects::PlayIfChanged(const std::string& what, int64_t value, Node* node,
                                    const std::string& particles, Vec2 position, float scale) {
    auto [former, isNew] = values_.try_emplace(what, value);
    if (std::exchange(former->second, value) == value || isNew || !node) return;
    marked_[what] = node->Self();
    SetFrequenceCall(*node, 0.1, [node, particles, position, scale] {
        if (!IsOnTop(*node)) return;
        SetFrequenceCall(*node, 0, nullptr);
        PlayTimePartical(*node, particles, position, 1, 0.25, scale);
    });
}

#include "app/controls/component/colorutil.h"

#include "engine/program.h"
#include "engine/richtext.h"

using engine::Node;
using engine::Program;

namespace {

struct Look {
    bool gray = false, sticky = false;
};

// Rich texts turn grey by their colours, so that their pictures stay coloured.
void GrayTexts(Node& node, bool gray) {
    if (auto* text = dynamic_cast<engine::RichText*>(&node)) text->SetGray(gray);
    for (const engine::NodePtr& child : node.Children()) GrayTexts(*child, gray);
}

// What below asked for another look gives it up, but for what is grey for good.
void Follow(Node& node) {
    for (const engine::NodePtr& child : node.Children()) {
        auto* look = child->Attached<Look>();
        if (look && look->sticky) continue;
        if (look) look->gray = false;
        if (look || child->GetProgram()) child->SetProgram(nullptr);
        Follow(*child);
    }
}

}  // namespace

bool IsGray(const Node& node) {
    for (const Node* at = &node; at; at = at->Parent())
        if (auto* look = at->Attached<Look>()) return look->gray;
    return false;
}

void GrayNode(Node& node, bool gray, bool recurse, std::optional<bool> sticky) {
    auto& look = node.Attach<Look>();
    if (sticky) look.sticky = *sticky;
    look.gray = gray || look.sticky;
    node.SetProgram(look.gray ? &Program::Grey() : &Program::Default());
    if (!recurse) return;
    GrayTexts(node, look.gray);
    Follow(node);
}

void SetNodeOverlay(Node& node, bool on, bool recurse) {
    bool gray = IsGray(node);
    if (!on)
        node.SetProgram(gray ? &Program::Grey() : nullptr);
    else if (gray)
        node.SetProgram(&engine::FindProgram("custom_grayoverlay", "shader/overlay.vsh", "shader/gray_overlay.fsh"));
    else
        node.SetProgram(&engine::FindProgram("custom_overlay", "shader/overlay.vsh", "shader/overlay.fsh"));
    if (recurse) Follow(node);
}

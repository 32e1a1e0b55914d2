#include "app/controls/colorutil.h"

#include "engine/program.h"
#include "engine/radialprogress.h"
#include "engine/richtext.h"
#include "engine/skeleton.h"

using engine::Node;
using engine::Program;

namespace {

struct ColorState {
    bool gray = false, sticky = false, lit = false;
    bool wantsGray = false, hasParts = false;  // the last request: grey or not, with descendants or not
};

void ApplyColorState(Node& node, const ColorState& look) {
    Program* program = look.gray ? &Program::Grey() : &Program::Default();
    if (look.lit && look.gray)
        program = &engine::FindProgram("custom_grayoverlay", "shader/overlay.vsh", "shader/gray_overlay.fsh");
    else if (look.lit)
        program = &engine::FindProgram("custom_overlay", "shader/overlay.vsh", "shader/overlay.fsh");
    node.SetOwnProgram(program);
}

// Gives the node's descendants their normal look back. Nodes that have always looked normal are left alone.
void RestoreDescendants(Node& node) {
    for (const engine::NodePtr& child : node.Children())
        if (child->Attached<ColorState>() || child->GetProgram())
            GrayNode(*child, false);
        else
            RestoreDescendants(*child);
}

}  // namespace

bool IsGray(const Node& node) {
    const auto* look = node.Attached<ColorState>();
    return look && look->gray;
}

void GrayNode(Node& node, bool gray, bool recurse, std::optional<bool> sticky) {
    auto& look = node.Attach<ColorState>();
    if (sticky) look.sticky = *sticky;
    look.wantsGray = gray;
    look.gray = gray || look.sticky;
    look.lit = false;
    look.hasParts = recurse;
    ApplyColorState(node, look);
    node.ScriptSet("isGray", look.gray);  // for scripts in the data
    if (auto* text = dynamic_cast<engine::RichText*>(&node)) text->SetGray(look.gray);
    if (!recurse) return;
    if (!look.gray) return RestoreDescendants(node);
    for (const engine::NodePtr& child : node.Children()) GrayNode(*child, true);
}

void SetNodeOverlay(Node& node, bool on, bool recurse) {
    const bool keepsLook =
        dynamic_cast<engine::Skeleton*>(&node) || dynamic_cast<engine::RadialProgress*>(&node);
    if (!keepsLook && (on || node.Attached<ColorState>())) {
        auto& look = node.Attach<ColorState>();
        look.lit = on;
        ApplyColorState(node, look);
    }
    if (!recurse) return;
    for (const engine::NodePtr& child : node.Children()) SetNodeOverlay(*child, on);
}

void ReapplyColorState(Node& node) {
    const auto* look = node.Attached<ColorState>();
    if (!look || !look->hasParts) return;
    const bool isLit = look->lit;
    GrayNode(node, look->wantsGray);
    if (isLit) SetNodeOverlay(node, true);
}

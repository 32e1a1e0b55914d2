#include "app/controls/colorutil.h"

#include "engine/program.h"
#include "engine/richtext.h"

using engine::Node;
using engine::Program;

namespace {

struct Look {
    std::optional<bool> gray;  // none: as what it lies in
    bool sticky = false, lit = false;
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
        if (look) *look = {};
        if (look || child->GetProgram()) child->SetProgram(nullptr);
        Follow(*child);
    }
}

void Show(Node& node, const Look& look) {
    if (look.lit && IsGray(node))
        node.SetProgram(
            &engine::FindProgram("custom_grayoverlay", "shader/overlay.vsh", "shader/gray_overlay.fsh"));
    else if (look.lit)
        node.SetProgram(&engine::FindProgram("custom_overlay", "shader/overlay.vsh", "shader/overlay.fsh"));
    else
        node.SetProgram(!look.gray ? nullptr : *look.gray ? &Program::Grey() : &Program::Default());
}

// Each part that is grey or bright by itself stays so.
void Light(Node& node, bool on) {
    for (const engine::NodePtr& child : node.Children()) {
        if (auto* look = child->Attached<Look>()) {
            look->lit = on;
            Show(*child, *look);
        }
        Light(*child, on);
    }
}

}  // namespace

bool IsGray(const Node& node) {
    for (const Node* at = &node; at; at = at->Parent())
        if (auto* look = at->Attached<Look>(); look && look->gray) return *look->gray;
    return false;
}

void GrayNode(Node& node, bool gray, bool recurse, std::optional<bool> sticky) {
    auto& look = node.Attach<Look>();
    if (sticky) look.sticky = *sticky;
    look.gray = gray || look.sticky;
    node.ScriptSet("isGray", *look.gray);  // for data texts
    look.lit = false;
    Show(node, look);
    if (!recurse) return;
    GrayTexts(node, *look.gray);
    Follow(node);
}

void SetNodeOverlay(Node& node, bool on, bool recurse) {
    auto& look = node.Attach<Look>();
    look.lit = on;
    Show(node, look);
    if (recurse) Light(node, on);
}

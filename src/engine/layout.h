// Layouts: trees of nodes written as XML. docs/layouts.md lists every element and attribute.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/node.h"

namespace engine {

// Builds the tree that a layout file describes. Unknown elements, attributes and values are logged with
// file and line, and left out.
NodePtr LoadLayout(const std::string& name);
bool HasLayout(const std::string& name);
// The pictures that a layout and its nested layouts use, to load them in advance.
std::vector<std::string> LayoutPictures(const std::string& name);
void ForgetLayouts();  // call when their files were replaced or their scene has ended

// What the application adds to layouts.
struct LayoutHooks {
    std::function<std::string(const std::string&)> text;  // converts every text while a layout is loaded
    // Names of the buttons that close a screen. If a layout lacks one, it is shown in the screen's corner, so
    // that the player can leave the screen.
    std::vector<std::string> closeButtons;
};
LayoutHooks& TheLayoutHooks();

}  // namespace engine

// Common parts of the editor's pages: dimensions, labels, buttons and backgrounds.
#pragma once
#include <functional>
#include <string>

#include "engine/button.h"
#include "engine/text.h"

namespace viewconfig {
constexpr int ButtonFontSize = 20, FontSize = 20;
constexpr float PropHeight = 30;
constexpr engine::Size TabSize{100, 30};
// Template pages are laid out in this size and scaled to the available space.
constexpr engine::Size pageSize{1280, 640};
constexpr float sideWidth = 320, listHeight = pageSize.height - TabSize.height;
constexpr engine::Color panelColor{179, 179, 179, 128}, boardPageColor{230, 230, 230, 128};
}  // namespace viewconfig

// Adds a label. `place` is the middle of its left edge. A text that is longer than `width` is drawn smaller.
std::shared_ptr<engine::Text> AddLabel(engine::Node& parent, const std::string& text, engine::Vec2 place,
                                       float width = 0);
// Adds a text on a small plate, centred at `center`. The button's name is its text.
std::shared_ptr<engine::Button> AddTextButton(engine::Node& parent, const std::string& text,
                                              engine::Vec2 center, std::function<void()> clicked);
void AddBackground(engine::Node& parent, engine::Rect box, engine::Color color = viewconfig::panelColor);

// Listens until the node is removed.
void ListenEditor(engine::Node& node, std::initializer_list<int> tags,
                  std::function<void(const Notification&)> listener);
void ListenEditor(engine::Node& node, std::initializer_list<int> tags, std::function<void()> listener);

// What every page of the editor is made of: its measures, texts, buttons and grounds.
#pragma once
#include <functional>
#include <string>

#include "engine/button.h"
#include "engine/text.h"

namespace viewconfig {
constexpr int ButtonFontSize = 20, FontSize = 20;
constexpr float PropHeight = 30;
constexpr engine::Size TabSize{100, 30};
// Template pages are laid out on this area; whoever shows one scales it to the room that it has.
constexpr engine::Size pageSize{1280, 640};
constexpr float sideWidth = 320, listHeight = pageSize.height - TabSize.height;
constexpr engine::Color panelColor{179, 179, 179, 128}, boardPageColor{230, 230, 230, 128};
}  // namespace viewconfig

// A text whose left edge and middle stand at the place; too long a one is drawn smaller.
std::shared_ptr<engine::Text> AddLabel(engine::Node& parent, const std::string& text, engine::Vec2 place,
                                       float width = 0);
// A text on a small plate, centred on the place. Its name is its text.
std::shared_ptr<engine::Button> AddTextButton(engine::Node& parent, const std::string& text,
                                              engine::Vec2 center, std::function<void()> clicked);
void AddGround(engine::Node& parent, engine::Rect box, engine::Color color = viewconfig::panelColor);

// Listens as long as the node lives.
void ListenEditor(engine::Node& node, std::initializer_list<int> tags, NotificationBus::Listener listener);
void ListenEditor(engine::Node& node, std::initializer_list<int> tags, std::function<void()> listener);

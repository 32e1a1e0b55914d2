// Pages of the developer console. A page stops its work when its node is cleaned up.
#pragma once
#include <functional>

#include "engine/tableview.h"
#include "engine/text.h"

engine::NodePtr NewLogPage(engine::Size size);
engine::NodePtr NewDataPage(engine::Size size);
engine::NodePtr NewVersionPage(engine::Size size);

// A list with a line of text in each row.
struct ConsoleLine {
    std::string text;
    engine::Color color;
};
struct ConsoleLines {
    std::function<int()> count;
    std::function<ConsoleLine(int index)> line;
    // Returns the height of a row, for lists with wrapped lines. Without this function, every row is one line
    // high.
    std::function<float(int index)> height = nullptr;
    std::function<void(int index)> touched = nullptr;
};
constexpr int consoleFontSize = 32;  // font size of wrapped lines; all other texts are smaller
std::shared_ptr<engine::TableView> NewConsoleList(const engine::Rect& place, ConsoleLines lines);
// A text node that looks like a wrapped line of the list, for measuring its height.
std::shared_ptr<engine::Text> NewWrappedLine(const std::string& text, float width);

// A small button with a text. `place` is its lower left corner.
std::shared_ptr<engine::Widget> NewConsoleButton(const std::string& title, engine::Vec2 place,
                                                 std::function<void()> click);

// Shows a large red text that moves across the screen.
void ShowConsoleWarning(engine::Node& page, const std::string& text);

// Height reserved at the top for tabs and at the bottom for buttons and status texts.
constexpr float consoleStrip = 50;

// The developer console's pages. Each ends with its cleanup.
#pragma once
#include <functional>

#include "engine/tableview.h"
#include "engine/text.h"

engine::NodePtr NewLogPage(engine::Size size);
engine::NodePtr NewDataPage(engine::Size size);
engine::NodePtr NewVersionPage(engine::Size size);

// A list whose rows are lines of text.
struct ConsoleLine {
    std::string text;
    engine::Color color;
};
struct ConsoleLines {
    std::function<int()> count;
    std::function<ConsoleLine(int index)> line;
    std::function<float(int index)> height = nullptr;  // of wrapped lines; others are one line high
    std::function<void(int index)> touched = nullptr;
};
constexpr int consoleFontSize = 32;  // of wrapped lines; others are smaller
std::shared_ptr<engine::TableView> NewConsoleList(const engine::Rect& place, ConsoleLines lines);
// A line as such a list shows it, to measure it.
std::shared_ptr<engine::Text> NewWrappedLine(const std::string& text, float width);

// A small button with a text. Its place is its lower left corner.
std::shared_ptr<engine::Widget> NewConsoleButton(const std::string& title, engine::Vec2 place,
                                                 std::function<void()> click);

// Large red letters that cross the screen.
void PopConsoleWarning(engine::Node& page, const std::string& text);

constexpr float consoleStrip = 50;  // free height at the top for tabs, at the bottom for buttons and states

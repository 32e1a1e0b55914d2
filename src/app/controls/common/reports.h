// What the frame tells features that stand above it. They fill these in when they start; an empty one does nothing.
#pragma once
#include <functional>
#include <string>

struct FrameHooks {
    std::function<void(const std::string& text)> reportBug;  // to the game server
    std::function<void(const std::string& key, bool pause)> pauseGuide;
    std::function<void()> triggerGuide;
    std::function<void()> closeTooltip;
    std::function<void(const std::string& text, bool fatal)> scriptError;  // what the player sees of an error
};
FrameHooks& Hooks();

void ReportBug(const std::string& text);

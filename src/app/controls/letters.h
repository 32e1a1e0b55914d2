// Texts drawn as one picture for each character: the letter set's name, the character's number and ".png".
#pragma once
#include <functional>
#include <string>

#include "engine/image.h"

struct LetterStyle {
    float spacing = 0;
    engine::Vec2 anchor{0.5f, 0.5f};
    std::string letters = "mainmenu/fnt";
};
// A character without a picture takes no room. Where a layout has a text of its own, that one shows it.
void SetSpriteFrameStr(engine::Node& node, const std::string& text, const LetterStyle& style = {});
void ForEachSpriteFrameSpr(engine::Node& node, const std::function<void(engine::Image& letter)>& function);

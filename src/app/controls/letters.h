// Texts that are drawn with one picture per character. The picture's name consists of the letter set, the
// character's Unicode number and ".png".
#pragma once
#include <functional>
#include <string>

#include "engine/image.h"

struct LetterStyle {
    float spacing = 0;
    engine::Vec2 anchor{0.5f, 0.5f};
    std::string letters = "mainmenu/fnt";
};
// Shows a text with one picture per character. A character without a picture takes no room. If the node is a
// text node, it gets the text itself.
void SetSpriteFrameStr(engine::Node& node, const std::string& text, const LetterStyle& style = {});
void ForEachSpriteFrameSpr(engine::Node& node, const std::function<void(engine::Image& letter)>& function);

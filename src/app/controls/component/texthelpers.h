// Texts with computed numbers, texts made of pictures, and small ways to place and measure.
#pragma once
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/image.h"
#include "engine/radialprogress.h"
#include "engine/skeleton.h"

// Replaces "${label#expression}" by the expression's value; the label is optional. For the game's own texts
// only.
//     ApplyDesc("伤害提高${1#(1+lv)*6}%", {{"lv", 3}})  ->  "伤害提高24%"
std::string ApplyDesc(const std::string& text, const std::map<std::string, double>& parameters = {});

// Tables colour figures for light grounds; on dark panels their green is lighter.
std::string OnDarkGround(std::string markup);

// A text of at most `limit` characters; a longer one is cut to end with the suffix.
std::string CheckLongString(const std::string& text, int limit, const std::string& suffix = "…");
struct StringLength {
    int characters, width;  // a character of more than one byte is two wide
};
StringLength GetStringLen(const std::string& text);

// Faces written as "[3]" become pictures of the text's markup; other words in such brackets vanish.
std::string ParseFace(const std::string& markup);
// What a player typed, as markup: it shows as it stands, but for its faces.
std::string TypedText(const std::string& text);

// One sprite for each character, from the frames prefix + code point + ".png". A character without a frame
// takes no room.
void SetSpriteFrameStr(engine::Node& node, const std::string& text, float spacing = 0,
                       engine::Vec2 anchor = {0.5f, 0.5f}, const std::string& prefix = "mainmenu/fnt");
void ForEachSpriteFrameSpr(engine::Node& node, const std::function<void(engine::Image& sprite)>& function);

// The visible ones side by side in the middle of their parent.
void CenterWithParent(const std::vector<engine::Node*>& nodes);

// Shows one of several nodes at a time, the next one that has something to say every 2.6 s.
struct Alternative {
    std::shared_ptr<engine::Node> node;
    std::function<bool()> hasSomething;
};
void CompAutoSwitch(engine::Node& node, std::vector<Alternative> alternatives);

void SetSpriteFrame(engine::Image& image, const std::string& frame);  // "": hidden
// The skeleton of a folder ("skeleton/ui/arrow"), released with its node.
std::shared_ptr<engine::Skeleton> SetSimpleSkeleton(engine::Node& parent, const std::string& folder);
std::shared_ptr<engine::RadialProgress> CreateRadialProgress(
    engine::Image& sprite);  // takes the sprite's place

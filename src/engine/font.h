// Glyphs of the installed fonts, drawn once and shared by all labels.
#pragma once
#include <memory>
#include <string>

#include "engine/atlas.h"

namespace engine {

struct Glyph {
    PicturePtr picture;     // null for white space
    base::Vec2 offset;      // of the picture's lower left corner from the pen on the line's top
    float advance = 0;
};

// The name of the default font's bold cut: for titles, names and numbers. Sentences have the regular one.
constexpr const char* boldFont = "bold";

// One font at one size. Characters that it lacks come from the fonts for Chinese, Korean, Thai and the letters of Europe.
class Font {
  public:
    // A game file ("font/NotoSansHans-Regular.ttf"), `boldFont`, or "" for the default. Never null.
    static std::shared_ptr<Font> Get(const std::string& name, int size);
    static void PurgeUnused();  // those that no label holds
    virtual ~Font() = default;

    virtual const Glyph& Find(char32_t character, int outline = 0) = 0;  // an outlined one carries only the outline's shape
    virtual float Advance(char32_t character) = 0;                       // the same as the glyph's, without drawing it
    virtual float LineHeight() const = 0;
    virtual bool Has(char32_t character) const = 0;  // or one of those that fill its gaps; without it a box is shown
};

// White text on nothing, broken at a width in pixels: for pictures that are put together in memory.
Pixels TextPixels(const std::string& text, int size, int width);

}  // namespace engine

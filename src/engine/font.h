// Glyphs of the installed fonts, drawn once and shared by all labels.
#pragma once
#include <memory>
#include <string>

#include "engine/atlas.h"

namespace engine {

struct Glyph {
    PicturePtr picture;     // null for white space
    base::Vec2 offset;  // from the pen position at the top of the line to the picture's lower left corner
    float advance = 0;
};

// The name of the default font's bold weight, for titles, names and numbers.
// Sentences use the regular weight.
constexpr const char* boldFont = "bold";

// One font at one size. Characters that it lacks come from fallback fonts for Chinese, Korean,
// Thai and European letters.
class Font {
  public:
    // `name` is a game file ("font/NotoSansHans-Regular.ttf"), `boldFont`, or "" for the default font.
    // The result is never null.
    static std::shared_ptr<Font> Get(const std::string& name, int size);
    static void PurgeUnused();  // frees fonts that no label uses
    virtual ~Font() = default;

    // With an outline width, the glyph holds only the outline's shape.
    virtual const Glyph& Find(char32_t character, int outline = 0) = 0;
    // The glyph's advance, without drawing the glyph.
    virtual float Advance(char32_t character) = 0;
    virtual float LineHeight() const = 0;
    // Also true when a fallback font has it; a missing character is shown as a box.
    virtual bool Has(char32_t character) const = 0;
};

// Draws white text on a transparent background, wrapped at a width in pixels, for pictures
// that are composed in memory.
Pixels TextPixels(const std::string& text, int size, int width);

}  // namespace engine

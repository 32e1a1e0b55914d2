#include "engine/font.h"

#include <SDL_ttf.h>

#include "base/files.h"
#include "base/log.h"
#include "engine/bitmapfont.h"
#include "engine/fontforms.h"

namespace engine {
namespace {

constexpr int density = 2;  // pixels for each design unit

constexpr std::string_view folder = "font/";
const std::string gameFont = "font/NotoSansHans-Regular.ttf";
constexpr int simplified = 2, traditional = 3;  // indices of the faces in a font collection (.ttc)
int forms = simplified;

// The font files to search for a character: the default font, then its fallbacks. These are the game's own
// files, then fonts that are usually installed on such a device.
std::vector<std::string> FontFiles(bool bold) {
    std::vector<std::string> files = base::TheFiles().List("font");
    std::erase_if(files, [](const std::string& file) {
        return !file.ends_with(".ttf") && !file.ends_with(".otf") && !file.ends_with(".ttc");
    });
    for (std::string& file : files) file.insert(0, folder);
    std::ranges::stable_partition(files, [](const std::string& file) { return file == gameFont; });
    std::ranges::stable_partition(
        files, [bold](const std::string& file) { return (file.find("Bold") != std::string::npos) == bold; });
    for (std::string& file : files) file = base::TheFiles().FullPath(file);
    const std::string device = "/usr/share/fonts/";
    if (bold)
        files.insert(files.end(), {device + "opentype/noto/NotoSansCJK-Bold.ttc",
                                   device + "truetype/dejavu/DejaVuSans-Bold.ttf",
                                   device + "truetype/tlwg/Loma-Bold.ttf"});
    files.insert(files.end(), {device + "opentype/noto/NotoSansCJK-Regular.ttc",
                               device + "truetype/dejavu/DejaVuSans.ttf", device + "truetype/tlwg/Loma.ttf"});
    return files;
}

Atlas& GlyphAtlas() {
    static auto* atlas = new Atlas;
    return *atlas;
}

// Crops a rendered character to its visible pixels.
Pixels TrimmedPixels(SDL_Surface* surface, int& left, int& top) {
    int right = -1, bottom = -1;
    left = surface->w;
    top = surface->h;
    auto alpha = [&](int x, int y) {
        return static_cast<const uint8_t*>(
            surface->pixels)[static_cast<size_t>(y) * surface->pitch + x * 4 + 3];
    };
    for (int y = 0; y < surface->h; ++y)
        for (int x = 0; x < surface->w; ++x)
            if (alpha(x, y)) {
                left = std::min(left, x);
                right = std::max(right, x);
                top = std::min(top, y);
                bottom = std::max(bottom, y);
            }
    if (right < 0) return {};
    Pixels image(right - left + 1, bottom - top + 1);
    image.density = density;
    for (int y = 0; y < image.height; ++y)
        for (int x = 0; x < image.width; ++x) std::fill_n(image.At(x, y), 4, alpha(left + x, top + y));
    return image;
}

// A font file, opened once for all sizes.
struct FontFile {
    std::unique_ptr<TTF_Font, decltype(&TTF_CloseFont)> font;
    int size = 0;

    TTF_Font* At(int wanted) {
        if (size != wanted) TTF_SetFontSize(font.get(), size = wanted);
        return font.get();
    }
};

// Opens a font file, or returns the one that was opened before. Null when the file isn't a font.
std::shared_ptr<FontFile> OpenFontFile(const std::string& path) {
    static auto* fonts = new std::map<std::pair<std::string, int>, std::shared_ptr<FontFile>>;
    const int index = path.ends_with(".ttc") ? forms : 0;
    auto [place, isNew] = fonts->try_emplace({path, index});
    if (isNew) {
        constexpr int anySize = 20;
        TTF_Font* font = TTF_OpenFontIndex(path.c_str(), anySize, index);
        if (!font) font = TTF_OpenFont(path.c_str(), anySize);  // the collection has no face with this index
        if (font) {
            TTF_SetFontHinting(font, TTF_HINTING_LIGHT);
            place->second = std::make_shared<FontFile>(FontFile{{font, TTF_CloseFont}, anySize});
        }
    }
    return place->second;
}

class LoadedFont : public Font {
  public:
    LoadedFont(const std::string& name, int size) : size_(size) {
        if (name != boldFont) Add(base::TheFiles().FullPath(name));
        for (const std::string& file : FontFiles(name == boldFont)) Add(file);
        if (fonts_.empty()) throw std::runtime_error("no font can be opened: install fonts-noto-cjk");
    }

    float LineHeight() const override { return static_cast<float>(size_) * 1.2f; }
    bool Has(char32_t character) const override { return FindFont(character); }

    const Glyph& Find(char32_t character, int outline) override {
        auto [place, isNew] = glyphs_.try_emplace({character, outline});
        if (isNew) place->second = Draw(character, outline);
        return place->second;
    }

    float Advance(char32_t character) override {
        auto [place, isNew] = advances_.try_emplace(character);
        if (isNew) place->second = Measure(character).advance;
        return place->second;
    }

  private:
    struct Measures {
        base::Vec2 middle;  // centre of the visible part, relative to the pen position on the baseline
        float advance = 0;
    };

    void Add(const std::string& path) {
        if (auto font = path.empty() ? nullptr : OpenFontFile(path)) fonts_.push_back(std::move(font));
    }

    FontFile* FindFont(char32_t character) const {
        const auto found = std::ranges::find_if(
            fonts_, [&](const auto& font) { return TTF_GlyphIsProvided32(font->font.get(), character); });
        return found == fonts_.end() ? nullptr : found->get();
    }
    TTF_Font* FontOf(char32_t character) const {
        FontFile* font = FindFont(character);
        return (font ? font : fonts_.front().get())->At(size_ * density);
    }

    Measures Measure(char32_t character) const {
        int minX = 0, maxX = 0, minY = 0, maxY = 0, advance = 0;
        TTF_GlyphMetrics32(FontOf(character), character, &minX, &maxX, &minY, &maxY, &advance);
        auto units = [](int pixels) { return static_cast<float>(pixels) / density; };
        return {{units(minX + maxX) / 2, units(minY + maxY) / 2}, units(advance)};
    }

    Pixels Render(char32_t character, int outline) const {
        TTF_Font* font = FontOf(character);
        TTF_SetFontOutline(font, outline * density);
        std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)> surface(
            TTF_RenderGlyph32_Blended(font, character, {255, 255, 255, 255}), SDL_FreeSurface);
        TTF_SetFontOutline(font, 0);
        int left = 0, top = 0;
        return surface ? TrimmedPixels(surface.get(), left, top) : Pixels();
    }

    Glyph Draw(char32_t character, int outline) {
        Measures measures = Measure(character);
        Glyph glyph{.advance = measures.advance};
        Pixels image = Render(character, outline);
        if (!image) return glyph;
        glyph.picture =
            GlyphAtlas().Pack(image, [this, character, outline] { return Render(character, outline); });
        Size size = glyph.picture->size;
        // The picture is placed by the middle of its visible part, because ascent and line height differ
        // between the fonts of a line, and an outline grows to all sides.
        float baseline = -static_cast<float>(size_) * 0.92f;
        // Rounds a position to whole pixels of the glyph, because the glyph would look ragged between them.
        auto snapped = [](float place) { return std::round(place * density) / density; };
        glyph.offset = {snapped(measures.middle.x - size.width / 2),
                        snapped(baseline + measures.middle.y - size.height / 2)};
        return glyph;
    }

    int size_;
    std::vector<std::shared_ptr<FontFile>> fonts_;
    std::map<std::pair<char32_t, int>, Glyph> glyphs_;
    std::unordered_map<char32_t, float> advances_;
    using Size = base::Size;
};

}  // namespace

static void InitFontLibrary() {
    static const bool ready = TTF_Init() == 0;
    if (!ready) throw std::runtime_error("the font library can't be started");
}

Pixels TextPixels(const std::string& text, int size, int width) {
    InitFontLibrary();
    std::shared_ptr<FontFile> font;
    for (const std::string& file : FontFiles(false))
        if ((font = OpenFontFile(file))) break;
    if (!font) return {};
    std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)> surface(
        TTF_RenderUTF8_Blended_Wrapped(font->At(size), text.c_str(), {255, 255, 255, 255},
                                       static_cast<unsigned>(width)),
        SDL_FreeSurface);
    int left = 0, top = 0;
    Pixels pixels = surface ? TrimmedPixels(surface.get(), left, top) : Pixels();
    pixels.density = 1;
    return pixels;
}

static auto& Fonts() {
    static auto* fonts = new std::map<std::pair<std::string, int>, std::shared_ptr<Font>>;
    return *fonts;
}

void UseTraditionalForms(bool use) {
    forms = use ? traditional : simplified;
    Fonts().clear();
}

std::shared_ptr<Font> Font::Get(const std::string& name, int size) {
    InitFontLibrary();
    std::string known =
        name == boldFont || (name != gameFont && base::TheFiles().Exists(name)) ? name : std::string();
    if (known.ends_with(".fnt")) {
        auto [place, isNew] = Fonts().try_emplace({known, 0});
        try {
            if (isNew) place->second = ReadBitmapFont(known);
        } catch (const std::exception& error) {
            printFlaw("%s", error.what());
        }
        if (place->second) return place->second;
        known.clear();
    }
    auto& font = Fonts()[{known, std::clamp(size, 1, 400)}];
    if (!font) font = std::make_shared<LoadedFont>(known, std::clamp(size, 1, 400));
    return font;
}

void Font::PurgeUnused() {
    std::erase_if(Fonts(), [](const auto& entry) { return entry.second.use_count() <= 1; });
    GlyphAtlas().PurgeUnused();
}

}  // namespace engine

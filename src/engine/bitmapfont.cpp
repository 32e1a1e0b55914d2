#include "engine/bitmapfont.h"

#include <sstream>

#include "base/files.h"
#include "base/format.h"

namespace engine {
namespace {

// Splits a line like "char id=48 x=0 file=\"digits 1.png\"" into its values by name.
std::map<std::string, std::string> ParseKeyValues(const std::string& line) {
    std::map<std::string, std::string> values;
    for (size_t at = line.find('='); at != std::string::npos;) {
        const size_t name = line.rfind(' ', at) + 1;
        const bool isQuoted = line.compare(at + 1, 1, "\"") == 0;
        const size_t start = at + 1 + isQuoted,
                     end = std::min(line.find(isQuoted ? '"' : ' ', start), line.size());
        values[line.substr(name, at - name)] = line.substr(start, end - start);
        at = line.find('=', end);
    }
    return values;
}

class BitmapFont : public Font {
  public:
    explicit BitmapFont(const std::string& name) : name_(name) {
        const auto text = base::TheFiles().Read(name);
        if (!text) throw std::runtime_error("there is no font " + name);
        std::istringstream lines(*text);
        for (std::string line; std::getline(lines, line);) {
            while (!line.empty() && std::isspace(static_cast<unsigned char>(line.back()))) line.pop_back();
            const std::string kind = line.substr(0, line.find(' '));
            if (kind == "common") lineHeight_ = Number(ParseKeyValues(line), "lineHeight");
            if (kind == "page") AddPage(ParseKeyValues(line)["file"]);
            if (kind == "char") AddCharacter(ParseKeyValues(line));
        }
        if (glyphs_.empty() || lineHeight_ <= 0)
            throw std::runtime_error(name + " isn't a bitmap font in text format");
    }

    float LineHeight() const override { return lineHeight_; }
    const Glyph& Find(char32_t character, int outline) override {
        static const Glyph none;
        if (outline) return none;
        const auto found = glyphs_.find(character);
        return found == glyphs_.end() ? FallbackFont().Find(character) : found->second;
    }
    float Advance(char32_t character) override { return Find(character, 0).advance; }
    bool Has(char32_t character) const override {
        return glyphs_.contains(character) || FallbackFont().Has(character);
    }

  private:
    float Number(const std::map<std::string, std::string>& values, const char* key) const {
        const auto found = values.find(key);
        if (found == values.end()) throw std::runtime_error(base::Format("%s: a line has no %s", name_, key));
        return std::strtof(found->second.c_str(), nullptr);
    }
    void AddPage(const std::string& file) {
        const std::string path = name_.substr(0, name_.rfind('/') + 1) + file;
        Pixels image = ReadPixels(path);
        sizes_.push_back({static_cast<float>(image.width) / image.density,
                          static_cast<float>(image.height) / image.density});
        pages_.push_back(std::make_shared<Texture>(std::move(image), [path] { return ReadPixels(path); }));
    }
    void AddCharacter(const std::map<std::string, std::string>& values) {
        const auto page = values.contains("page") ? static_cast<size_t>(Number(values, "page")) : 0;
        if (page >= pages_.size()) throw std::runtime_error(name_ + ": a character's page is missing");
        const base::Rect box{Number(values, "x"), Number(values, "y"), Number(values, "width"),
                             Number(values, "height")};
        Glyph& glyph = glyphs_[static_cast<char32_t>(Number(values, "id"))];
        glyph.advance = Number(values, "xadvance");
        if (box.width <= 0 || box.height <= 0) return;
        const base::Size whole = sizes_[page];
        const base::Rect uv{box.x / whole.width, box.y / whole.height, box.width / whole.width,
                            box.height / whole.height};
        glyph.picture = std::make_shared<const Picture>(Picture{pages_[page], uv, {box.width, box.height}});
        glyph.offset = {Number(values, "xoffset"), -Number(values, "yoffset") - box.height};
    }
    Font& FallbackFont() const {
        if (!other_) other_ = Font::Get({}, static_cast<int>(lineHeight_ * 0.8f));
        return *other_;
    }

    const std::string name_;
    float lineHeight_ = 0;
    std::vector<TexturePtr> pages_;
    std::vector<base::Size> sizes_;
    std::unordered_map<char32_t, Glyph> glyphs_;
    mutable std::shared_ptr<Font> other_;
};

}  // namespace

std::shared_ptr<Font> ReadBitmapFont(const std::string& name) { return std::make_shared<BitmapFont>(name); }

}  // namespace engine

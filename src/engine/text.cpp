#include "engine/text.h"

#include "base/utf8.h"
#include "engine/linebreak.h"
#include "engine/palette.h"
#include "engine/renderer.h"
#include "engine/thaimarks.h"
#include "engine/unfilledtexts.h"

namespace engine {
namespace {

// Rounds a position to half units. Glyphs are rendered with two pixels per unit, and would
// look ragged between them.
float SnapToHalf(float place) { return std::round(place * 2) / 2; }
// Adds the letter spacing to a glyph's advance. Marks get none, because they are placed
// on the letter before them.
float AdvanceWithSpacing(float advance, float spacing) { return advance > 0 ? advance + spacing : advance; }

bool drawsUnfilled = false;

}  // namespace

void DrawUnfilledTexts(bool on) { drawsUnfilled = on; }
bool WaitsForValues(std::string_view words) {
    for (size_t at = words.find('{'); at != words.npos && !drawsUnfilled; at = words.find('{', at + 1)) {
        const size_t end = words.find_first_not_of("0123456789", at + 1);
        if (end != words.npos && end > at + 1 && words[end] == '}') return true;
    }
    return false;
}

Text::Text(std::string text, int fontSize, std::string font)
    : text_(std::move(text)), fontName_(std::move(font)), fontSize_(fontSize) {
    Layout();
}

void Text::SetText(std::string text) {
    if (std::exchange(waits_, false)) isPlaced_ = false;
    if (text == text_) return;
    text_ = std::move(text);
    Layout();
}
void Text::SetTemplate(std::string text) {
    template_ = text;
    SetText(std::move(text));
    waits_ = WaitsForValues(text_);
    isPlaced_ = false;
}
const std::string& Text::Template() {
    if (!template_) template_ = text_;
    return *template_;
}
void Text::SetFont(std::string name) {
    fontName_ = std::move(name);
    Layout();
}
void Text::SetFontSize(int size) {
    fontSize_ = size;
    Layout();
}
void Text::SetSignalColor(Color color) { SetColors(color, IsDark(color)); }
void Text::SetColors(Color color, bool hasLightEdge) {
    textColor_ = color;
    if (std::exchange(hasLightEdge_, hasLightEdge) != hasLightEdge) Layout();
}
void Text::SetOutline(Color color, int width) {
    outlineColor_ = color;
    outline_ = width;
    Layout();
}
void Text::SetLetterSpacing(float spacing) {
    spacing_ = spacing;
    Layout();
}
void Text::SetBreakAnywhere(bool on) {
    breakAnywhere_ = on;
    Layout();
}
void Text::SetWrapWidth(float width) {
    wrapWidth_ = width;
    Layout();
}
void Text::Sharpen(float times) {
    const int larger = static_cast<int>(std::ceil(times * static_cast<float>(fontSize_)));
    times = static_cast<float>(larger) / static_cast<float>(fontSize_);
    fontSize_ = larger;
    outline_ = static_cast<int>(std::lround(times * static_cast<float>(outline_)));
    spacing_ *= times;
    wrapWidth_ *= times;
    area_ = {area_.width * times, area_.height * times};
    SetScale(ScaleX() / times);
    Layout();
}
void Text::SetArea(Size area, bool shrinks) {
    area_ = area;
    shrinks_ = shrinks;
    Layout();
}
void Text::SetAlign(Align align) {
    align_ = align;
    Layout();
}
void Text::SetVerticalAlign(VerticalAlign align) {
    vertical_ = align;
    Layout();
}

void Text::Resized() {
    if (measuring_) return;
    if (GetSize().width != measured_.width) area_.width = GetSize().width;
    if (GetSize().height != measured_.height) area_.height = GetSize().height;
    Layout();
}

void Text::Layout() {
    characters_ = shapes_ = base::Utf8Decode(text_);
    PlaceThaiMarks(shapes_);
    constexpr int smallest = 8;
    int size = fontSize_;
    lines_ = Measure(size);
    // Returns false if the text is surely too long at a smaller font size. This saves most measurements, each
    // of which would load the letters at another size. Widths are proportional to the font size, except that
    // each letter's is rounded to pixels.
    const auto mayFit = [this](int smaller) {
        const float scale = static_cast<float>(smaller) / static_cast<float>(shownSize_),
                    rounding = 0.5f + std::max(0.f, -spacing_);
        float width = -rounding * static_cast<float>(shapes_.size());
        for (const Line& line : lines_) width += line.width * scale;
        const float lines = area_.height > 0 ? std::floor((area_.height + 1) / (font_->LineHeight() * scale))
                                             : static_cast<float>(lines_.size());
        return area_.width <= 0 || width <= lines * (area_.width + 1);
    };
    while (shrinks_ && size > smallest &&
           ((area_.width > 0 && textSize_.width > area_.width + 0.5f) ||
            (area_.height > 0 && textSize_.height > area_.height + 0.5f))) {
        --size;
        while (size > smallest && !mayFit(size)) --size;
        lines_ = Measure(size);
    }
    isPlaced_ = false;
    measured_ = {area_.width > 0 ? area_.width : textSize_.width,
                 area_.height > 0 ? area_.height : textSize_.height};
    measuring_ = true;
    SetSize(measured_);
    measuring_ = false;
}

float Text::WidthOf(size_t first, size_t last) const {
    float width = 0;
    for (size_t i = first; i < std::min(last, shapes_.size()); ++i)
        width += AdvanceWithSpacing(font_->Advance(shapes_[i]), spacing_);
    return width;
}

Vec2 Text::PlaceOf(size_t character) const {
    size_t line = lines_.size() - 1;
    while (line > 0 && character < lines_[line].first) --line;
    return {WidthOf(lines_[line].first, character), -font_->LineHeight() * static_cast<float>(line)};
}

std::vector<Rect> Text::AreasOf(size_t first, size_t last) const {
    std::vector<Rect> areas;
    float bottom = 0;
    for (const Line& line : lines_) {
        bottom -= font_->LineHeight();
        const size_t from = std::max(first, line.first), to = std::min(last, line.last);
        if (from < to)
            areas.push_back({WidthOf(line.first, from), bottom, WidthOf(from, to), font_->LineHeight()});
    }
    return areas;
}

size_t Text::CharacterAt(Vec2 place) const {
    const float row = std::clamp(-place.y / font_->LineHeight(), 0.f, static_cast<float>(lines_.size() - 1));
    const auto number = static_cast<size_t>(row);
    const Line& line = lines_[number];
    size_t at = line.first;
    for (float width = 0; at < line.last; ++at) {
        float advance = AdvanceWithSpacing(font_->Advance(shapes_[at]), spacing_);
        if (place.x < width + advance / 2) return at;
        width += advance;
    }
    // The next line continues with this character.
    const bool runsOn = number + 1 < lines_.size() && lines_[number + 1].first == at;
    return runsOn && at > line.first ? at - 1 : at;
}

// Breaks the text into lines at a font size, without rendering glyphs.
std::vector<Text::Line> Text::Measure(int fontSize) {
    font_ = Font::Get(fontName_, fontSize);
    shownSize_ = fontSize;
    const std::vector<char32_t>& characters = characters_;
    std::vector<bool> breaks = BreakPlaces(characters, breakAnywhere_);
    float limit = wrapWidth_ > 0 ? wrapWidth_ : area_.width > 0 && !shrinks_ ? area_.width : 0;
    if (shrinks_ && area_.width > 0 && area_.height > font_->LineHeight() * 1.9f) limit = area_.width;

    std::vector<Line> lines;
    size_t start = 0, breakAt = 0;  // the last place where the current line may be broken, 0: none
    float width = 0, widthAtBreak = 0;
    auto advance = [&](size_t i) { return AdvanceWithSpacing(font_->Advance(shapes_[i]), spacing_); };
    for (size_t i = 0; i < characters.size(); ++i) {
        char32_t c = characters[i];
        if (c == '\n') {
            lines.push_back({start, i, width});
            start = i + 1;
            breakAt = 0;
            width = 0;
            continue;
        }
        if (i > start && breaks[i]) {
            breakAt = i;
            widthAtBreak = width;
        }
        float next = advance(i);
        if (limit > 0 && width + next > limit + 0.01f && i > start && c != ' ') {
            if (!breakAt) {
                breakAt = i;  // a single word that is longer than a line
                widthAtBreak = width;
                while (breakAt > start + 1 && !MaySplit(characters[breakAt - 1], characters[breakAt]))
                    widthAtBreak -= advance(--breakAt);
            }
            lines.push_back({start, breakAt, widthAtBreak});
            start = std::exchange(breakAt, 0);
            width = 0;
            for (size_t k = start; k < i; ++k) width += advance(k);
        }
        width += next;
    }
    lines.push_back({start, characters.size(), width});
    lineCount_ = static_cast<int>(lines.size());

    float widest = 0;
    for (const Line& line : lines) widest = std::max(widest, line.width);
    textSize_ = {widest, font_->LineHeight() * static_cast<float>(lines.size())};
    return lines;
}

void Text::Place() {
    isPlaced_ = true;
    placed_.clear();
    if (waits_) return;
    const float box = area_.width > 0 ? area_.width : textSize_.width,
                above = GetSize().height - textSize_.height;
    float top = GetSize().height - (vertical_ == VerticalAlign::Top      ? 0
                                    : vertical_ == VerticalAlign::Center ? above / 2
                                                                         : above);
    for (const Line& line : lines_) {
        float free = box - line.width;
        const int edge = EdgeWidth();
        Vec2 pen{align_ == Align::Left ? 0 : SnapToHalf(align_ == Align::Center ? free / 2 : free),
                 SnapToHalf(top)};
        for (size_t i = line.first; i < line.last; ++i) {
            const Glyph& glyph = font_->Find(shapes_[i]);
            if (glyph.picture)
                placed_.push_back({&glyph, edge ? &font_->Find(shapes_[i], edge) : nullptr, pen});
            pen.x += AdvanceWithSpacing(glyph.advance, spacing_);
        }
        top -= font_->LineHeight();
    }
}

void Text::Draw(Renderer& renderer) {
    if (!isPlaced_) Place();
    auto mix = [tint = Tint()](Color c) {
        auto times = [](uint8_t a, uint8_t b) { return static_cast<uint8_t>(a * b / 255); };
        return Color{times(c.r, tint.r), times(c.g, tint.g), times(c.b, tint.b), c.a};
    };
    auto draw = [&](const Glyph* glyph, Vec2 pen, Color color) {
        Vec2 at = pen + glyph->offset;
        const Picture& picture = *glyph->picture;
        renderer.DrawQuad(picture.texture, {at.x, at.y, picture.size.width, picture.size.height}, picture.uv,
                          color);
    };
    Affine& transform = renderer.state.transform;
    if (transform.a == 1 && transform.b == 0 && transform.c == 0 && transform.d == 1) {
        transform.tx = SnapToHalf(transform.tx);
        transform.ty = SnapToHalf(transform.ty);
    }
    const Color edge = hasLightEdge_ ? Color{} : outlineColor_;
    if (EdgeWidth())
        for (const PlacedGlyph& placed : placed_)
            if (placed.outline->picture) draw(placed.outline, placed.pen, mix(edge));
    for (const PlacedGlyph& placed : placed_) draw(placed.glyph, placed.pen, mix(textColor_));
}

void Text::CopyFrom(const Node& other) {
    Widget::CopyFrom(other);
    const auto& label = static_cast<const Text&>(other);
    text_ = label.text_;
    template_ = label.template_;
    waits_ = label.waits_;
    fontName_ = label.fontName_;
    fontSize_ = label.fontSize_;
    textColor_ = label.textColor_;
    outlineColor_ = label.outlineColor_;
    outline_ = label.outline_;
    hasLightEdge_ = label.hasLightEdge_;
    spacing_ = label.spacing_;
    wrapWidth_ = label.wrapWidth_;
    breakAnywhere_ = label.breakAnywhere_;
    shrinks_ = label.shrinks_;
    area_ = label.area_;
    align_ = label.align_;
    vertical_ = label.vertical_;
    Layout();
}

}  // namespace engine

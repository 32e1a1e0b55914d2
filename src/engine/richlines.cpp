#include "engine/richlines.h"

#include "base/utf8.h"
#include "engine/font.h"
#include "engine/linebreak.h"
#include "engine/picture.h"

namespace engine {
namespace {

// A part that is never split: a word, a wide character, a picture, or a line break.
struct Piece {
    int element;
    std::string text;
    Size size;
    bool breaks = false;
    bool glued = false;   // belongs to the piece before it: "," after a coloured word
    float trailing = 0;   // width of the spaces at its end, which may extend beyond the edge
};

// Finds the places for line breaks in the text of all elements together, because words may continue in the
// next element. A picture counts as a line end.
std::vector<bool> LineBreaksOf(const std::vector<RichElement>& elements) {
    std::vector<char32_t> all;
    for (const RichElement& element : elements) {
        const std::vector<char32_t> text =
            element.picture.empty() ? base::Utf8Decode(element.text) : std::vector<char32_t>{'\n'};
        all.insert(all.end(), text.begin(), text.end());
    }
    return BreakPlaces(all, false);
}

std::vector<Piece> PiecesOf(const std::vector<RichElement>& elements, float maximumWidth) {
    const std::vector<bool> breaks = LineBreaksOf(elements);
    std::vector<Piece> pieces;
    size_t place = 0;
    char32_t last = 0;
    for (int index = 0; const RichElement& element : elements) {
        const int own = index++;
        if (!element.picture.empty()) {
            const Size asked = element.pictureSize;
            pieces.push_back({own, {}, asked.width > 0 ? asked : ThePictures().Get(element.picture)->size});
            last = 0;
            ++place;
            continue;
        }
        const auto font = Font::Get(element.font, element.fontSize);
        const Size empty{0, font->LineHeight()};
        bool isNew = true;
        for (const char32_t c : base::Utf8Decode(element.text)) {
            const bool mayBreak = breaks[place++], joins = last && !mayBreak;
            if (c == '\r') continue;
            if (c == '\n') {
                pieces.push_back({own, {}, empty, true});
                last = 0;
                isNew = true;
                continue;
            }
            const float advance = font->Advance(c);
            const bool tooLong = !isNew && maximumWidth > 0 &&
                                 pieces.back().size.width + advance > maximumWidth && MaySplit(last, c);
            if (isNew || !joins || tooLong) pieces.push_back({own, {}, empty, false, joins && !tooLong});
            Piece& piece = pieces.back();
            base::Utf8Append(piece.text, c);
            piece.size.width += advance;
            piece.trailing = c == ' ' ? piece.trailing + advance : 0;
            last = c;
            isNew = false;
        }
    }
    return pieces;
}

RichLine LineOf(std::span<const Piece> pieces) {
    RichLine line;
    for (const Piece& piece : pieces) {
        line.width += piece.size.width;
        line.height = std::max(line.height, piece.size.height);
        if (line.runs.empty() || line.runs.back().element != piece.element) {
            line.runs.push_back({piece.element, piece.text, piece.size});
        } else {
            line.runs.back().text += piece.text;
            line.runs.back().size.width += piece.size.width;
        }
    }
    return line;
}

}  // namespace

std::vector<RichLine> LinesOf(const std::vector<RichElement>& elements, float maximumWidth) {
    const std::vector<Piece> pieces = PiecesOf(elements, maximumWidth);
    std::vector<RichLine> lines;
    size_t first = 0;  // first piece of the current line
    const auto end = [&](size_t next) {
        lines.push_back(LineOf(std::span(pieces).subspan(first, next - first)));
        first = next;
    };
    float width = 0;
    for (size_t i = 0; i < pieces.size(); ++i) {
        const Piece& piece = pieces[i];
        if (maximumWidth > 0 && i > first &&
            width + piece.size.width - piece.trailing > maximumWidth + 0.01f) {
            size_t start = i;
            while (start > first && pieces[start].glued) --start;
            end(start > first ? start : i);
            width = 0;
            for (size_t moved = first; moved < i; ++moved) width += pieces[moved].size.width;
        }
        width += piece.size.width;
        if (!piece.breaks) continue;
        end(i + 1);
        width = 0;
    }
    if (first < pieces.size()) end(pieces.size());
    return lines;
}

}  // namespace engine

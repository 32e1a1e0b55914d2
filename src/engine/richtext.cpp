#include "engine/richtext.h"

#include "base/utf8.h"
#include "engine/image.h"
#include "engine/text.h"
#include "engine/touch.h"

namespace engine {
namespace {

// A piece that is never cut: a word, a wide character, a picture, or a line break.
struct Piece {
    int element;
    std::string text;
    Size size;
    bool breaks = false;
};

bool IsWide(char32_t c) { return c >= 0x2E80; }

}  // namespace

void RichText::SetElements(std::vector<RichElement> elements) {
    elements_ = std::move(elements);
    Layout();
}
void RichText::Append(RichElement element) {
    elements_.push_back(std::move(element));
    Layout();
}
void RichText::SetMaximumWidth(float width) {
    maximumWidth_ = width;
    Layout();
}
void RichText::SetFixedWidth(bool on) {
    fixedWidth_ = on;
    Layout();
}
void RichText::SetLineSpacing(float spacing) {
    lineSpacing_ = spacing;
    Layout();
}
void RichText::SetBreakAnywhere(bool on) {
    breakAnywhere_ = on;
    Layout();
}
void RichText::SetAlign(Align align) {
    align_ = align;
    Layout();
}

std::string RichText::ScriptText() const {
    std::string text;
    for (const RichElement& element : elements_) text += element.text;
    return text;
}

void RichText::Layout() {
    std::vector<Piece> pieces;
    for (size_t i = 0; i < elements_.size(); ++i) {
        const RichElement& element = elements_[i];
        int index = static_cast<int>(i);
        if (!element.picture.empty()) {
            Size size = element.pictureSize.width > 0 ? element.pictureSize : ThePictures().Get(element.picture)->size;
            pieces.push_back({index, {}, size});
            continue;
        }
        auto font = Font::Get(element.font, element.fontSize);
        char32_t last = 0;
        for (char32_t c : base::Utf8Decode(element.text)) {
            if (c == '\r') continue;
            if (c == '\n') {
                pieces.push_back({index, {}, {0, font->LineHeight()}, true});
            } else {
                bool joins = last && last != '\n' && last != ' ' && !breakAnywhere_ && !IsWide(c) && !IsWide(last);
                if (!joins) pieces.push_back({index, {}, {0, font->LineHeight()}});
                base::Utf8Append(pieces.back().text, c);
                pieces.back().size.width += font->Find(c).advance;
            }
            last = c;
        }
    }

    struct Line {
        size_t first, last;
        float width, height;
    };
    std::vector<Line> lines{{0, 0, 0, 0}};
    for (size_t i = 0; i < pieces.size(); ++i) {
        const Piece& piece = pieces[i];
        bool full = maximumWidth_ > 0 && lines.back().width + piece.size.width > maximumWidth_ + 0.01f;
        if (full && lines.back().last > lines.back().first && piece.text != " ") lines.push_back({i, i, 0, 0});
        Line& line = lines.back();
        line.last = i + 1;
        line.width += piece.size.width;
        line.height = std::max(line.height, piece.size.height);
        if (piece.breaks) lines.push_back({i + 1, i + 1, 0, 0});
    }
    Size size{fixedWidth_ ? maximumWidth_ : 0, 0};
    for (Line& line : lines) {
        if (line.height == 0 && !pieces.empty() && line.first >= pieces.size() && pieces.back().breaks) continue;
        size.width = std::max(size.width, line.width);
        size.height += line.height + (size.height > 0 ? lineSpacing_ : 0);
    }

    for (const NodePtr& node : shown_) node->RemoveFromParent();
    shown_.clear();
    parts_.clear();
    SetSize(size);
    float top = size.height;
    for (const Line& line : lines) {
        float free = size.width - line.width;
        float x = align_ == Align::Left ? 0 : align_ == Align::Center ? free / 2 : free;
        for (size_t i = line.first; i < line.last;) {
            int index = pieces[i].element;
            const RichElement& element = elements_[static_cast<size_t>(index)];
            NodePtr node;
            Size box = pieces[i].size;
            if (element.picture.empty()) {  // neighbouring pieces of one element are one text
                std::string text;
                box.width = 0;
                for (; i < line.last && pieces[i].element == index; ++i) {
                    text += pieces[i].text;
                    box.width += pieces[i].size.width;
                }
                auto shown = New<Text>(text, element.fontSize, element.font);
                shown->SetTextColor(element.color);
                node = shown;
            } else {
                node = New<Image>(element.picture);
                node->SetSize(box);
                ++i;
            }
            node->SetAnchor({0, 0});
            node->SetPosition(x, top - line.height + (line.height - box.height) / 2);
            node->SetOpacity(element.opacity);
            AddChild(node);
            shown_.push_back(node);
            parts_.push_back({index, {x, node->Position().y, box.width, box.height}});
            x += box.width;
        }
        top -= line.height + lineSpacing_;
    }
}

void RichText::OnPartClick(std::function<void(const RichElement&)> handler) {
    OnTouch([this, handler = std::move(handler)](TouchStep step, const Touch& touch) {
        if (step != TouchStep::Ended || !IsPressed()) return;
        Vec2 point = ToLocal(touch.position);
        for (const Part& part : parts_)
            if (part.box.Contains(point)) {
                RichElement element = elements_[static_cast<size_t>(part.element)];
                return handler(element);
            }
    });
}

void RichText::CopyFrom(const Node& other) {
    Widget::CopyFrom(other);
    const auto& text = static_cast<const RichText&>(other);
    elements_ = text.elements_;
    maximumWidth_ = text.maximumWidth_;
    lineSpacing_ = text.lineSpacing_;
    fixedWidth_ = text.fixedWidth_;
    breakAnywhere_ = text.breakAnywhere_;
    align_ = text.align_;
    Layout();
}

}  // namespace engine

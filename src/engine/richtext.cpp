#include "engine/richtext.h"

#include "base/markup.h"
#include "engine/image.h"
#include "engine/palette.h"
#include "engine/richlines.h"
#include "engine/text.h"
#include "engine/touch.h"
#include "engine/unfilledtexts.h"
#include "script/colors.h"
#include "script/points.h"

namespace engine {
namespace {

Color ReadColor(std::string_view text, Color fallback) {
    if (!text.starts_with('#')) return fallback;
    auto pair = [&](size_t at) {
        unsigned value = 0;
        for (size_t i = at; i < at + 2; ++i) {
            char c =
                i < text.size() ? static_cast<char>(std::tolower(static_cast<unsigned char>(text[i]))) : ' ';
            if (!std::isxdigit(static_cast<unsigned char>(c))) return uint8_t{255};
            value = value * 16 + static_cast<unsigned>(c <= '9' ? c - '0' : c - 'a' + 10);
        }
        return static_cast<uint8_t>(value);
    };
    return {pair(1), pair(3), pair(5), pair(7)};
}

void Convert(const base::MarkupNode& node, RichElement settings, bool gray,
             std::vector<RichElement>& elements) {
    if (node.name == "font") {
        if (auto color = node.Attribute("color"); color.starts_with('#')) {
            settings.color = ReadColor(color, settings.color);
            settings.opacity = std::exchange(settings.color.a, 255);
        }
        if (int size = std::atoi(std::string(node.Attribute("size")).c_str()); size > 0)
            settings.fontSize = size;
        if (auto name = node.Attribute("name"); !name.empty()) settings.font = name;
    }
    if (node.name == "br") {
        elements.push_back(settings);
        elements.back().text = "\n";
    }
    if (node.name == "image") {
        std::string source(node.Attribute("src"));
        if (source.starts_with("res/")) source.erase(0, 4);
        if (ThePictures().Find(source)) {
            RichElement picture = settings;
            picture.picture = source;
            if (float height = std::strtof(std::string(node.Attribute("height")).c_str(), nullptr);
                height > 0) {
                Size own = ThePictures().Get(source)->size;
                picture.pictureSize = own * (height / std::max(1.f, own.height));
            }
            elements.push_back(picture);
        }
    }
    if (gray) settings.color = {132, 132, 132};
    for (const base::MarkupNode& child : node.children) {
        if (child.name.empty()) {
            elements.push_back(settings);
            elements.back().text = child.text;
        } else {
            Convert(child, settings, gray, elements);
        }
    }
}

NodePtr MakeRunNode(const RichElement& element, const RichRun& run, bool marksWord) {
    if (!element.picture.empty()) {
        auto picture = New<Image>(element.picture);
        picture->SetSize(run.size);
        picture->SetTint(element.color);
        return picture;
    }
    auto text = New<Text>(run.text, element.fontSize, element.font);
    marksWord ? text->SetSignalColor(element.color) : text->SetTextColor(element.color);
    return text;
}

}  // namespace

void RichText::SetText(const std::string& markup, bool force) {
    const bool waited = std::exchange(waits_, false);
    if (markup == text_ && !force && !waited) return;
    text_ = markup;
    Read();
}
void RichText::SetTemplate(const std::string& markup) {
    template_ = text_ = markup;
    waits_ = WaitsForValues(markup);
    Read();
}
const std::string& RichText::Template() {
    if (!template_) template_ = text_;
    return *template_;
}

void RichText::Read() {
    elements_.clear();
    Convert(base::ReadMarkup(text_), defaults_, gray_, elements_);
    Layout();
}

void RichText::SetDefaults(const RichElement& defaults) {
    defaults_ = defaults;
    Read();
}

void RichText::SetGray(bool gray) {
    if (gray == gray_) return;
    gray_ = gray;
    Read();
}

void RichText::SetMaximumWidth(float width) {
    maximumWidth_ = width;
    Layout();
}
void RichText::SetLineSpacing(float spacing) {
    lineSpacing_ = spacing;
    Layout();
}
void RichText::SetAlign(Align align) {
    align_ = align;
    Layout();
}

void RichText::Resized() {
    if (measuring_ || GetSize().width == ownWidth_) return;
    maximumWidth_ = GetSize().width;
    fixedWidth_ = maximumWidth_ > 0;
    Layout();
}

std::string RichText::ScriptText() const {
    std::string text;
    for (const RichElement& element : elements_) text += element.text;
    return text;
}

void RichText::Layout() {
    const std::vector<RichLine> lines = LinesOf(elements_, maximumWidth_);
    Size size{fixedWidth_ ? maximumWidth_ : 0, 0};
    for (const RichLine& line : lines) {
        size.width = std::max(size.width, line.width);
        size.height += line.height + (size.height > 0 ? lineSpacing_ : 0);
    }
    for (const NodePtr& node : shown_) node->RemoveFromParent();
    shown_.clear();
    parts_.clear();
    measuring_ = true;
    SetSize(size);
    ownWidth_ = size.width;
    measuring_ = false;

    float top = size.height;
    for (const RichLine& line : lines) {
        const float free = size.width - line.width;
        float x = align_ == Align::Left ? 0 : align_ == Align::Center ? free / 2 : free;
        for (const RichRun& run : line.runs) {
            const RichElement& element = elements_[static_cast<size_t>(run.element)];
            const bool marksWord = !gray_ && element.color != defaults_.color && !IsDark(defaults_.color);
            const NodePtr node = MakeRunNode(element, run, marksWord);
            node->SetAnchor({0, 0});
            node->SetPosition(x, top - line.height + (line.height - run.size.height) / 2);
            node->SetOpacity(element.opacity);
            node->SetVisible(!waits_);
            AddChild(node);
            shown_.push_back(node);
            parts_.push_back(
                {run.element, {x, node->Position().y, run.size.width, run.size.height}, run.text});
            x += run.size.width;
        }
        top -= line.height + lineSpacing_;
    }
}

const script::Methods* RichText::ScriptMethods() const {
    using script::Args;
    using script::Field;
    using script::Method;
    using script::Object;
    using script::Results;
    using script::Table;
    using script::Variable;
    static constexpr auto rich = [](Object& object) -> RichText& { return dynamic_cast<RichText&>(object); };
    // Defaults for the next text.
    static constexpr auto look = [](Object& object) -> RichElement& { return rich(object).defaults_; };
    static const script::Methods methods{
        {{"text", Field<&RichText::text_>},
         {"isGray", Variable<&RichText::gray_, &RichText::SetGray>},
         {"maxWidth", Field<&RichText::maximumWidth_>},
         {"defColor",
          {[](Object& o, Args) -> Results { return script::ColorTable(look(o).color); }, true,
           [](Object& o, Args a) -> Results {
               return look(o).color = script::ReadColor(a[0].ReadTable()), Results();
           }}},
         {"defOpacity",
          {[](Object& o, Args) -> Results { return int{look(o).opacity}; }, true,
           [](Object& o, Args a) -> Results {
               return look(o).opacity = static_cast<uint8_t>(a[0].Int()), Results();
           }}},
         {"defFontName",
          {[](Object& o, Args) -> Results { return look(o).font; }, true,
           [](Object& o, Args a) -> Results { return look(o).font = a[0].Text(), Results(); }}},
         {"defFontSize",
          {[](Object& o, Args) -> Results { return look(o).fontSize; }, true,
           [](Object& o, Args a) -> Results {
               return look(o).fontSize = static_cast<int>(a[0].Int()), Results();
           }}},
         {"getString", Method<&RichText::GetText>},
         {"setString", [](Object& o, Args a) { rich(o).SetText(a[0].Text(), a[1].IsTrue()); }},
         {"setStringWithFont",  // omitted arguments keep their current value
          [](Object& o, Args a) {
              RichElement look = rich(o).defaults_;
              if (const Table color = a[1].AsTable()) look.color = script::ReadColor(color);
              look.opacity = static_cast<uint8_t>(a[2].Int(look.opacity));
              if (!a[3].IsNil()) look.font = a[3].Text();
              look.fontSize = static_cast<int>(a[4].Int(look.fontSize));
              rich(o).defaults_ = look;
              rich(o).SetText(a[0].Text(), true);
          }},
         {"setMaxWidth",
          [](Object& o, Args a) { rich(o).SetMaximumWidth(std::max(0.f, script::Argument<float>(a, 0))); }},
         {"setGray", Method<&RichText::SetGray>},
         {"formatText", [](Object&, Args) {}},  // does nothing: the size is always up to date
         {"getBoundingBox",
          [](Object& o, Args) -> script::Results {
              const auto& parts = rich(o).parts_;
              if (parts.empty()) return {};
              Rect all = parts.front().box;
              for (const Part& part : parts) all = all.Union(part.box);
              return script::RectTable(all);
          }}},
        Widget::ScriptMethods()};
    return &methods;
}

void RichText::CopyFrom(const Node& other) {
    Widget::CopyFrom(other);
    const auto& text = static_cast<const RichText&>(other);
    elements_ = text.elements_;
    text_ = text.text_;
    template_ = text.template_;
    waits_ = text.waits_;
    defaults_ = text.defaults_;
    gray_ = text.gray_;
    maximumWidth_ = text.maximumWidth_;
    lineSpacing_ = text.lineSpacing_;
    fixedWidth_ = text.fixedWidth_;
    align_ = text.align_;
    Layout();
}

}  // namespace engine

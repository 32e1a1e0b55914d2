#include "engine/layout.h"

#include "base/files.h"
#include "base/format.h"
#include "engine/button.h"
#include "engine/editbox.h"
#include "engine/layoutattributes.h"
#include "engine/loadingbar.h"
#include "engine/richtext.h"
#include "engine/particles.h"
#include "engine/skeleton.h"
#include "engine/tableview.h"
#include "engine/timeline.h"

namespace engine {
namespace {

struct File {
    std::string name, content;
    pugi::xml_document document;
};
using FilePtr = std::shared_ptr<const File>;

std::map<std::string, FilePtr>& Files() {
    static auto* files = new std::map<std::string, FilePtr>;
    return *files;
}

std::string Hooked(const std::function<std::string(const std::string&)>& hook, const std::string& text) {
    return hook && !text.empty() ? hook(text) : text;
}

FilePtr Read(const std::string& asked) {
    std::string name = Hooked(TheLayoutHooks().layout, asked);
    FilePtr& known = Files()[name];
    if (known) return known;
    auto content = base::TheFiles().Read(name);
    if (!content) throw std::runtime_error("there is no layout " + name);
    auto file = std::make_shared<File>();
    file->name = name;
    file->content = std::move(*content);
    auto result = file->document.load_buffer(file->content.data(), file->content.size(), pugi::parse_default | pugi::parse_trim_pcdata);
    if (!result) {
        auto end = file->content.begin() + std::min<ptrdiff_t>(result.offset, static_cast<ptrdiff_t>(file->content.size()));
        auto line = 1 + std::count(file->content.begin(), end, '\n');
        throw std::runtime_error(base::Format("%s:%d: %s", name, line, result.description()));
    }
    return known = file;
}

class Builder {
  public:
    explicit Builder(FilePtr file, int depth) : file_(std::move(file)), depth_(depth) {}

    NodePtr BuildRoot() {
        NodePtr root = Build(file_->document.document_element(), true);
        if (timeline_) root->AddChild(timeline_);
        return root;
    }

  private:
    using Attributes = LayoutAttributes;
    template <class T>
    using Reader = void (Builder::*)(Attributes&, T&);

    std::string PictureName(Attributes& a, const char* name) { return Hooked(TheLayoutHooks().picture, a.Text(name)); }
    std::string ShownText(Attributes& a, const char* name) { return Hooked(TheLayoutHooks().text, a.Text(name)); }

    void ReadPicture(Attributes& a, Image& image) {
        if (auto slice = a.FindSlice("slice")) image.SetSlice(*slice);
        if (std::string picture = PictureName(a, "pic"); !picture.empty()) image.SetPicture(picture);
        std::string blend = a.Text("blend");
        if (blend == "add") image.SetBlend(Blend::Add);
        else if (!blend.empty()) a.Fail("blend is \"add\"");
    }

    template <class T>
    void ReadAlign(Attributes& a, T& text) {
        std::string align = a.Text("align");
        if (align == "center") text.SetAlign(T::Align::Center);
        else if (align == "right") text.SetAlign(T::Align::Right);
        else if (!align.empty() && align != "left") a.Fail("align is left, center or right");
    }

    void ReadText(Attributes& a, pugi::xml_node xml, Text& text) {
        std::string content = a.Text("text", xml.text().get());
        text.SetFontSize(static_cast<int>(a.Number("size", 20)));
        text.SetFont(a.Text("font"));
        if (auto color = a.FindColor("color")) text.SetTextColor(*color);
        if (auto color = a.FindColor("outline")) text.SetOutline(*color, static_cast<int>(a.Number("outlineWidth", 1)));
        ReadAlign(a, text);
        std::string vertical = a.Text("valign");
        if (vertical == "center") text.SetVerticalAlign(Text::VerticalAlign::Center);
        else if (vertical == "bottom") text.SetVerticalAlign(Text::VerticalAlign::Bottom);
        else if (!vertical.empty() && vertical != "top") a.Fail("valign is top, center or bottom");
        text.SetLetterSpacing(a.Number("spacing", 0));
        text.SetWrapWidth(a.Number("wrap", 0));
        Size area{a.Number("w", 0), a.Number("h", 0)};
        bool shrinks = a.Flag("shrink", false);
        if (area.width > 0 || area.height > 0) text.SetArea(area, shrinks);
        text.SetText(Hooked(TheLayoutHooks().text, content));
    }

    void ReadButton(Attributes& a, Button& button) {
        if (auto title = ShownText(a, "title"); !title.empty()) {
            Text& text = button.TitleText();
            text.SetFontSize(static_cast<int>(a.Number("titleSize", 24)));
            if (auto color = a.FindColor("titleColor")) text.SetTextColor(*color);
            if (auto color = a.FindColor("titleOutline")) text.SetOutline(*color, 1);
            button.SetTitle(title);
        }
        button.SetTouchEnabled(true);
        button.SetBright(a.Flag("bright", true));
    }

    void ReadScroll(Attributes& a, ScrollView& scroll) {
        std::string direction = a.Text("dir", "vertical");
        if (direction == "horizontal") scroll.SetDirection(ScrollView::Direction::Horizontal);
        else if (direction == "both") scroll.SetDirection(ScrollView::Direction::Both);
        else if (direction != "vertical") a.Fail("dir is vertical, horizontal or both");
        scroll.SetBounce(a.Flag("bounce", true));
    }

    NodePtr Create(Attributes& a, pugi::xml_node xml) {
        std::string_view kind = xml.name();
        if (kind == "Node") return New<Node>();
        if (kind == "Use") {
            if (depth_ > 20) a.Fail("layouts use each other in a circle");
            std::string file = a.Text("file");
            if (file.empty()) a.Fail("a file is missing");
            try {
                return Builder(Read(file), depth_ + 1).BuildRoot();
            } catch (const std::exception& error) {
                a.Fail(error.what());
            }
        }
        if (kind == "Image" || kind == "Sprite") {
            auto image = New<Image>();
            ReadPicture(a, *image);
            return image;
        }
        if (kind == "Text") {
            auto text = New<Text>();
            ReadText(a, xml, *text);
            return text;
        }
        if (kind == "Rich") {
            auto text = New<RichText>();
            text->SetMaximumWidth(a.Number("wrap", 0));
            ReadAlign(a, *text);
            std::string content = Hooked(TheLayoutHooks().text, a.Text("text", xml.text().get()));
            text->SetDefaults({.color = a.FindColor("color").value_or(Color{}), .fontSize = static_cast<int>(a.Number("size", 20))});
            text->SetText(content);
            return text;
        }
        if (kind == "Button") {
            auto button = New<Button>();
            ReadPicture(a, *button);
            ReadButton(a, *button);
            return button;
        }
        if (kind == "CheckBox") {
            auto box = New<CheckBox>();
            box->SetPictures(PictureName(a, "off"), PictureName(a, "on"));
            box->SetSelected(a.Flag("selected", false));
            box->SetTouchEnabled(true);
            return box;
        }
        if (kind == "Bar") {
            auto bar = New<LoadingBar>();
            ReadPicture(a, *bar);
            bar->SetPercent(a.Number("percent", 100));
            bar->SetFromRight(a.Text("from") == "right");
            return bar;
        }
        if (kind == "Slider") {
            auto slider = New<Slider>();
            ReadPicture(a, *slider);
            slider->SetKnob(PictureName(a, "knob"));
            if (std::string fill = PictureName(a, "fill"); !fill.empty()) slider->SetFill(fill, a.FindSlice("fillSlice").value_or(Slice()));
            return slider;
        }
        if (kind == "Skeleton") {
            auto skeleton = New<Skeleton>(PictureName(a, "file"));
            if (auto animation = a.Find("play")) skeleton->Play(*animation, a.Flag("loop", true));
            return skeleton;
        }
        if (kind == "Particles") return New<Particles>(PictureName(a, "file"));
        std::shared_ptr<Panel> panel;
        if (kind == "Panel") panel = New<Panel>();
        if (kind == "Scroll") panel = New<ScrollView>();
        if (kind == "Table") panel = New<TableView>();
        if (kind == "Field") panel = New<EditBox>();
        if (!panel) a.Fail("there is no such element");
        ReadPicture(a, *panel);
        if (auto color = a.FindColor("color")) panel->SetBackColor(*color);
        if (kind == "Panel") panel->SetClipping(a.Flag("clip", false));
        if (auto* scroll = dynamic_cast<ScrollView*>(panel.get())) ReadScroll(a, *scroll);
        if (auto* field = dynamic_cast<EditBox*>(panel.get())) {
            field->SetFontSize(static_cast<int>(a.Number("size", 24)));
            field->SetPlaceholder(ShownText(a, "placeholder"));
            if (auto color = a.FindColor("textColor")) field->SetTextColor(*color);
            field->SetMaximumLength(static_cast<int>(a.Number("maximum", 0)));
            field->SetPassword(a.Flag("password", false));
        }
        return panel;
    }

    // Place, size and look, which every kind of node has.
    void ReadCommon(Attributes& a, Node& node, bool isRoot, bool isText) {
        if (auto name = a.Find("name")) node.SetName(*name);
        if (auto property = a.Find("property")) node.SetProperty(*property);
        if (auto anchor = a.Numbers("anchor"); anchor.size() == 2) node.SetAnchor({anchor[0], anchor[1]});
        else if (!anchor.empty()) a.Fail("anchor takes two numbers");
        float scale = a.Number("scale", 1);
        if (a.Find("scale") || a.Find("scaleX") || a.Find("scaleY"))
            node.SetScale(a.Number("scaleX", scale), a.Number("scaleY", scale));
        if (a.Find("rotation")) node.SetRotation(a.Number("rotation", 0));
        if (a.Find("opacity")) node.SetOpacity(static_cast<uint8_t>(a.Number("opacity", 255)));
        if (auto tint = a.FindColor("tint")) node.SetTint(*tint);
        if (a.Find("visible")) node.SetVisible(a.Flag("visible", true));
        if (a.Find("z")) node.SetZ(static_cast<int>(a.Number("z", 0)));
        if (a.Find("tag")) node.SetTag(static_cast<int>(a.Number("tag", -1)));
        if (auto* widget = dynamic_cast<Widget*>(&node); widget && a.Find("touch")) widget->SetTouchEnabled(a.Flag("touch", true));

        Placement place{a.FindLength("left"), a.FindLength("right"), a.FindLength("top"), a.FindLength("bottom"),
                        a.FindLength("cx"), a.FindLength("cy"), {}, {}};
        auto width = isText ? std::nullopt : a.FindLength("w"), height = isText ? std::nullopt : a.FindLength("h");
        Size size = node.GetSize();
        if (width) width->share == 0 ? static_cast<void>(size.width = width->units) : static_cast<void>(place.width = width);
        if (height) height->share == 0 ? static_cast<void>(size.height = height->units) : static_cast<void>(place.height = height);
        if (!isText) node.SetSize(size);
        node.SetPosition(a.Number("x", node.Position().x), a.Number("y", node.Position().y));
        // What names no place stands in its parent's middle.
        if (!isRoot && !a.Find("x") && !place.left && !place.right && !place.centerX) place.centerX = Length{};
        if (!isRoot && !a.Find("y") && !place.top && !place.bottom && !place.centerY) place.centerY = Length{};
        if (place.left || place.right || place.centerX || place.width || place.top || place.bottom || place.centerY || place.height)
            node.Place(place);
    }

    NodePtr Build(pugi::xml_node xml, bool isRoot) {
        Attributes a(file_->name, file_->content, xml);
        NodePtr node = Create(a, xml);
        ReadCommon(a, *node, isRoot, std::string_view(xml.name()) == "Text");
        a.CheckAllUsed();
        auto* scroll = dynamic_cast<ScrollView*>(node.get());
        Node& parent = scroll ? scroll->Content() : *node;
        for (pugi::xml_node child : xml.children()) {
            if (child.type() != pugi::node_element) continue;
            if (std::string_view(child.name()) == "Animation")
                ReadAnimation(child);
            else
                parent.AddChild(Build(child, false));
        }
        if (scroll) FitContent(*scroll);
        return node;
    }

    // A scroll area without rows of its own is as large as what the layout puts into it.
    static void FitContent(ScrollView& scroll) {
        if (scroll.Content().Children().empty()) return;
        Rect all = scroll.Content().Children()[0]->Box();
        for (const NodePtr& child : scroll.Content().Children()) all = all.Union(child->Box());
        scroll.SetInnerSize({all.width, all.height});
        scroll.ScrollToTop();
    }

    void ReadAnimation(pugi::xml_node xml) {
        if (!timeline_) timeline_ = New<Timeline>();
        Attributes a(file_->name, file_->content, xml);
        int first = static_cast<int>(a.Number("first", 0)), last = first + static_cast<int>(a.Number("frames", 0));
        std::string name = a.Text("name");
        if (name.empty() || last <= first) a.Fail("an animation needs a name and frames");
        a.CheckAllUsed();
        timeline_->AddAnimation(name, first, last);
        for (pugi::xml_node child : xml.children()) {
            if (child.type() != pugi::node_element) continue;
            Attributes k(file_->name, file_->content, child);
            int frame = first + static_cast<int>(k.Number("frame", 0));
            if (std::string_view(child.name()) == "Event") {
                timeline_->AddEvent(frame, k.Text("name"));
            } else if (std::string_view(child.name()) == "Key") {
                std::string node = k.Text("node");
                bool jumps = k.Flag("jump", false);
                constexpr const char* names[] = {"x", "y", "scale", "scaleX", "scaleY", "rotation", "opacity"};
                for (int property = 0; property < 7; ++property)
                    if (k.Find(names[property]))
                        timeline_->AddKey(node, static_cast<Timeline::Property>(property), {frame, k.Number(names[property], 0), jumps});
                if (k.Find("visible")) timeline_->AddKey(node, Timeline::Visible, {frame, k.Flag("visible", true) ? 1.f : 0.f, true});
            } else {
                k.Fail("an animation has keys and events");
            }
            k.CheckAllUsed();
        }
    }

    FilePtr file_;
    int depth_;
    std::shared_ptr<Timeline> timeline_;
};

void CollectPictures(const std::string& name, std::set<std::string>& pictures, int depth) {
    if (depth > 20) return;
    FilePtr file = Read(name);
    auto walk = [&](auto& self, pugi::xml_node node) -> void {
        for (const char* attribute : {"pic", "knob", "fill", "on", "off"})
            if (std::string picture = node.attribute(attribute).value(); !picture.empty())
                pictures.insert(Hooked(TheLayoutHooks().picture, picture));
        if (std::string_view(node.name()) == "Use") CollectPictures(node.attribute("file").value(), pictures, depth + 1);
        for (pugi::xml_node child : node.children()) self(self, child);
    };
    walk(walk, file->document.document_element());
}

}  // namespace

LayoutHooks& TheLayoutHooks() {
    static auto* hooks = new LayoutHooks;
    return *hooks;
}

NodePtr LoadLayout(const std::string& name) { return Builder(Read(name), 0).BuildRoot(); }
bool HasLayout(const std::string& name) { return base::TheFiles().Exists(Hooked(TheLayoutHooks().layout, name)); }
void ForgetLayouts() { Files().clear(); }

std::vector<std::string> LayoutPictures(const std::string& name) {
    std::set<std::string> pictures;
    CollectPictures(name, pictures, 0);
    return {pictures.begin(), pictures.end()};
}

}  // namespace engine

#include "engine/layout.h"

#include "base/log.h"
#include "engine/grid.h"
#include "engine/layoutanimation.h"
#include "engine/layoutattributes.h"
#include "engine/layoutelements.h"
#include "engine/scrollview.h"
#include "engine/standin.h"
#include "engine/timeline.h"

namespace engine {
namespace {

constexpr int deepest = 20;  // limit for the nesting of layouts
constexpr int mostParts = 20000;  // limit for the elements in a layout and all layouts that it includes

// Logs errors, so that an element that can't be built is left out and the rest is shown.
template <class F>
void LogErrors(F build) {
    try {
        build();
    } catch (const std::exception& error) {
        printFlaw("%s", error.what());
    }
}

// Reads what every kind of node has: place, size and appearance. `defaultPlacement` is for a node without a
// placement of its own; null when the parent places the node.
void ReadCommonAttributes(LayoutAttributes& a, Node& node, const Placement* defaultPlacement) {
    if (auto property = a.Find("property")) node.SetProperty(*property);
    if (auto anchor = a.Numbers("anchor"); anchor.size() == 2)
        node.SetAnchor({anchor[0], anchor[1]});
    else if (!anchor.empty())
        a.Warn("anchor takes two numbers");
    if (a.Find("scale") || a.Find("scaleX") || a.Find("scaleY")) {
        float scale = a.Number("scale", 1);
        node.SetScale(a.Number("scaleX", scale), a.Number("scaleY", scale));
    }
    if (a.Find("rotation")) node.SetRotation(a.Number("rotation", 0));
    if (a.Find("opacity"))
        node.SetOpacity(static_cast<uint8_t>(std::clamp(a.Number("opacity", 255), 0.f, 255.f)));
    if (auto tint = a.FindColor("tint")) node.SetTint(*tint);
    if (a.Find("visible")) node.SetVisible(a.Flag("visible", true));
    if (a.Find("z")) node.SetZ(a.WholeNumber("z", 0));
    if (a.Find("tag")) node.SetTag(a.WholeNumber("tag", -1));
    if (a.Find("touch")) {
        auto* widget = dynamic_cast<Widget*>(&node);
        if (widget)
            widget->SetTouchEnabled(a.Flag("touch", true));
        else
            a.Warn("a Node takes no touches, a Panel does");
    }

    Placement place{a.FindLength("left"),
                    a.FindLength("right"),
                    a.FindLength("top"),
                    a.FindLength("bottom"),
                    a.FindLength("cx"),
                    a.FindLength("cy"),
                    {},
                    {}};
    Size size = node.GetSize();
    if (auto width = a.FindLength("w"))
        width->share == 0 ? (void)(size.width = width->units) : (void)(place.width = width);
    if (auto height = a.FindLength("h"))
        height->share == 0 ? (void)(size.height = height->units) : (void)(place.height = height);
    node.SetSize(size);
    bool hasX = a.Find("x").has_value(), hasY = a.Find("y").has_value();
    node.SetPosition(a.Number("x", 0), a.Number("y", 0));
    static const Placement middle{.centerX = Length{}, .centerY = Length{}};
    if (!defaultPlacement && (place.width || place.height)) defaultPlacement = &middle;
    if (defaultPlacement && !hasX && !place.left && !place.right && !place.centerX) {
        place.left = defaultPlacement->left;
        place.centerX = defaultPlacement->centerX;
    }
    if (defaultPlacement && !hasY && !place.top && !place.bottom && !place.centerY) {
        place.top = defaultPlacement->top;
        place.centerY = defaultPlacement->centerY;
    }
    if (place.left || place.right || place.centerX || place.width || place.top || place.bottom ||
        place.centerY || place.height)
        node.Place(place);
    if (a.Flag("grows", false)) GrowToScreen(node);
}

// The default placement of children: the middle, or the start of a scroll view. Null
// when the parent places them.
const Placement* DefaultPlacement(const Node& parent) {
    static const Placement middle{.centerX = Length{}, .centerY = Length{}},
        top{.top = Length{}, .centerX = Length{}}, left{.left = Length{}, .centerY = Length{}};
    if (dynamic_cast<const Grid*>(&parent)) return nullptr;
    auto* scroll = dynamic_cast<const ScrollView*>(&parent);
    return !scroll ? &middle : scroll->GetDirection() == ScrollView::Direction::Horizontal ? &left : &top;
}

class Builder {
  public:
    Builder(LayoutFilePtr file, int& parts, LayoutAttributes* user = nullptr, int depth = 0)
        : file_(std::move(file)), parts_(parts), user_(user), depth_(depth) {}

    NodePtr Build(const Placement* defaultPlacement) {
        return BuildElement(file_->Root(), defaultPlacement, 0);
    }
    // Receives the children of the element that uses this file; null: the root receives them.
    Node* Slot() const { return slot_; }

  private:
    // `number` is the number of this copy of a repeated element, from 1, or 0 when
    // the element isn't repeated.
    NodePtr BuildElement(pugi::xml_node xml, const Placement* defaultPlacement, int number) {
        ++parts_;
        LayoutAttributes a(*file_, xml, user_);
        if (auto condition = a.Find("if"); condition && condition->empty()) return nullptr;
        NodePtr node = MakeLayoutElement(a);
        Node* inside = node.get();
        LayoutFilePtr shared;
        if (node) {
            ReadCommonAttributes(a, *node, defaultPlacement);
        } else {
            shared = ReadSharedLayout(a);
            Builder builder(shared, parts_, &a, depth_ + 1);
            try {
                node = builder.Build(defaultPlacement);
            } catch (const std::exception& error) {
                a.Fail(error.what());
            }
            if (!node) return nullptr;
            inside = builder.Slot() ? builder.Slot() : node.get();
        }
        if (auto name = a.Find("name")) {
            if (size_t star = name->find('*'); number && star != std::string::npos)
                name->replace(star, 1, std::to_string(number));
            node->SetName(*name);
        }
        a.Find("repeat");
        bool isSlot = a.Flag("slot", false);
        a.CheckAllUsed(shared.get());
        node->SetCascadeOpacity(true);
        if (!root_) root_ = node.get();
        if (isSlot || (node.get() == root_ && inside != root_)) slot_ = inside;
        AddChildren(xml, *inside);
        return node;
    }

    LayoutFilePtr ReadSharedLayout(LayoutAttributes& a) {
        std::string name = SharedLayoutOf(a.Kind(), a.Text("file"));
        if (name.empty())
            a.Fail(a.Kind() == "Use" ? "the attribute file is missing" : "there is no such element");
        if (depth_ >= deepest) a.Fail("layouts use each other in a circle");
        try {
            return ReadLayoutFile(name);
        } catch (const std::exception& error) {
            a.Fail(error.what());
        }
    }

    void AddChildren(pugi::xml_node xml, Node& inside) {
        auto* scroll = dynamic_cast<ScrollView*>(&inside);
        Node& parent = scroll ? scroll->Content() : inside;
        const Placement* defaultPlacement = DefaultPlacement(inside);
        for (pugi::xml_node child : xml.children()) {
            if (child.type() != pugi::node_element) continue;
            if (std::string_view(child.name()) == "Animation") {
                LogErrors([&] { ReadLayoutAnimation(*file_, child, OwnTimeline()); });
                continue;
            }
            int times = child.attribute("repeat")
                            ? LayoutAttributes(*file_, child, user_).WholeNumber("repeat", 1)
                            : 0;
            for (int number = std::min(times, 1); number <= times; ++number) {
                if (parts_ >= mostParts)
                    return printFlaw("%s has more than %d parts", file_->name, mostParts);
                LogErrors([&] {
                    if (NodePtr node = BuildElement(child, defaultPlacement, number)) parent.AddChild(node);
                });
            }
        }
    }

    // The timeline for this file's animations. When the file's root element includes another layout, this is
    // the timeline of that layout.
    Timeline& OwnTimeline() {
        Timeline& timeline = Timeline::Of(*root_);
        timeline.SetName(file_->name);
        return timeline;
    }

    LayoutFilePtr file_;
    int& parts_;
    LayoutAttributes* user_;
    int depth_;
    Node *root_ = nullptr, *slot_ = nullptr;
};

void CollectPictures(const LayoutFile& file, LayoutAttributes* user, std::set<std::string>& pictures,
                     int depth) {
    auto walk = [&](auto& self, pugi::xml_node xml) -> void {
        if (xml.type() != pugi::node_element) return;
        LayoutAttributes a(file, xml, user);
        if (auto condition = a.Find("if"); condition && condition->empty()) return;
        for (const char* attribute : layoutPictureAttributes)
            if (std::string picture = a.Text(attribute); !picture.empty()) pictures.insert(picture);
        std::string shared = SharedLayoutOf(a.Kind(), a.Text("file"));
        if (!shared.empty() && depth < deepest)
            CollectPictures(*ReadLayoutFile(shared), &a, pictures, depth + 1);
        for (pugi::xml_node child : xml.children()) self(self, child);
    };
    walk(walk, file.Root());
}

}  // namespace

NodePtr LoadLayout(const std::string& name) {
    NodePtr root;
    int parts = 0;
    LogErrors([&] { root = Builder(ReadLayoutFile(name), parts).Build(nullptr); });
    if (!root) root = New<Node>();
    root->Attach<LayoutOrigin>().file = name;
    return root;
}

std::vector<std::string> LayoutPictures(const std::string& name) {
    std::set<std::string> pictures;
    LogErrors([&] { CollectPictures(*ReadLayoutFile(name), nullptr, pictures, 0); });
    return {pictures.begin(), pictures.end()};
}

}  // namespace engine

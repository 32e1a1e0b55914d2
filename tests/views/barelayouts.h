// Makes bare layouts from the game's own. An artist who only has the list of names would draw them like this.
// Each named node has a place of its own. Everything else is gone: rows and columns that make room, pictures,
// and nodes without a name. Nodes to which code only adds content can become points without a size. Their
// content then lies beside them.
#pragma once
#include <pugixml.hpp>
#include <sstream>

#include "changedlayouts.h"
#include "engine/editbox.h"
#include "engine/grid.h"
#include "engine/layout.h"
#include "engine/layoutfile.h"
#include "engine/loadingbar.h"
#include "engine/particles.h"
#include "engine/placement.h"
#include "engine/radialprogress.h"
#include "engine/richtext.h"
#include "engine/tableview.h"
#include "engine/timeline.h"

class BareLayout {
  public:
    // `sized`: names of nodes that can't become points, because code needs another kind of node.
    // `sample`: text for nodes that code fills later. It makes room for the nodes that follow.
    explicit BareLayout(const std::set<std::string>* sized = nullptr, std::string sample = "")
        : sized_(sized), sample_(std::move(sample)) {}

    std::string Of(const std::string& layout) {
        const engine::NodePtr screen = engine::New<engine::Node>(), root = engine::LoadLayout(layout);
        const engine::Size size = engine::TheEngine().VisibleSize();
        screen->SetSize(size);
        screen->AddChild(root);
        root_ = root.get();
        if (root->GetSize().width == 0 && FillsItsPlace(*root)) root->SetSize(size);
        std::set<const engine::Node*> hidden;
        ShowAll(*root, hidden);
        screen->ApplyPlacements();
        pugi::xml_document text;
        Write(*root, *screen, text, hidden);
        AddAnimations(layout, text.document_element());
        std::ostringstream out;
        text.save(out);
        return out.str();
    }

    static bool IsElement(const engine::Node& node) {  // a numbered node, which keeps its content inside
        const std::string name = PlainName(node.StoredName());
        const size_t line = name.rfind('_');
        return line != std::string::npos &&
               name.find_first_not_of("0123456789", line + 1) == std::string::npos;
    }

  private:
    // Returns whether a page without a size of its own takes its size from the screen.
    static bool FillsItsPlace(engine::Node& root) {
        const auto area = [&root] {
            float sum = 0;
            for (const engine::NodePtr& child : root.Children()) sum += child->GetSize().width;
            return sum;
        };
        const float before = area();
        root.SetSize({1000, 600});
        const bool fills = area() != before;
        root.SetSize({});
        return fills;
    }
    // Shows all nodes, and collects those that were hidden: these have no place in a row.
    void ShowAll(engine::Node& node, std::set<const engine::Node*>& hidden) const {
        if (!node.IsVisible()) hidden.insert(&node);
        node.SetVisible(true);
        if (auto* text = dynamic_cast<engine::Widget*>(&node);
            text && text->ScriptText().empty() && (Is<engine::Text>(node) || Is<engine::RichText>(node)))
            text->SetScriptText(sample_);
        for (const engine::NodePtr& child : node.Children()) ShowAll(*child, hidden);
    }
    template <class T>
    static bool Is(const engine::Node& node) {
        return dynamic_cast<const T*>(&node) != nullptr;
    }
    static const char* KindOf(const engine::Node& node) {
        using namespace engine;
        return Is<TableView>(node)        ? "Table"
               : Is<ScrollView>(node)     ? "Scroll"
               : Is<EditBox>(node)        ? "Field"
               : Is<CheckBox>(node)       ? "CheckBox"
               : Is<Slider>(node)         ? "Slider"
               : Is<LoadingBar>(node)     ? "Bar"
               : Is<RadialProgress>(node) ? "Radial"
               : Is<Button>(node)         ? "Button"
               : Is<RichText>(node)       ? "Rich"
               : Is<engine::Text>(node)   ? "Text"
               : Is<Particles>(node)      ? "Particles"
               : Is<Panel>(node)          ? "Panel"
               : Is<Image>(node)          ? "Image"
                                          : "Node";
    }
    bool IsPoint(const engine::Node& node) const {
        const std::string name = node.StoredName();
        const bool isLine =
            node.Parent() && node.Parent()->IsNamed("panel_hint");  // tooltips stack these by their sizes
        const bool isMember = name.starts_with('#') && name.find('@') == std::string::npos && !isLine;
        if (!sized_ || &node == root_ || !isMember || sized_->contains(PlainName(name))) return false;
        const std::string_view kind = KindOf(node);
        return kind == "Node" || kind == "Panel" || kind == "Image";
    }
    static std::string PlainName(const std::string& name) {  // "reward_1" for "#reward_1@init"
        const size_t start = name.find_first_not_of("#@$");
        return start == std::string::npos ? "" : name.substr(start, name.find('@', start) - start);
    }
    // Returns the node's anchor. A text that is followed by other nodes is anchored at its start, so that it
    // grows towards them.
    engine::Vec2 AnchorOf(const engine::Node& node) const {
        const auto* grid = dynamic_cast<const engine::Grid*>(node.Parent());
        const bool isText = Is<engine::Text>(node) || Is<engine::RichText>(node);
        if (sample_.empty() || !isText) return node.Anchor();
        if (!grid) {
            const auto* rule = node.Attached<engine::Placement>();
            const auto side = [](const auto& begin, const auto& end) { return begin ? 0 : end ? 1 : 0.5f; };
            return rule ? engine::Vec2{side(rule->left, rule->right), side(rule->bottom, rule->top)}
                        : node.Anchor();
        }
        const engine::Rect box = node.Box();
        const float whole = grid->GetSize().width;
        const bool isCentred = std::abs(box.x + box.width / 2 - whole / 2) < 1 && box.width < whole - 2;
        return {isCentred ? 0.5f : 0, 1};
    }
    void Write(engine::Node& node, engine::Node& frame, pugi::xml_node into,
               const std::set<const engine::Node*>& hidden) {
        const bool isRoot = into.type() == pugi::node_document, isPoint = !isRoot && IsPoint(node);
        if (Is<engine::Timeline>(node)) return;
        pugi::xml_node own = into;
        if (isRoot || !node.StoredName().empty() ||
            frame.IsNamed("panel_hint")) {  // keeps a tooltip's lines, which are stacked
            own = into.append_child(isPoint ? "Node" : KindOf(node));
            const engine::Size size = node.GetSize();
            const engine::Vec2 anchor = AnchorOf(node);
            engine::Vec2 place = frame.ToLocal(node.ToWorld({anchor.x * size.width, anchor.y * size.height}));
            const bool isInPoint = &frame != &node && frame.Parent() && IsPoint(frame);
            if (isInPoint)
                place -=
                    {frame.Anchor().x * frame.GetSize().width, frame.Anchor().y * frame.GetSize().height};
            const auto say = [&own](const char* name, auto value) { own.append_attribute(name) = value; };
            if (!node.StoredName().empty()) say("name", node.StoredName().c_str());
            say("anchor", base::Format("%s %s", anchor.x, anchor.y).c_str());
            const auto* rule = node.Attached<engine::Placement>();
            if (!isRoot) say("x", place.x);
            const float below = place.y - anchor.y * size.height * node.ScaleY();
            if (!isRoot && rule && rule->top && !isPoint &&
                !isInPoint) {  // some screens change the height of parts
                say("top", frame.GetSize().height - below - size.height * node.ScaleY());
                if (rule->bottom) say("bottom", below);
            } else if (!isRoot) {
                say("y", place.y);
            }
            if (!node.Property().empty() && node.Property().find("fit") == std::string::npos)
                say("property", node.Property().c_str());
            if (hidden.contains(&node)) say("visible", "false");
            const engine::Affine shown = node.ToWorldTransform(), around = frame.ToWorldTransform();
            if (around.a != 0 && std::abs(shown.a / around.a - 1) > 0.001f) say("scale", shown.a / around.a);
            const auto* text = dynamic_cast<engine::Text*>(&node);
            const auto* rich = dynamic_cast<engine::RichText*>(&node);
            if (text) {
                say("size", text->FontSize());
                if (text->WrapWidth() > 0) say("wrap", text->WrapWidth());
                say("text", text->GetText().c_str());
            } else if (rich) {
                if (rich->MaximumWidth() > 0) say("wrap", rich->MaximumWidth());
                say("size", rich->Defaults().fontSize);
                say("text", rich->GetText().c_str());
            } else if (!isPoint) {
                say("w", size.width);
                say("h", size.height);
            }
            if (const auto* button = dynamic_cast<engine::Button*>(&node);
                button && !button->GetTitle().empty())
                say("title", button->GetTitle().c_str());
            if (Is<engine::Particles>(node)) say("file", "particles/open_star.plist");
            if (rich || Is<engine::EditBox>(node)) return;  // they create their children themselves
        }
        auto* scroll = dynamic_cast<engine::ScrollView*>(&node);
        engine::Node& inside = scroll ? scroll->Content() : node;
        const bool isBeside = isPoint && !IsElement(node) && !hidden.contains(&node);
        for (const engine::NodePtr& child : std::vector(inside.Children()))
            Write(*child, own == into || isBeside ? frame : inside, isBeside ? into : own, hidden);
    }
    const std::set<std::string>* sized_;
    const std::string sample_;
    const engine::Node* root_ = nullptr;

    // Copies the animations' names, lengths and events, without any movement.
    static void AddAnimations(const std::string& layout, pugi::xml_node root) {
        pugi::xml_document text;
        text.load_string(ChangedLayouts::Text(layout).c_str());
        const pugi::xml_node top = text.document_element();
        if (const std::string shared = engine::SharedLayoutOf(top.name(), top.attribute("file").value());
            !shared.empty())
            AddAnimations(shared, root);
        for (pugi::xml_node animation : top.children("Animation")) {
            pugi::xml_node copy = root.append_copy(animation);
            while (copy.remove_child("Key")) {}
        }
    }
};

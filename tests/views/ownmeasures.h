// Bare layouts (barelayouts.h) with measures of their own: whatever holds what code puts there has a size, each part lies in a node more,
// buttons and rows are half as high again, and a row hangs below its root's place.
#pragma once
#include "barelayouts.h"
#include "engine/standin.h"
#include "packages/mvc/viewbase.h"

class OwnMeasures {
  public:
    std::map<std::string, engine::Rect> holders;  // around the points at which ours hold others
    std::map<std::string, float> cells;  // how high the rows of its lists are
    bool isRow = false, isCard = false;  // it may be both, then it stays as it is

    static constexpr float taller = 1.5f;

    std::string Of(const std::string& layout) const {
        pugi::xml_document text;
        text.load_string(BareLayout().Of(layout).c_str());
        pugi::xml_node root = text.document_element();
        const bool hangs = isRow && !isCard && root.attribute("h").as_float() > 0;
        if (hangs) {
            Stretch(root);
            Hang(root);
        }
        Deepen(root, hangs);
        std::ostringstream out;
        text.save(out);
        return out.str();
    }

    static std::string PlainName(const std::string& name) {  // "#reward_1@init"
        const size_t start = name.find_first_not_of("#@$");
        return start == std::string::npos ? "" : name.substr(start, name.find('@', start) - start);
    }

  private:
    static std::vector<pugi::xml_node> PartsOf(pugi::xml_node node) {
        std::vector<pugi::xml_node> parts;
        for (pugi::xml_node child : node.children())
            if (std::string_view(child.name()) != "Animation") parts.push_back(child);
        return parts;
    }
    static float AnchorY(pugi::xml_node node) {
        return std::strtof(std::strchr(node.attribute("anchor").value(), ' '), nullptr);
    }
    static void Change(pugi::xml_node node, const char* said, float factor, float more) {
        if (pugi::xml_attribute attribute = node.attribute(said))
            attribute = attribute.as_float() * factor + more;
    }
    static void Stretch(pugi::xml_node node) {
        Change(node, "h", taller, 0);
        for (pugi::xml_node part : PartsOf(node)) {
            for (const char* said : {"y", "top", "bottom"}) Change(part, said, taller, 0);
            Stretch(part);
        }
    }
    static void Hang(pugi::xml_node root) {
        const std::string width = root.attribute("w").value(), height = root.attribute("h").value();
        for (pugi::xml_node part : PartsOf(root)) {
            if (const pugi::xml_attribute top = part.attribute("top")) {
                part.append_attribute("y") =
                    -top.as_float() - (1 - AnchorY(part)) * part.attribute("h").as_float();
                part.remove_attribute("top");
                part.remove_attribute("bottom");
            } else {
                Change(part, "y", 1, -root.attribute("h").as_float());
            }
        }
        root.remove_attribute("w");
        root.remove_attribute("h");
        root.attribute("anchor") = "0 0";
        pugi::xml_node ground = root.prepend_child("Panel");
        for (const auto& [said, value] : std::initializer_list<std::pair<const char*, std::string>>{
                 {"anchor", "0 1"}, {"x", "0"}, {"y", "0"}, {"w", width}, {"h", height}, {"touch", "false"}})
            ground.append_attribute(said) = value.c_str();
    }
    // Answers where the origin of what lies in the node is now.
    engine::Vec2 GiveSize(pugi::xml_node node, const std::string& name, bool isStretched) const {
        if (const auto holder = holders.find(name);
            holder != holders.end() && node.attribute("w").as_float() <= 1) {
            const engine::Rect& box = holder->second;
            Change(node, "x", 1, box.x + box.width / 2);
            Change(node, "y", 1, box.y + box.height / 2);
            node.attribute("anchor") = "0.5 0.5";
            node.attribute("w") = box.width;
            node.attribute("h") = box.height;
            return {-box.x, -box.y};
        }
        if (std::string_view(node.name()) != "Button" || isStretched) return {};
        const float more = node.attribute("h").as_float() * (taller - 1);  // around its middle
        Change(node, "y", 1, (AnchorY(node) - 0.5f) * more);
        Change(node, "top", 1, -more / 2);
        Change(node, "bottom", 1, -more / 2);
        Change(node, "h", taller, 0);
        return {0, more / 2};
    }
    void Deepen(pugi::xml_node node, bool isStretched) const {
        const std::string name = PlainName(node.attribute("name").value());
        const engine::Vec2 origin = GiveSize(node, name, isStretched);
        if (const auto cell = cells.find(name); cell != cells.end()) {
            pugi::xml_attribute property = node.attribute("property");
            if (!property) property = node.append_attribute("property");
            const std::string former = property.value();
            property =
                (former + (former.empty() ? "" : ", ") + "cellH=" + std::to_string(cell->second)).c_str();
        }
        const std::string_view kind = node.name();
        const bool isPlain = kind == "Node" || kind == "Panel" || kind == "Image" || kind == "Button";
        for (pugi::xml_node part : PartsOf(node)) {
            Change(part, "x", 1, origin.x);
            Change(part, "y", 1, origin.y);
            Deepen(part, isStretched);
            const std::string own = part.attribute("name").value();
            const bool isDirect = own.find("imgStar_") != std::string::npos || name == "panel_hint";
            if (!isPlain || own.empty() || isDirect) continue;
            constexpr float around = 40;
            pugi::xml_node holder = node.insert_child_before("Node", part);
            for (const char* side : {"left", "right", "top", "bottom"})
                holder.append_attribute(side) = -around;
            for (const char* said : {"x", "y", "top", "bottom"}) Change(part, said, 1, around);
            holder.append_move(part);
        }
    }
};

// What the code of a scene has done with its layouts.
class LayoutUse {
  public:
    explicit LayoutUse(const engine::Node& scene) { Read(scene, "", false); }

    std::map<std::string, OwnMeasures> measures;  // by layout
    std::set<std::string> faults;  // what has been put beside its holder, stretched or moved away

  private:
    using Node = engine::Node;
    using Rect = engine::Rect;

    static std::string PlainName(const Node& node) { return OwnMeasures::PlainName(node.StoredName()); }
    static Rect BoxIn(const Node& around, const Node& node, Rect box) {
        const engine::Vec2 from = around.ToLocal(node.ToWorld({box.x, box.y})),
                           to = around.ToLocal(node.ToWorld({box.Right(), box.Top()}));
        return {std::min(from.x, to.x), std::min(from.y, to.y), std::abs(to.x - from.x),
                std::abs(to.y - from.y)};
    }
    static Rect BoxIn(const Node& around, const Node& put) {  // without what shines around it
        const auto* view = dynamic_cast<const ViewBase*>(&put);
        const Node& root = view && view->getResourceNode() ? *view->getResourceNode() : put;
        Rect box{0, 0, root.GetSize().width, root.GetSize().height};
        if (box.width <= 0 || box.height <= 0) {
            box = {};
            for (const engine::NodePtr& child : root.Children())
                if (child->IsVisible() && child->GetSize().width > 0)
                    box = box.width > 0 ? box.Union(child->Box()) : child->Box();
        }
        return BoxIn(around, root, box);
    }

    void Read(const Node& node, std::string file, bool isInCell) {
        if (!node.IsVisible()) return;
        if (const auto* origin = node.Attached<engine::LayoutOrigin>()) {
            file = origin->file;
            (isInCell ? measures[file].isRow : measures[file].isCard) = true;
            isInCell = false;
            FindChanges(node, file);
        }
        isInCell = isInCell || dynamic_cast<const engine::TableCell*>(&node);
        const std::string name = PlainName(node);
        // Lists of costs and rewards stand around the place itself.
        const bool isHolder =
            !file.empty() && !name.empty() && node.StoredName().find("ListH") == std::string::npos;
        for (const engine::NodePtr& child : node.Children()) {
            const auto* list = dynamic_cast<const engine::TableView*>(child.get());
            if (list) ReadCells(*list, measures[file].cells[name]);
            if (isHolder && child->IsVisible() && (list || dynamic_cast<const ViewBase*>(child.get())))
                ReadHeld(node, *child, file);
            Read(*child, file, isInCell);
        }
    }
    static void ReadCells(const engine::TableView& list, float& height) {
        for (const engine::NodePtr& cell : const_cast<engine::TableView&>(list).Content().Children())
            if (cell->GetSize().height > 0) height = cell->GetSize().height * OwnMeasures::taller;
    }
    void ReadHeld(const Node& holder, const Node& held, const std::string& file) {
        const Rect box = BoxIn(holder, held);
        if (box.width <= 0 || box.height <= 0) return;
        const engine::Size room = holder.GetSize();
        if (room.width <= 1) {
            Rect& whole = measures[file].holders[PlainName(holder)];
            whole = whole.width > 0 ? whole.Union(box) : box;
            return;
        }
        constexpr float most = 0.75f;
        const Rect inside = box.Intersection({0, 0, room.width, room.height});
        if (inside.width < box.width * most || inside.height < box.height * most)
            faults.insert(held.Name() + " lies beside " + PlainName(holder) + " of " + file);
    }

    struct Drawn {
        Rect box;
        engine::Size size;
        bool hasOwnSize = false;
    };
    using AllDrawn = std::map<std::string, Drawn>;
    static void Draw(const Node& node, const Node& root, AllDrawn& parts) {
        if (!node.IsVisible()) return;
        const auto* rule = node.Attached<engine::Placement>();
        const bool follows = rule && ((rule->left && rule->right) || (rule->top && rule->bottom) ||
                                      rule->width || rule->height);
        const bool isPicture =
            dynamic_cast<const engine::Image*>(&node) || dynamic_cast<const engine::Panel*>(&node);
        if (node.GetSize().width > 0)
            parts.emplace(PlainName(node),
                          Drawn{BoxIn(root, node, {0, 0, node.GetSize().width, node.GetSize().height}),
                                node.GetSize(), isPicture && !follows});
        if (node.ClipsTouches()) return;
        for (const engine::NodePtr& child : node.Children())
            if (!child->Attached<engine::LayoutOrigin>()) Draw(*child, root, parts);
    }
    void FindChanges(const Node& root, const std::string& file) {
        AllDrawn now, own;
        const engine::NodePtr fresh = engine::LoadLayout(file);
        if (root.GetSize().width > 0) fresh->SetSize(root.GetSize());
        Draw(*fresh, *fresh, own);
        // Tooltips stack their parts, and a guide's frame goes around what it shows.
        if (own.contains("panel_hint") || file.starts_with("ui/guild/")) return;
        Draw(root, root, now);
        Rect ground;
        for (const auto& [name, part] : own) ground = ground.width > 0 ? ground.Union(part.box) : part.box;
        for (const auto& [name, part] : now) {
            if (name.empty() || !own.contains(name)) continue;
            constexpr float close = 3;
            const engine::Size was = own[name].size;
            const bool isStretched = std::abs(was.width - part.size.width) > close ||
                                     std::abs(was.height - part.size.height) > close;
            const bool hasWords = name.starts_with("imageBubble");  // as many as somebody says
            if (part.hasOwnSize && isStretched && !hasWords)
                faults.insert(name + " of " + file + " is stretched");
            if (!ground.Contains({part.box.x + part.box.width / 2, part.box.y + part.box.height / 2}))
                faults.insert(name + " of " + file + " has left its ground");
        }
    }
};

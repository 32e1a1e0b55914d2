// Bare layouts (barelayouts.h) with other measures: nodes that hold what code adds have a size, each part
// lies in an additional node, buttons and rows have 1.5 times their height, and rows hang below their root.
#pragma once
#include "barelayouts.h"
#include "engine/standin.h"
#include "packages/mvc/viewbase.h"

class OwnMeasures {
  public:
    // Boxes of points that hold other nodes in the game's own layouts.
    std::map<std::string, engine::Rect> holders;
    std::map<std::string, float> cells;  // height of the rows in its lists
    bool isRow = false, isCard = false;  // if it is both, it isn't changed
    float height = 0;  // height of a row in the game's own layout
    bool isFixed = false;  // code sets the row's height

    static constexpr float taller = 1.5f;

    std::string Of(const std::string& layout) const {
        pugi::xml_document text;
        text.load_string(BareLayout().Of(layout).c_str());
        pugi::xml_node root = text.document_element();
        const bool hangs = isRow && !isCard && root.attribute("h").as_float() > 0;
        if (hangs && !isFixed) Stretch(root);
        if (hangs) Hang(root);
        whole_ = root.attribute("h").as_float();
        isHint_ = root.find_node([](pugi::xml_node node) {
            return std::string_view(node.attribute("name").value()) == "panel_hint";
        });
        Deepen(root, hangs);
        std::ostringstream out;
        text.save(out);
        return out.str();
    }

    static std::string PlainName(const std::string& name) {  // "reward_1" for "#reward_1@init"
        const size_t start = name.find_first_not_of("#@$");
        return start == std::string::npos ? "" : name.substr(start, name.find('@', start) - start);
    }

  private:
    mutable float whole_ = 0;
    mutable bool isHint_ = false;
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
    // Gives a holder the size of its content, and makes buttons higher. Returns the content's new origin.
    engine::Vec2 EnsureSize(pugi::xml_node node, const std::string& name, bool isStretched) const {
        if (const auto holder = holders.find(name);
            holder != holders.end() &&
            std::min(node.attribute("w").as_float(), node.attribute("h").as_float()) <= 1) {
            const engine::Rect& box = holder->second;
            Change(node, "x", 1, box.x + box.width / 2);
            Change(node, "y", 1, box.y + box.height / 2);
            node.attribute("anchor") = "0.5 0.5";
            node.attribute("w") = box.width;
            node.attribute("h") = box.height;
            return {-box.x, -box.y};
        }
        // A button of at least this share of its layout's height counts as the whole layout.
        constexpr float nearlyAll = 0.7f;
        const bool isWhole = node.attribute("h").as_float() > whole_ * nearlyAll;
        if (std::string_view(node.name()) != "Button" || isStretched || isWhole) return {};
        const float more = node.attribute("h").as_float() * (taller - 1);  // grows around the middle
        Change(node, "y", 1, (AnchorY(node) - 0.5f) * more);
        Change(node, "top", 1, -more / 2);
        Change(node, "bottom", 1, -more / 2);
        Change(node, "h", taller, 0);
        return {0, more / 2};
    }
    void Deepen(pugi::xml_node node, bool isStretched) const {
        const std::string name = PlainName(node.attribute("name").value());
        const engine::Vec2 origin = EnsureSize(node, name, isStretched);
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
            const bool isDirect =
                own.find("imgStar_") != std::string::npos || own.starts_with("cy") || name == "panel_hint";
            if (!isPlain || own.empty() || isDirect) continue;
            constexpr float beside = 40;  // offset of the additional node
            pugi::xml_node holder = node.insert_child_before("Node", part);
            const bool follows = part.attribute("top") || (!isHint_ && node.attribute("w").as_float() > 1);
            for (const char* said :
                 follows ? std::vector{"left", "right", "top", "bottom"} : std::vector{"x", "y"})
                holder.append_attribute(said) = -beside;
            for (const char* said : {"x", "y", "top", "bottom"}) Change(part, said, 1, beside);
            holder.append_move(part);
        }
    }
};

// Reads how the code of a scene uses its layouts.
class LayoutUse {
  public:
    explicit LayoutUse(const engine::Node& scene) { Read(scene, "", nullptr); }

    std::map<std::string, OwnMeasures> measures;  // by layout
    std::set<std::string> faults;  // what was put beside its holder, stretched or moved away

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
    static Rect BoxIn(const Node& around, const Node& put) {  // doesn't include a glow around it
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

    // Returns whether the row fills its list, so that it can't become higher.
    static bool IsFull(const engine::TableCell& cell) {
        const Node* content = cell.Parent();
        const auto* list = content ? dynamic_cast<const engine::TableView*>(content->Parent()) : nullptr;
        return list && (list->GetDirection() == engine::ScrollView::Direction::Horizontal ||
                        cell.GetSize().height * OwnMeasures::taller > list->GetSize().height);
    }

    void Read(const Node& node, std::string file, const engine::TableCell* cell) {
        if (!node.IsVisible()) return;
        if (const auto* origin = node.Attached<engine::LayoutOrigin>()) {
            file = origin->file;
            OwnMeasures& own = measures[file];
            (cell ? own.isRow : own.isCard) = true;
            if (cell) {
                own.height = cell->GetSize().height;
                own.isFixed = own.isFixed || IsFull(*cell);
            }
            cell = nullptr;
            FindChanges(node, file);
        }
        if (const auto* row = dynamic_cast<const engine::TableCell*>(&node)) cell = row;
        const bool isMiddle = node.StoredName().empty() && node.GetSize().width <= 0 && node.Parent();
        // An unnamed point only centres several nodes, so its parent is what holds them.
        const Node& holder = isMiddle ? *node.Parent() : node;
        const std::string name = PlainName(holder);
        // Rows of costs and rewards ("@costListH", "@dropListH") aren't placed inside
        // their node, but around it.
        const bool isHolder =
            !file.empty() && !name.empty() && holder.StoredName().find("ListH") == std::string::npos;
        for (const engine::NodePtr& child : node.Children()) {
            const auto* list = dynamic_cast<const engine::TableView*>(child.get());
            if (const float height = list ? ReadCells(*list) : 0; height > 0)
                measures[file].cells[name] = height;
            if (isHolder && child->IsVisible() && (list || dynamic_cast<const ViewBase*>(child.get())))
                ReadHeld(holder, *child, file);
            Read(*child, file, cell);
        }
    }
    static float ReadCells(const engine::TableView& list) {
        float height = 0;
        for (const engine::NodePtr& node : const_cast<engine::TableView&>(list).Content().Children())
            if (const auto* cell = dynamic_cast<const engine::TableCell*>(node.get()); cell && !IsFull(*cell))
                height = cell->GetSize().height * OwnMeasures::taller;
        return height;
    }
    void ReadHeld(const Node& holder, const Node& held, const std::string& file) {
        const Rect box = BoxIn(holder, held);
        if (box.width <= 0 || box.height <= 0) return;
        const engine::Size room = holder.GetSize();
        if (room.width <= 1 || room.height <= 1) {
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
        bool hasOwnSize = false, isShown = false, isOnly = true;
    };
    using AllDrawn = std::map<std::string, Drawn>;
    static void Draw(const Node& node, const Node& root, AllDrawn& parts, bool isShown = true) {
        isShown = isShown && node.IsVisible();
        const auto* rule = node.Attached<engine::Placement>();
        const bool follows = rule && ((rule->left && rule->right) || (rule->top && rule->bottom) ||
                                      rule->width || rule->height);
        const bool isPicture =
            dynamic_cast<const engine::Image*>(&node) || dynamic_cast<const engine::Panel*>(&node);
        const engine::Size size = node.GetSize();
        if (size.width > 0) {
            const Drawn drawn{BoxIn(root, node, {0, 0, size.width, size.height}), size, isPicture && !follows,
                              isShown};
            const auto [known, isNew] = parts.emplace(PlainName(node), drawn);
            if (!isNew) known->second.isOnly = false;
        }
        if (node.ClipsTouches()) return;
        for (const engine::NodePtr& child : node.Children())
            if (!child->Attached<engine::LayoutOrigin>()) Draw(*child, root, parts, isShown);
    }
    void FindChanges(const Node& root, const std::string& file) {
        AllDrawn now, own;
        const engine::NodePtr fresh = engine::LoadLayout(file);
        if (root.GetSize().width > 0) fresh->SetSize(root.GetSize());
        Draw(*fresh, *fresh, own);
        // Tooltips stack their parts. A speech bubble and a guide's frame adapt to what they show.
        if (own.contains("panel_hint") || own.contains("imageBubble_1") || file.starts_with("ui/guild/"))
            return;
        Draw(root, root, now);
        Rect ground;
        for (const auto& [name, part] : own) ground = ground.width > 0 ? ground.Union(part.box) : part.box;
        for (const auto& [name, part] : now) {
            if (name.empty() || !part.isShown || !part.isOnly || !own.contains(name)) continue;
            constexpr float close = 3;
            const engine::Size was = own[name].size;
            const bool isStretched = std::abs(was.width - part.size.width) > close ||
                                     std::abs(was.height - part.size.height) > close;
            if (part.hasOwnSize && was.height > 1 && isStretched)
                faults.insert(name + " of " + file + " is stretched");
            if (!ground.Contains({part.box.x + part.box.width / 2, part.box.y + part.box.height / 2}))
                faults.insert(name + " of " + file + " has left its ground");
        }
    }
};

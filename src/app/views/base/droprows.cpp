// Shows lists of rewards, each with an icon and an amount.
#include <algorithm>

#include "app/views/base/dropwidgets.h"
#include "base/format.h"
#include "rules/tables/localization.h"
#include "script/points.h"

using engine::New;
using engine::Node;

namespace {

struct DropParts {
    engine::NodePtr icon;
    std::shared_ptr<engine::Text> value;
};
struct DropRow {
    std::vector<engine::NodePtr> nodes;  // reused; surplus nodes are hidden
};

// Bounding box of the node and its children, in coordinates of its parent.
engine::Rect CoveredBox(const Node& node) {
    engine::Rect world = node.WorldBox();
    engine::Vec2 from = node.Parent()->ToLocal({world.x, world.y});
    engine::Vec2 to = node.Parent()->ToLocal({world.x + world.width, world.y + world.height});
    return {from.x, from.y, to.x - from.x, to.y - from.y};
}

std::vector<engine::NodePtr> DrawDrops(Node& container, const DropList& drops) {
    auto& nodes = container.Attach<DropRow>().nodes;
    while (nodes.size() < drops.size()) {
        container.AddChild(nodes.emplace_back(New<Node>()));
        nodes.back()->SetCascadeOpacity(true);
        container.ScriptSet("dropNdList", script::Table::List({nodes.begin(), nodes.end()}));
    }
    for (size_t i = 0; i < nodes.size(); ++i) {
        nodes[i]->SetVisible(i < drops.size());
        nodes[i]->SetPosition(0, 0);
        if (i < drops.size()) SetNodeDrop(drops[i], *nodes[i]);
    }
    return {nodes.begin(), nodes.begin() + static_cast<std::ptrdiff_t>(drops.size())};
}

}  // namespace

void SetNodeDrop(const Drop& drop, Node& node) {
    auto& parts = node.Attach<DropParts>();
    if (!parts.icon) {
        parts.icon = New<Node>();
        parts.icon->SetCascadeOpacity(true);
        parts.icon->SetPosition(21, 0);
        parts.icon->SetScale(0.4375f);
        node.AddChild(parts.icon);
        parts.value = New<engine::Text>("", 20, userFont);
        parts.value->SetAnchor({0, 0.5f});
        parts.value->SetPosition(42, -3);
        node.AddChild(parts.value);
        node.ScriptSet("dropIcon", parts.icon);  // used by scripts in the game data
        node.ScriptSet("dropVal", parts.value);
    }
    SetDrop(drop, {.icon = parts.icon.get(), .amount = parts.value.get(), .keepsAmount = true});
    if (GetRootDropType(drop.type) == DROP_TYPE::Item && drop.randamount > 0)
        parts.value->SetText(base::NumberText(drop.amount) + " ~ " +
                             base::NumberText(drop.amount + drop.randamount));
}

void SetNodeDropAry(const DropList& drops, Node& container, bool horizontal, float gap) {
    std::vector<engine::NodePtr> nodes = DrawDrops(container, drops);
    std::vector<engine::Rect> boxes;
    float total = nodes.empty() ? 0 : -gap;
    const auto length = [horizontal](const engine::Rect& box) { return horizontal ? box.width : box.height; };
    for (const engine::NodePtr& node : nodes) {
        boxes.push_back(CoveredBox(*node));
        total += gap + length(boxes.back());
        node->ScriptSet("sizeBox", script::RectTable(boxes.back()));
        node->ScriptSet("sizePix", length(boxes.back()));
    }
    float offset = 0;
    for (size_t i = 0; i < nodes.size(); ++i) {
        if (horizontal)
            nodes[i]->SetPosition(offset - total / 2, 0);
        else
            nodes[i]->SetPosition(-boxes[i].width / 2, total / 2 - offset);
        offset += gap + length(boxes[i]);
    }
}

float WrapNodeDropAry(const DropList& drops, Node& container, float maximumWidth, float horizontalGap,
                      float verticalGap) {
    float x = 0, y = 0, rowHeight = 0;
    for (const engine::NodePtr& node : DrawDrops(container, drops)) {
        engine::Rect box = CoveredBox(*node);
        if (maximumWidth < x + box.width + horizontalGap) {
            y -= rowHeight + verticalGap;
            x = rowHeight = 0;
        }
        node->SetPosition(x - box.x, y);
        x += box.width + horizontalGap;
        rowHeight = std::max(rowHeight, box.height);
    }
    return rowHeight - y;
}

void SetNodeDropAryContainer(const DropList& drops, Node& container, float maximumWidth, float horizontalGap,
                             float verticalGap) {
    WrapNodeDropAry(drops, container, maximumWidth, horizontalGap, verticalGap);
    for (const engine::NodePtr& node : container.Attached<DropRow>()->nodes)
        node->Attached<DropParts>()->value->SetTextColor({99, 56, 29});
}

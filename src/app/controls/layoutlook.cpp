#include "app/controls/layoutlook.h"

#include "app/controls/tableviewutil.h"
#include "engine/placement.h"

using engine::Node;
using engine::Size;

static bool HasMark(const Node& node, std::string_view mark) {
    std::istringstream pieces(node.Property());
    for (std::string piece; std::getline(pieces, piece, ',');) {
        std::erase(piece, ' ');
        if (piece == mark) return true;
    }
    return false;
}

bool IsNewLook(const Node& node) { return HasMark(node, "new"); }
float CardScale(const Node& layout, float small, float artists) {
    return HasMark(layout, "small") ? small : artists;
}

Size CellSize(const Node& area, Size plain, Size newer) {
    return getCustomCellSize(area, IsNewLook(area) ? newer : plain);
}

Node& AreaIn(const Maybe<Node>& own, Node& other, Size size) {
    if (own) return *own;
    const auto area = engine::New<Node>();
    area->SetSize(size);
    other.AddChild(area);
    area->Place({.centerX = engine::Length{}, .centerY = engine::Length{}});
    return *area;
}

void GiveSize(Node& area, Size plain, Size newer) {
    if (area.GetSize().width <= 0 || area.GetSize().height <= 0)
        area.SetSize(IsNewLook(area) ? newer : plain);
}

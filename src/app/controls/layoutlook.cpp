#include "app/controls/layoutlook.h"

#include "app/controls/tableviewutil.h"

using engine::Node;
using engine::Size;

bool IsNewLook(const Node& node) {
    std::istringstream pieces(node.Property());
    for (std::string piece; std::getline(pieces, piece, ',');) {
        std::erase(piece, ' ');
        if (piece == "new") return true;
    }
    return false;
}

Size CellSize(const Node& area, Size plain, Size newer) {
    return getCustomCellSize(area, IsNewLook(area) ? newer : plain);
}

void GiveSize(Node& area, Size plain, Size newer) {
    if (area.GetSize().width <= 0 || area.GetSize().height <= 0)
        area.SetSize(IsNewLook(area) ? newer : plain);
}

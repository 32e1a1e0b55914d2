#include "app/controls/component/gridview.h"

using namespace engine;

void GridView::SetupGrid(GridOptions options) {
    grid_ = std::move(options);
    columns_ = std::max(1, static_cast<int>(GetSize().width / grid_.cellSize.width));
    Setup({.make = [] { return New<Node>(); },
           .cellSize = {GetSize().width, grid_.cellSize.height},
           .update = [this](Node& row, const script::Value& first, int) { FillRow(row, static_cast<int>(first.Int())); },
           .spread = grid_.spread});
}

void GridView::ShowEntries(ListRows entries) {
    entries_ = std::move(entries);
    ListRows rows;
    for (int first = 0; first < static_cast<int>(entries_.size()); first += columns_) rows.emplace_back(first);
    UpdateData(std::move(rows));
}

void GridView::FillRow(Node& row, int first) {
    float margin = (GetSize().width - grid_.cellSize.width * static_cast<float>(columns_)) / 2;
    row.SetCascadeOpacity(true);
    while (static_cast<int>(row.Children().size()) < columns_) {
        auto cell = New<Widget>();
        cell->SetAnchor({0, 0});
        cell->SetSize(grid_.cellSize);
        cell->SetPosition(margin + grid_.cellSize.width * static_cast<float>(row.Children().size()), 0);
        cell->SetCascadeOpacity(true);
        NodePtr view = grid_.make();
        view->SetPosition(grid_.cellSize.width / 2, grid_.cellSize.height / 2);
        cell->AddChild(view);
        row.AddChild(cell);
    }
    for (int column = 0; column < columns_; ++column) {
        int index = first + column;
        auto& cell = dynamic_cast<Widget&>(*row.Children()[static_cast<size_t>(column)]);
        bool used = index < static_cast<int>(entries_.size());
        cell.SetVisible(used);
        if (!used) continue;
        Node& view = *cell.Children().front();
        if (grid_.touched)
            cell.OnClick([this, index, &view] {
                if (index < static_cast<int>(entries_.size())) grid_.touched(entries_[static_cast<size_t>(index)], index + 1, view);
            });
        grid_.update(view, entries_[static_cast<size_t>(index)], index);
    }
}

NodePtr GridView::EntryView(int index) const {
    NodePtr row = ViewAt(index / columns_);
    auto column = static_cast<size_t>(index % columns_);
    return row && column < row->Children().size() ? row->Children()[column]->Children().front() : nullptr;
}

void GridView::RefreshEntry(int index) {
    if (NodePtr view = EntryView(index)) grid_.update(*view, entries_[static_cast<size_t>(index)], index);
}

std::shared_ptr<GridView> AddGrid(Node& area, GridOptions options) {
    options.cellSize = getCustomCellSize(area, options.cellSize);
    auto grid = New<GridView>(area.GetSize());
    grid->SetAnchor({0, 0});
    grid->SetPosition(0, 0);
    area.AddChild(grid);
    grid->SetupGrid(std::move(options));
    return grid;
}

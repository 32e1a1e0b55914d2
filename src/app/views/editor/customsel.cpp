#include "app/views/editor/customsel.h"

#include "app/controls/markup.h"
#include "app/views/editor/searchbox.h"
#include "app/views/editor/viewconfig.h"
#include "engine/palette.h"

using namespace engine;
using script::Table;
using script::Value;
using viewconfig::PropHeight;

std::optional<std::string> CustomSel::Describe(const TemplateField& entry, const Value& value) {
    for (const Table& record : entry.records())
        if (record[entry.data] == value) return entry.desc(record);
    return std::nullopt;
}

void CustomSel::FillPanel() {
    descData.clear();
    showTable = nullptr;
    std::vector<Table> records = propInfo.records();
    if (records.empty()) return;
    columns = {propInfo.data};
    for (const auto& [key, field] : records[0].Entries())
        if (key.Text() != propInfo.data) columns.push_back(key.Text());

    Size size = editer->area->GetSize();
    float width = size.width / static_cast<float>(columns.size());
    for (size_t i = 0; i < columns.size(); ++i)
        AddLabel(*editer->area, columns[i], {width * static_cast<float>(i) + 8, size.height - PropHeight / 2},
                 width - 8);
    showTable = New<ListView>(Size{size.width, size.height - 90});
    showTable->SetAnchor({0, 0});
    showTable->SetPosition(0, 50);
    showTable->SetName("list");
    editer->area->AddChild(showTable);
    showTable->Setup({.make =
                          [this, width] {
                              auto row = New<Node>();
                              row->SetAnchor({0, 0});
                              for (size_t i = 0; i < columns.size(); ++i)
                                  AddLabel(*row, "", {width * static_cast<float>(i) + 8, PropHeight / 2},
                                           width - 8);
                              return row;
                          },
                      .cellSize = {size.width, PropHeight},
                      .update = [this](Node& row, const script::Table& record) { ShowRow(row, record); },
                      .touched =
                          [this](const Value& record) {
                              editer->data = record[propInfo.data];
                              descData = propInfo.desc(record.AsTable());
                              Update();
                          }});
    auto fill = [this, records](const std::string& search) {
        ListRows rows;
        for (const Table& record : records)
            if (propInfo.desc(record).find(search) != std::string::npos) rows.emplace_back(record);
        showTable->UpdateData(std::move(rows));
    };
    fill("");
    AddSearchBox(*editer->area, {8, 8, 240, 34}, fill);
}

void CustomSel::ShowRow(Node& row, const Table& record) const {
    bool isChosen = editer && record[propInfo.data] == editer->data;
    for (size_t i = 0; i < columns.size(); ++i) {
        auto& cell = dynamic_cast<Text&>(*row.Children()[i]);
        Value value = record[columns[i]];
        cell.SetText(value.IsNil() ? "" : value.AsTable() ? "unknow" : CheckLongString(value.Text(), 12));
        cell.SetTextColor(isChosen ? Color{24, 221, 223} : Color{255, 255, 255});
    }
}

void CustomSel::Update() {
    if (editer) {
        editer->state->SetText(descData.empty() ? "选择列表中的一项，当前未选择"
                                                : "选择列表中的一项，当前选择" + descData);
        if (showTable) showTable->Reload();
    }
    CustomBase::Update();
}

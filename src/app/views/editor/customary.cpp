#include "app/views/editor/customary.h"

#include <algorithm>

#include "app/views/editor/viewconfig.h"
#include "base/log.h"

using namespace engine;
using script::Table;
using script::Value;
using viewconfig::PropHeight;

std::optional<std::string> CustomAry::Describe(const TemplateField& entry, const Value& value) {
    std::string text;
    Table list = value.AsTable();
    for (int i = 1; list && i <= list.Length(); ++i) {
        std::string line;
        if (entry.plainElements) {
            line = CustomProp::GetDesc(entry.column[0], list[i]).value_or("nil");
        } else {
            for (const TemplateField& column : entry.column) {
                Value cell = list[i][column.name];
                if (cell.IsNil()) continue;
                if (!line.empty()) line += ",";
                line += column.name + "=" + CustomProp::GetDesc(column, cell).value_or("nil");
            }
        }
        if (!line.empty()) text += (text.empty() ? "" : "\n") + line;
    }
    return text.empty() ? std::nullopt : std::optional(text);
}

std::string CustomAry::isOk() const {
    Table list = editer->data.AsTable();
    int count = list ? list.Length() : 0;
    // Returns whether a row has a field for which this list has no column. The game's heroes also have
    // another kind of talent, whose rows have such fields. These rows aren't checked.
    auto isOther = [this](const Value& row) {
        return std::ranges::any_of(row.AsTable().Entries(), [this](const script::Entry& field) {
            return std::ranges::find(propInfo.column, field.key.Text(), &TemplateField::name) ==
                   propInfo.column.end();
        });
    };
    for (int i = 1; !propInfo.plainElements && i <= count; ++i)
        for (const TemplateField& column : propInfo.column)
            if (list[i][column.name].IsNil() && !isOther(list[i]))
                return base::Format("未选择第%d行，栏位%s的数据", i, column.name);
    if (count < propInfo.minAmt || count > propInfo.maxAmt)
        return base::Format("数组数量%d超出限定数量%d/%d", count, propInfo.minAmt, propInfo.maxAmt);
    return {};
}

void CustomAry::FillPanel() {
    if (!editer->data.AsTable()) editer->data = Table::New();
    rows_ = New<Node>();
    rows_->SetAnchor({0, 0});
    editer->area->AddChild(rows_);
    AddTextButton(*editer->area, "＋", {22, -18}, WeakCallback([this] {
        editer->data.AsTable().Append(propInfo.plainElements ? Value("nil") : Value(Table::New()));
        Update();
    }));
}

void CustomAry::Update() {
    if (editer) {
        editer->state->SetText(
            base::Format("配置数组，最少%d项配置，最多%d项配置", propInfo.minAmt, propInfo.maxAmt));
        rows_->RemoveAllChildren();
        // If there are many rows, they overlap so that all fit on the panel.
        int count = editer->data.AsTable().Length();
        float step = std::min(PropHeight + 4, editer->area->GetSize().height / static_cast<float>(count + 1));
        for (int i = 1; i <= count; ++i)
            AddRow(i, editer->area->GetSize().height - step * static_cast<float>(i) - 8);
    }
    CustomBase::Update();
}

void CustomAry::AddRow(int index, float y) {
    constexpr float buttonWidth = 50;
    AddTextButton(*rows_, "－", {buttonWidth / 2, y + PropHeight / 2}, WeakCallback([this, index] {
        RemoveElement(editer->data.AsTable(), index);
        Update();
    }));
    Table list = editer->data.AsTable();
    float width = (editer->area->GetSize().width - buttonWidth) / static_cast<float>(propInfo.column.size());
    float x = buttonWidth + 1;
    for (const TemplateField& column : propInfo.column) {
        Value value = propInfo.plainElements ? list[index] : list[index][column.name];
        auto cell = CustomProp::Create(column, value, [this, index, &column](const Value& chosen) {
            if (!editer) return;
            printInfo("set desc %s at %d", CustomProp::GetDesc(column, chosen).value_or("nil"), index);
            Table list = editer->data.AsTable();
            propInfo.plainElements ? list.Set(index, chosen) : list[index].AsTable().Set(column.name, chosen);
            Update();
        });
        cell->SetPosition(x, y);
        rows_->AddChild(cell);
        x += width;
    }
}

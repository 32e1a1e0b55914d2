#include "app/views/editor/propmultiselect.h"

#include "base/log.h"

using script::Table;

PropertyMultySelect::PropertyMultySelect(std::string name, float width, int changed)
    : PropertyRow(std::move(name), width, changed) {
    menuLabel = AddMenuLabel([this] {
        printInfo("change button clicked");
        const SelectValues list = obj ? offered() : SelectValues();
        Table selected = obj ? obj.Sub(propname) : Table();
        PopUpMultySelect(list, NamesOfValues(list), selected ? selected : Table::New(),
                         WeakCallback([this](const Table& chosen) {
                             if (obj) Store(chosen);
                         }));
    });
}

void PropertyMultySelect::Update(const Table& object) {
    obj = object;
    Table chosen = obj ? obj.Sub(propname) : Table();
    std::string text;
    for (int i = 1; chosen && i <= chosen.Length(); ++i) text += (i > 1 ? "," : "") + chosen[i].Text();
    if (text.size() > 14) text = text.substr(0, 11) + "...";
    menuLabel->SetText(!chosen ? "nil" : text.empty() ? "{}" : text);
}

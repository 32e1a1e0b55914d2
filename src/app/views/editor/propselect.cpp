#include "app/views/editor/propselect.h"

#include "base/log.h"

using script::Value;

PropertySelect::PropertySelect(std::string name, std::string type, float width, int changed)
    : PropertyRow(std::move(name), width, changed, ":"), proptype(std::move(type)) {
    menuLabel = AddMenuLabel([this] {
        printInfo("change button clicked");
        if (offered) list = offered();
        PopUpSelect(list, showList.empty() ? NamesOfValues(list) : showList,
                    WeakCallback([this](const Value& picked) {
                        if (!obj) return;
                        Value value = picked;
                        if (proptype == "string") value = picked.Text();
                        if (proptype == "number") {
                            double number = picked.Number(NAN);
                            value = std::isnan(number) ? Value() : Value(number);
                        }
                        menuLabel->SetText(value.Text());
                        Store(value);
                    }));
    });
}

void PropertySelect::Update(const script::Table& object, SelectValues values,
                            std::vector<std::string> texts) {
    obj = object;
    list = std::move(values);
    showList = std::move(texts);
    menuLabel->SetText(obj ? obj[propname].Text() : "nil");
}

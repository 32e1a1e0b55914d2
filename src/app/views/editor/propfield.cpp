#include "app/views/editor/propfield.h"

#include "app/models/editor/serialize.h"
#include "app/views/editor/viewconfig.h"
#include "base/log.h"
#include "engine/engine.h"
#include "engine/palette.h"
#include "script/script.h"

using namespace engine;
using script::Value;

namespace {

// Formats a table the way it is typed: "type=1,list={1,2}".
std::string FormatTable(const script::Table& table) {
    std::string text;
    int next = 1;
    for (const auto& [key, field] : table.Entries()) {
        if (!text.empty()) text += ",";
        if (key == Value(next))
            ++next;
        else
            text += (key.type() == script::Type::Text ? key.RawText() : "[" + key.Text() + "]") + "=";
        if (script::Table inner = field.AsTable())
            text += "{" + FormatTable(inner) + "}";
        else
            text += field.type() == script::Type::Text ? *editor::serialize(field) : field.Text();
    }
    return text;
}

}  // namespace

Property::Property(std::string name, std::string type, float width, int changed, bool readOnly)
    : PropertyRow(std::move(name), width, changed), proptype(std::move(type)), editID(New<EditBox>()) {
    editID->SetPicture("editor/orange_edit.png");
    editID->SetSlice(8);
    editID->SetAnchor({0, 0.5f});
    ResizeInput(false);
    editID->SetFontSize(viewconfig::FontSize);
    editID->SetTextColor(readOnly ? PaletteColor("mist") : Color{0, 255, 0});
    editID->SetPlaceholder("输入值");
    editID->SetPlaceholderColor({255, 255, 255});
    editID->SetNumbersOnly(proptype == "number");
    editID->SetName(propname);
    editID->SetTouchEnabled(!readOnly);
    // An absent value shows "nil", which must be cleared before typing.
    editID->OnBegin([this] {
        if (!obj || obj[propname].IsNil()) editID->SetText("");
        textBefore_ = editID->GetText();
        if (proptype != "number" && proptype != "boolean") ResizeInput(true);
    });
    editID->OnBack([this] { editID->SetText(textBefore_); });
    editID->OnEnd([this] {
        ResizeInput(false);
        StoreInput();
    });
    AddChild(editID);
    Update(nullptr);
}

void Property::ResizeInput(bool typing) {
    constexpr float wide = 560;
    float width = GetSize().width - ValueX() - 4, left = ValueX();
    if (typing) {
        bool fits = ToWorld({left + wide, 0}).x < TheEngine().VisibleSize().width;
        if (!fits) left -= wide - width;  // moves left if the field would reach beyond the screen's edge
        width = wide;
    }
    SetZ(typing ? 1 : 0);
    editID->SetSize({width, viewconfig::FontSize + 6});
    editID->SetPosition(left, viewconfig::PropHeight / 2);
}

void Property::Update(const script::Table& object) {
    obj = object;
    editID->SetText(ValueText());
}

std::string Property::ValueText() const {
    if (!obj) return "nil";
    Value value = obj[propname];
    script::Table list = value.AsTable();
    if (list && (proptype == "array" || proptype == "table")) return FormatTable(list);
    return proptype == "array" ? "nil" : value.Text();
}

Value Property::Parse(const std::string& text) const {
    if (text.empty()) return {};
    if (proptype == "string") return text;
    if (proptype == "boolean") return text == "true";
    if (proptype == "array" || proptype == "table") return script::ReadLiteral("{" + text + "}");
    const double number = Value(text).Number(NAN);
    if (std::isfinite(number)) return number;
    return proptype == "formula" ? Value(text) : Value();
}

void Property::StoreInput() {
    std::string text = editID->GetText();
    if (!obj || text == textBefore_) return editID->SetText(ValueText());
    Value value;
    try {
        value = Parse(text);
    } catch (const script::Error& error) {
        editID->SetText(ValueText());
        printError("the field %s can't take {%s}: %s", propname, text, error.what());
        return;
    }
    Store(value);
}

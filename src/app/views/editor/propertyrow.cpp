#include "app/views/editor/propertyrow.h"

#include "app/models/editor/templatelist.h"
#include "app/views/editor/customprop.h"
#include "app/views/editor/propfield.h"
#include "app/views/editor/propmultiselect.h"
#include "app/views/editor/proppoint.h"
#include "app/views/editor/propselect.h"
#include "app/views/editor/viewconfig.h"
#include "engine/palette.h"

using namespace engine;
using viewconfig::PropHeight;

PropertyRow::PropertyRow(std::string name, float width, int changed, const char* afterName)
    : propname(std::move(name)), changeTag_(changed) {
    SetAnchor({0, 0});
    SetSize({width, PropHeight});
    if (!afterName) return;
    auto label = AddLabel(*this, propname + afterName, {8, PropHeight / 2});
    constexpr float column = 132;  // aligns the values of a page in one column, except where a name is longer
    valueX_ = std::max(8 + label->TextSize().width, width >= 300 ? column : 0);
}

float PropertyRow::GetHeight() const { return PropHeight; }

void PropertyRow::Store(const script::Value& value) {
    if (obj) obj.Set(propname, value);
    NotifyEditor(changeTag_);
}

std::shared_ptr<Text> PropertyRow::AddMenuLabel(std::function<void()> clicked) {
    auto label = AddLabel(*this, "nil", {valueX_, PropHeight / 2}, GetSize().width - valueX_ - 4);
    label->SetTextColor(PaletteColor("gold"));
    label->SetName(propname);
    label->OnClick(std::move(clicked));
    return label;
}

std::vector<std::string> PropertyRow::NamesOfValues(const std::vector<script::Value>& list) const {
    std::vector<std::string> names;
    for (const script::Value& value : list) names.push_back(nameOf ? nameOf(value) : value.Text());
    return names;
}

std::shared_ptr<PropertyRow> MakeProperty(const TemplateField& field, float width, int changed) {
    if (field.type.find("custom") != std::string::npos) return New<CustomProperty>(field, width, changed);
    if (field.type == "point") return New<PropertyPoint>(field.name, width, changed);
    if (field.type == "array" && field.listfunc) return New<PropertyMultySelect>(field.name, width, changed);
    if (field.issel) return New<PropertySelect>(field.name, field.type, width, changed);
    return New<Property>(field.name, field.type, width, changed, field.readOnly);
}

void PropertyColumn::Make(const TemplateDefine& fields, Vec2 top, float width) {
    Clear();
    fields_ = fields;
    top_ = top;
    for (const TemplateField& field : fields) {
        rows_.push_back(MakeProperty(field, width, changeTag_));
        page_.AddChild(rows_.back());
    }
    Show(nullptr);
}

void PropertyColumn::Show(const script::Table& object) {
    Vec2 place = top_;
    for (size_t i = 0; i < rows_.size(); ++i) {
        rows_[i]->Bind(object, fields_[i]);
        place.y -= rows_[i]->GetHeight();
        if (place.y < 0)
            place = {place.x + viewconfig::sideWidth, viewconfig::listHeight - rows_[i]->GetHeight()};
        rows_[i]->SetPosition(place);
    }
}

void PropertyColumn::Clear() {
    for (const auto& row : rows_) row->RemoveFromParent();
    rows_.clear();
}

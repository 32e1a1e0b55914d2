#include "app/views/editor/proppoint.h"

#include "app/views/editor/viewconfig.h"

using namespace engine;
using viewconfig::PropHeight;

PropertyPoint::PropertyPoint(std::string name, float width, int changed)
    : PropertyRow(std::move(name), width, changed, nullptr) {
    AddLabel(*this, propname, {8, PropHeight * 1.5f});
    auto add = [&](const char* part, float left) {
        auto field = New<::Property>(part, "number", width / 2, changed);
        field->SetPosition(left, 0);
        field->Find<EditBox>(part)->SetName(propname + part);
        AddChild(field);
        return field;
    };
    x_ = add("x", 0);
    y_ = add("y", width / 2);
}

float PropertyPoint::GetHeight() const { return PropHeight * 2; }

void PropertyPoint::Bind(const script::Table& object, const TemplateField&) {
    script::Table point = object ? object.Sub(propname) : script::Table();
    x_->Update(point);
    y_->Update(point);
}

#include "app/views/editor/customprop.h"

#include "app/views/editor/customary.h"
#include "app/views/editor/customsel.h"
#include "app/views/editor/viewconfig.h"
#include "engine/engine.h"
#include "engine/palette.h"
#include "engine/shapes.h"
#include "script/deepcopy.h"

using namespace engine;
using script::Value;
using viewconfig::PropHeight;

CustomBase::CustomBase(const TemplateField& entry, Changed changed)
    : propInfo(entry), callback(std::move(changed)) {
    SetAnchor({0, 0});
    auto label = AddLabel(*this, propInfo.name + ":", {0, PropHeight / 2});
    menuLabel =
        AddLabel(*this, "nil", {label->TextSize().width + 4, (PropHeight + label->TextSize().height) / 2});
    menuLabel->SetAnchor({0, 1});
    menuLabel->SetTextColor(PaletteColor("gold"));
    menuLabel->SetName(propInfo.name);
    menuLabel->OnClick([this] { CreateEditPanel(); });
    OnCleanup([this] { ClosePanel(); });
}

void CustomBase::SetData(const Value& value) {
    resData = value;
    if (editer) {
        ClosePanel();
        CreateEditPanel();
    }
    Update();
}

float CustomBase::GetHeight() const {
    return PropHeight * static_cast<float>(std::max(1, menuLabel->LineCount()));
}

void CustomBase::Update() {
    menuLabel->SetText(CustomProp::GetDesc(propInfo, resData).value_or("nil"));
    if (!editer) return;
    std::string fault = isOk();
    editer->error->SetText(fault.empty() ? "点击遮罩任意位置关闭界面" : fault);
}

bool CustomBase::CreateEditPanel() {
    if (editer) return false;
    Panel panel;
    panel.cover = ModalLayer::Open(204);
    panel.cover->OnTap(WeakCallback([this] { onOk(); }));
    Size screen = panel.cover->GetSize(), size{screen.width * 0.75f, screen.height * 0.75f};
    panel.area = New<Node>();
    panel.area->SetSize(size);
    panel.area->SetPosition(screen.width / 2, screen.height / 2);
    panel.cover->AddChild(panel.area);
    auto frame = New<Shapes>();
    frame->AddBox({0, 0, size.width, size.height}, {0, 0, 0, 0}, 1, {255, 255, 255});
    panel.area->AddChild(frame, -1);
    panel.state = AddLabel(*panel.area, "", {0, size.height + 16});
    panel.error = AddLabel(*panel.area, "", {size.width, -16});
    panel.error->SetAnchor({1, 0.5f});
    panel.error->SetTextColor(PaletteColor("rose"));
    panel.error->SetName("error");
    AddTextButton(*panel.area, "取消", {size.width - 32, size.height + 18},
                  WeakCallback([this] { onCancel(); }));
    panel.data = DeepCopy(resData);
    editer = std::move(panel);
    FillPanel();
    Update();
    return true;
}

void CustomBase::ClosePanel() {
    if (editer) editer->cover->Close();
    editer.reset();
}

void CustomBase::onOk() {
    if (!editer || !isOk().empty()) return;
    resData = editer->data;
    ClosePanel();
    Update();
    if (callback) callback(resData);
}

void CustomBase::onCancel() {
    ClosePanel();
    Update();
}

std::shared_ptr<CustomBase> CustomProp::Create(const TemplateField& entry, const Value& value,
                                               CustomBase::Changed changed) {
    std::shared_ptr<CustomBase> made;
    if (entry.type == "customAry") made = New<CustomAry>(entry, std::move(changed));
    if (entry.type == "customSel") made = New<CustomSel>(entry, std::move(changed));
    if (made) made->SetData(value);
    return made;
}

std::optional<std::string> CustomProp::GetDesc(const TemplateField& entry, const Value& value) {
    if (value.IsNil()) return "nil";
    if (entry.type == "customAry") return CustomAry::Describe(entry, value);
    if (entry.type == "customSel") return CustomSel::Describe(entry, value);
    return std::nullopt;
}

CustomProperty::CustomProperty(const TemplateField& field, float width, int changed)
    : PropertyRow(field.name, width, changed, nullptr),
      custom_(CustomProp::Create(field, {}, [this](const Value& value) { Store(value); })) {
    custom_->SetPosition(8, 0);
    AddChild(custom_);
}

void CustomProperty::Bind(const script::Table& object, const TemplateField&) {
    obj = object;
    custom_->SetData(obj ? obj[propname] : Value());
    // The first line is at the top of the row; further lines are below it.
    custom_->SetPosition(8, custom_->GetHeight() - PropHeight);
}

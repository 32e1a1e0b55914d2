// Fields that are edited in a panel of their own: a list of records ("customAry") and the choice of one
// record ("customSel"). The field itself only describes its value. The panel edits a copy. A tap outside its
// controls accepts the copy if it is complete; the cancel button discards it.
#pragma once
#include <optional>

#include "app/views/editor/modallayer.h"
#include "app/views/editor/propertyrow.h"

class CustomBase : public engine::Node {
  public:
    using Changed = std::function<void(const script::Value& value)>;
    CustomBase(const TemplateField& entry, Changed changed);

    void SetData(const script::Value& value);  // reopens an open panel with the new value
    float GetHeight() const;                   // one row height for each line of the description

    bool CreateEditPanel();  // returns false when the panel is already open
    void onOk();
    void onCancel();
    virtual std::string isOk() const = 0;  // error that prevents confirming the panel; empty if there is none
    virtual void Update();

  protected:
    virtual void FillPanel() = 0;

    struct Panel {
        std::shared_ptr<ModalLayer> cover;
        std::shared_ptr<engine::Node> area;  // covers three quarters of the screen's width and height
        std::shared_ptr<engine::Text> state, error;
        script::Value data;
    };
    const TemplateField propInfo;
    std::optional<Panel> editer;

  private:
    void ClosePanel();

    Changed callback;
    script::Value resData;
    std::shared_ptr<engine::Text> menuLabel;
};

namespace CustomProp {
std::shared_ptr<CustomBase> Create(const TemplateField& entry, const script::Value& value,
                                   CustomBase::Changed changed);
// Returns the value as text, or no value for an empty list and for a value that is no longer offered.
std::optional<std::string> GetDesc(const TemplateField& entry, const script::Value& value);
}  // namespace CustomProp

class CustomProperty final : public PropertyRow {
  public:
    CustomProperty(const TemplateField& field, float width, int changed);
    void Bind(const script::Table& object, const TemplateField&) override;
    float GetHeight() const override { return custom_->GetHeight(); }

  private:
    std::shared_ptr<CustomBase> custom_;
};

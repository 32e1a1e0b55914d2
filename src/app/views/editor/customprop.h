// Fields that are edited in a panel of their own: a list of records ("customAry"), and the choice of one
// record
// ("customSel"). The field itself only describes its value. A panel works on a copy: a tap beside its
// controls takes the copy over once it is complete, its cancel button drops it.
#pragma once
#include <optional>

#include "app/views/editor/cover.h"
#include "app/views/editor/propertyrow.h"

class CustomBase : public engine::Node {
  public:
    using Changed = std::function<void(const script::Value& value)>;
    CustomBase(const TemplateField& entry, Changed changed);

    void SetData(const script::Value& value);  // an open panel starts anew with it
    float GetHeight() const;                   // a line of the description is one row high

    bool CreateEditPanel();  // false: it is open
    void onOk();
    void onCancel();
    virtual std::string isOk() const = 0;  // why the panel can't be confirmed; empty when it can
    virtual void Update();

  protected:
    virtual void FillPanel() = 0;

    struct Panel {
        std::shared_ptr<Cover> cover;
        std::shared_ptr<engine::Node> area;  // three quarters of the screen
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
// Nothing for a value that isn't offered any more, and for an empty list.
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

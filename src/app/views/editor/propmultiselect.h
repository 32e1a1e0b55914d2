#pragma once
#include "app/views/editor/popupselect.h"
#include "app/views/editor/propertyrow.h"

// Several values of a list.
class PropertyMultySelect final : public PropertyRow {
  public:
    PropertyMultySelect(std::string name, float width, int changed);
    void Update(const script::Table& object);
    void Bind(const script::Table& object, const TemplateField& field) override {
        nameOf = field.nameOf;
        offered = field.listfunc;
        Update(object);
    }

  private:
    std::function<SelectValues()>
        offered;  // asked when it opens, since another kind's list may be out of reach
    std::shared_ptr<engine::Text> menuLabel;
};

#pragma once
#include "app/views/editor/popupselect.h"
#include "app/views/editor/propertyrow.h"

// Several values of a list.
class PropertyMultySelect final : public PropertyRow {
  public:
    PropertyMultySelect(std::string name, float width, int changed);
    void Update(const script::Table& object, SelectValues list = {});
    void Bind(const script::Table& object, const TemplateField& field) override {
        nameOf = field.nameOf;
        Update(object, object ? field.listfunc() : SelectValues());
    }

  private:
    SelectValues list;
    std::shared_ptr<engine::Text> menuLabel;
};

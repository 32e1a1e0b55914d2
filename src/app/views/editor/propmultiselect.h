#pragma once
#include "app/views/editor/popupselect.h"
#include "app/views/editor/propertyrow.h"

// Selects several values from a list.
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
    // Returns the values that can be selected. Called only when the selection opens: the values can be the
    // numbers of other templates, whose list might not be readable earlier.
    std::function<SelectValues()> offered;
    std::shared_ptr<engine::Text> menuLabel;
};

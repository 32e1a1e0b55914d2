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
    // Called when the selection opens, since the list of another kind may be unavailable before.
    std::function<SelectValues()> offered;
    std::shared_ptr<engine::Text> menuLabel;
};

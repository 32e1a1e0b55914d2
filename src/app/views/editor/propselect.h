#pragma once
#include "app/views/editor/popupselect.h"
#include "app/views/editor/propertyrow.h"

// Selects one value from a list. The row shows the value; the list shows the texts that belong to the values.
class PropertySelect final : public PropertyRow {
  public:
    PropertySelect(std::string name, std::string type, float width, int changed);
    void Update(const script::Table& object, SelectValues list = {}, std::vector<std::string> showList = {});
    void Bind(const script::Table& object, const TemplateField& field) override {
        nameOf = field.nameOf;
        offered = field.listfunc;
        Update(object, field.list, field.showList);
    }

  private:
    const std::string proptype;
    SelectValues list;
    // Returns the values that can be selected. If it is empty, `list` contains them from the start. Called
    // only when the selection opens: the values can be the numbers of other templates, whose list might not
    // be readable earlier.
    std::function<SelectValues()> offered;
    std::vector<std::string> showList;
    std::shared_ptr<engine::Text> menuLabel;
};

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
    // Replaces `list` if set. Called when the selection opens, since the list of another kind
    // may be unavailable before.
    std::function<SelectValues()> offered;
    std::vector<std::string> showList;
    std::shared_ptr<engine::Text> menuLabel;
};

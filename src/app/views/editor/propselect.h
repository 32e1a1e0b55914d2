#pragma once
#include "app/views/editor/popupselect.h"
#include "app/views/editor/propertyrow.h"

// One value of a list. The row shows the value, the list that opens the texts that go with the values.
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
    std::function<SelectValues()>
        offered;  // in its place: asked when it opens, since another kind's list may be out of reach
    std::vector<std::string> showList;
    std::shared_ptr<engine::Text> menuLabel;
};

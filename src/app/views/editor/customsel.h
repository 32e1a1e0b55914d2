#pragma once
#include "app/controls/tableviewutil.h"
#include "app/views/editor/customprop.h"

// Selects one record from a table of records.
class CustomSel final : public CustomBase {
  public:
    using CustomBase::CustomBase;
    static std::optional<std::string> Describe(const TemplateField& entry, const script::Value& value);
    std::string isOk() const override { return editer->data.IsNil() ? "未选择数据" : ""; }
    void Update() override;

  private:
    void FillPanel() override;
    void ShowRow(engine::Node& row, const script::Table& record) const;

    std::shared_ptr<ListView> showTable;
    std::vector<std::string> columns;
    std::string descData;  // description of the record that was selected in this panel
};

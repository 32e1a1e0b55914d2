#pragma once
#include "app/views/editor/customprop.h"

// A list of records with one field for each column, or a list of plain values. Its cells are
// custom fields themselves.
class CustomAry final : public CustomBase {
  public:
    using CustomBase::CustomBase;
    static std::optional<std::string> Describe(const TemplateField& entry, const script::Value& value);
    std::string isOk() const override;
    void Update() override;

  private:
    void FillPanel() override;
    void AddRow(int index, float y);
    std::shared_ptr<engine::Node> rows_;
};

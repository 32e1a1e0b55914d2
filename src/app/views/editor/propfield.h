#pragma once
#include "app/views/editor/propertyrow.h"

// A number, text, flag or list that is edited as text.
class Property final : public PropertyRow {
  public:
    Property(std::string name, std::string type, float width, int changed, bool readOnly = false);
    void Update(const script::Table& object);
    void Bind(const script::Table& object, const TemplateField&) override { Update(object); }

  private:
    std::string ValueText() const;
    script::Value Parse(const std::string& text) const;  // throws if a list can't be parsed
    void StoreInput();
    void ResizeInput(bool typing);  // widens the field while typing, since formulas are longer than a row

    const std::string proptype;
    std::shared_ptr<engine::EditBox> editID;
    std::string textBefore_;
};

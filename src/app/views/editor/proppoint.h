#pragma once
#include "app/views/editor/propfield.h"

// A table with x and y. The name is in the first line, both numbers are side by side below it.
class PropertyPoint final : public PropertyRow {
  public:
    PropertyPoint(std::string name, float width, int changed);
    void Bind(const script::Table& object, const TemplateField&) override;
    float GetHeight() const override;

  private:
    std::shared_ptr<::Property> x_, y_;
};

// A row of a property page: the label of a template's field on the left, and a control that shows and changes
// its value. Without an object it shows "nil" and changes nothing.
//
// An edit changes the object directly and sends the page's data notification, after which
// the page refreshes itself.
#pragma once
#include "app/models/editor/templatedefine.h"
#include "engine/editbox.h"
#include "engine/text.h"

class PropertyRow : public engine::Node {
  public:
    PropertyRow(std::string name, float width, int changed,
                const char* afterName = " : ");  // null: no label
    virtual void Bind(const script::Table& object, const TemplateField& field) = 0;
    virtual float GetHeight() const;

  protected:
    float ValueX() const { return valueX_; }
    void Store(const script::Value& value);  // nil removes the field
    // Adds a label with the value, which opens the selection of another value. The
    // label has the field's name.
    std::shared_ptr<engine::Text> AddMenuLabel(std::function<void()> clicked);

    // Display names of the values. Computed only when the list opens, since some lists are long.
    std::vector<std::string> NamesOfValues(const std::vector<script::Value>& list) const;

    const std::string propname;
    script::Table obj;
    std::function<std::string(const script::Value&)> nameOf;

  private:
    float valueX_ = 8;
    int changeTag_;
};

// Creates the row for a field. Its position is its lower left corner.
std::shared_ptr<PropertyRow> MakeProperty(const TemplateField& field, float width, int changed);

// The rows of one page or of one kind's parameters, from top to bottom.
class PropertyColumn {
  public:
    PropertyColumn(engine::Node& page, int changed) : page_(page), changeTag_(changed) {}
    void Make(const TemplateDefine& fields, engine::Vec2 top, float width);
    void Show(const script::Table& object);  // also moves the rows below a row that has grown
    void Clear();

  private:
    engine::Node& page_;
    int changeTag_;
    TemplateDefine fields_;
    std::vector<std::shared_ptr<PropertyRow>> rows_;
    engine::Vec2 top_;
};

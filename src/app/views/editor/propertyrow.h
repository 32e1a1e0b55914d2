// A row of a property page: a field of a template, its label at the left, and what shows and changes its
// value. Without an object it shows "nil" and changes nothing.
//
// An edit goes straight into the object and is told by the page's data notification, on which the page shows
// itself anew.
#pragma once
#include "app/models/editor/templatedefine.h"
#include "engine/editbox.h"
#include "engine/text.h"

class PropertyRow : public engine::Node {
  public:
    PropertyRow(std::string name, float width, int changed,
                const char* afterName = " : ");  // nullptr: without a label
    virtual void Bind(const script::Table& object, const TemplateField& field) = 0;
    virtual float GetHeight() const;

  protected:
    float ValueLeft() const { return valueLeft_; }
    void Store(const script::Value& value);  // nil removes the field
    // The value as a text that opens what chooses another one. Its name is the field's.
    std::shared_ptr<engine::Text> AddMenuLabel(std::function<void()> clicked);

    // What a list shows for its values: asked when it opens, since some are long.
    std::vector<std::string> Names(const std::vector<script::Value>& list) const;

    const std::string propname;
    script::Table obj;
    std::function<std::string(const script::Value&)> nameOf;

  private:
    float valueLeft_ = 8;
    int changed_;
};

// The row that a field asks for. Its lower left corner is its place.
std::shared_ptr<PropertyRow> MakeProperty(const TemplateField& field, float width, int changed);

// The rows of one page or one kind's parameters, from the top down.
class PropertyColumn {
  public:
    PropertyColumn(engine::Node& page, int changed) : page_(page), changed_(changed) {}
    void Make(const TemplateDefine& fields, engine::Vec2 top, float width);
    void Show(const script::Table& object);  // also moves rows below one that grew
    void Clear();

  private:
    engine::Node& page_;
    int changed_;
    TemplateDefine fields_;
    std::vector<std::shared_ptr<PropertyRow>> rows_;
    engine::Vec2 top_;
};

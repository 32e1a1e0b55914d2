#pragma once
#include "app/models/editor/templatelist.h"
#include "app/views/editor/propertyrow.h"
#include "app/views/editor/viewconfig.h"
#include "packages/mvc/viewbase.h"

// The fields of the selected record, one below the other.
class TemplateProperty : public ViewBase {
  public:
    TemplateProperty(TemplateList& list, const TemplateDefine& define, float width = viewconfig::sideWidth)
        : list_(list), define_(define), width_(width) {}

  private:
    void onCreate(CallArgs) override;
    TemplateList& list_;
    TemplateDefine define_;
    float width_;
    PropertyColumn rows_{*this, list_.kind.dataChanged};
};

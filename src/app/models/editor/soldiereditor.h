#pragma once
#include "app/models/editor/templatelist.h"

class SoldierEditor final : public TemplateEditor {
  public:
    SoldierEditor();
    static const ::TemplateDefine TemplateDefine;
};

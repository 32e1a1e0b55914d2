#pragma once
#include "app/models/editor/templatelist.h"

class HeroEditor final : public TemplateEditor {
  public:
    HeroEditor();
    static const ::TemplateDefine TemplateDefine;
};

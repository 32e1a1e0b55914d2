#pragma once
#include "app/models/editor/templatelist.h"

class ProjectileEditor final : public TemplateEditor {
  public:
    ProjectileEditor();
};

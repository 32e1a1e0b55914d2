#pragma once
#include "app/models/editor/templatelist.h"

class ProjectileEditor final : public TemplateEditor {
  public:
    ProjectileEditor();

    void AddProjectile() { list.Add(); }
    void DelProjectile(double id) { list.Del(id); }
    void ChangeSelProjectile(double id) { list.ChangeSel(id); }
    bool ChangeProjectileID(double former, double id) { return list.ChangeID(former, id); }
};

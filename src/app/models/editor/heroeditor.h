#pragma once
#include "app/models/editor/templatelist.h"

class HeroEditor final : public TemplateEditor {
  public:
    HeroEditor();
    static const ::TemplateDefine TemplateDefine;

    void AddHero() { list.Add(); }
    void DelHero(double id) { list.Del(id); }
    void ChangeSelHero(double id) { list.ChangeSel(id); }
    bool ChangeHeroID(double former, double id) { return list.ChangeID(former, id); }
};

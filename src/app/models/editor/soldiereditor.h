#pragma once
#include "app/models/editor/templatelist.h"

class SoldierEditor final : public TemplateEditor {
  public:
    SoldierEditor();
    static const ::TemplateDefine TemplateDefine;

    void AddSoldier() { list.Add(); }
    void DelSoldier(double id) { list.Del(id); }
    void ChangeSelSoldier(double id) { list.ChangeSel(id); }
    bool ChangeSoldierID(double former, double id) { return list.ChangeID(former, id); }
};

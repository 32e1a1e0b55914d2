// Skills of soldiers and heroes. Their times are seconds here and milliseconds of combat time in the game's
// tables.
#pragma once
#include "app/models/editor/templatelist.h"

class SkillEditor final : public TemplateEditor {
  public:
    SkillEditor();

    void AddSkill() { list.Add(); }
    void DelSkill(double id) { list.Del(id); }
    void ChangeSelSkill(double id) { list.ChangeSel(id); }
    bool ChangeSkillID(double former, double id) { return list.ChangeID(former, id); }
};

// Combat teams: a hero, up to five soldier stacks on start slots, and spells.
#pragma once
#include "app/models/editor/templatelist.h"

class TeamEditor final : public TemplateEditor {
  public:
    TeamEditor();

    void UpdateTalents();  // after heroes were saved: updates the tables of the teams that they lead

    void ChangeSelPos(int pos);  // 1 to 5
    script::Table GetCurSelectSoldier() const;
    void AddSoldier();  // adds a stack at the selected position, if it is free and the team isn't full
    void MoveSoldierPos(int from, int to);  // swaps the stacks of any of the 17 start slots

    int m_nSelPos = 0;  // 0: none

  private:
    script::Table SoldierAt(int slot) const;
};

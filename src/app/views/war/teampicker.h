// Lets the player pick one team near the place where it will fight.
#pragma once
#include "app/controls/tableviewutil.h"
#include "engine/button.h"
#include "record/names/army.h"
#include "record/names/warmap.h"
#include "rules/records/records.h"

class TeamPicker : public ViewBase {
  public:
    static constexpr float cellWidth = 330;

  protected:
    // Lists the player's teams in the war that aren't marching and for which `stands` returns true. The first
    // one is chosen.
    void Start(const char* rowView,
               const std::function<bool(const record::team& team, const record::wararmy& army)>& stands);
    void ShowTeams();
    int64_t selTeamId = 0;  // 0: none
    std::function<void(int64_t team)> onTap;  // called with the tapped team of the list

    Member<engine::Button> btClose{*this, "btClose"}, btDispatch{*this, "btDispatch"};

  private:
    Member<engine::Node> lyTeamList{*this, "lyTeamList"}, ndTrans{*this, "ndTrans"}, lbCost{*this, "lbCost"},
        btAutoAdd{*this, "btAutoAdd"}, ndDispatch{*this, "ndDispatch"};
    Maybe<engine::Node> ndMarch{*this, "ndMarch"};
    std::vector<PtrTo<record::team>> teams_;
    std::shared_ptr<ListView> list_;
};

// The interface of the list's rows.
class PickedTeam {
  public:
    virtual ~PickedTeam() = default;
    virtual void onUpdate(const PtrTo<record::team>& team, bool chosen) = 0;
};

// The player's teams at the edge of a battle's screen: the hero, what the team does at this city, and its
// tiredness.
#pragma once
#include <functional>
#include <string>

#include "engine/loadingbar.h"
#include "engine/text.h"
#include "packages/mvc/scope.h"
#include "record/names/army.h"
#include "record/names/warmap.h"
#include "rules/records/records.h"

struct TeamPanel : Scope {
    Member<engine::Node> nodeIcon{*this, "nodeIcon"}, lyTime{*this, "lyTime"}, bgTired{*this, "bgTired"};
    Member<engine::Text> lbStatus{*this, "lbStatus"}, lbTime{*this, "lbTime"}, lbTired{*this, "lbTired"};
    Member<engine::LoadingBar> tiredBar{*this, "tiredBar"};
    Maybe<engine::Node> imgTimeStatus{*this, "imgTimeStatus"};
    Maybe<engine::Node> btRetreat{*this, "btRetreat"}, imgAdd{*this, "imgAdd"},
        matchText{*this, "matchText"};  // never shown

    // An `arrival` of 0 means that the team has arrived.
    void Show(const record::team& team, const std::string& status, int64_t arrival);
    void Clear();

  protected:
    bool showsRested = false;  // also shows a tiredness of 0

  private:
    void ShowTiredness(const record::team& team);
};

struct OwnTeam {
    // `army` is null unless the team is at the city or on its way there.
    PtrTo<record::team> team;
    PtrTo<record::wararmy> army;
    std::string status;
    int64_t arrival = 0;
};
// Returns what the player's team does at the city. `statusInCity` returns the status of an army that is in
// the city and isn't marching, or "" if the army takes no part in the battle.
OwnTeam OwnTeamAt(int64_t cityId, const PtrTo<record::team>& team,
                  const std::function<std::string(const record::wararmy& army)>& statusInCity);

// Fills the panels in the order of the teams. `filled` adds what only some battles show.
template <class Panel>
void ShowOwnTeams(const Members<Panel>& panels, int64_t cityId, const PtrsTo<record::team>& teams,
                  const std::function<std::string(const record::wararmy& army)>& statusInCity,
                  const std::function<void(Panel& panel, const OwnTeam& own)>& filled = nullptr) {
    for (int i = 1; i <= panels.Count(); ++i) {
        const size_t index = static_cast<size_t>(i) - 1;
        const OwnTeam own = OwnTeamAt(cityId, index < teams.size() ? teams[index] : nullptr, statusInCity);
        own.army ? panels[i].Show(*own.team, own.status, own.arrival) : panels[i].Clear();
        if (filled) filled(panels[i], own);
    }
}

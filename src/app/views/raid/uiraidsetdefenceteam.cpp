#include "app/controls/askserver.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/layoutlook.h"
#include "app/controls/popup.h"
#include "app/controls/tableviewutil.h"
#include "app/views/raid/defencecard.h"
#include "engine/button.h"
#include "message/raids.h"
#include "record/army.h"
#include "record/city.h"
#include "rules/army/teammgr.h"
#include "rules/world/raidreport.h"

using namespace engine;

namespace {

constexpr float cardWidth = 330;

// Selects the teams that defend the castle after the turret, and their order.
class UIRaidSetDefenceTeam final : public ViewBase {
    Member<Node> lyList{*this, "lyList"};
    Member<Button> btnSure{*this, "btnSure"}, btnClose{*this, "btnClose"};
    std::shared_ptr<ListView> list;

    struct Pick {
        PtrTo<record::team> team;
        int64_t former = 0;  // the team's previous position in the army; 0: none
    };
    std::vector<Pick> teams;
    std::vector<int64_t> chosen;  // ids in the order of the defence
    bool sending = false;

    void onCreate(CallArgs) override {
        ReadArmy();
        list = New<ListView>(EnsureSize(*lyList));
        list->SetAnchor({0, 0});
        list->SetPosition(cardWidth * static_cast<float>(3 - std::min<size_t>(3, teams.size())) / 2, 0);
        lyList->AddChild(list);
        list->Setup(
            {.viewName = "raid.defencecard",
             .cellSize = {cardWidth, 0},
             .update = [this](DefenceCard& card,
                              const record::team& team) { card.Show(team, ChosenNumberOf(team.dataId())); },
             .touched = [this](const record::team& team) { Toggle(team); },
             .horizontal = true});
        Refresh();
        btnSure->OnClick([this] { Confirm(); });
        btnClose->OnClick([this] { CloseSecondaryView(*this); });
    }

    void ReadArmy() {
        teams.clear();
        chosen.clear();
        const auto raid = PlayerRaidRecord();
        std::map<int64_t, int64_t> byPlace;
        for (const auto& team : Teams().GetAllTeams()) {
            const auto post = raid && raid->defenceArmyId()
                                  ? OneRecord<record::dsArmyteam>(
                                        {.armyId = raid->defenceArmyId(), .teamId = team->dataId()})
                                  : nullptr;
            teams.push_back({team, post ? post->pos() : 0});
            if (post) byPlace[post->pos()] = team->dataId();
        }
        for (const auto& [place, team] : byPlace) chosen.push_back(team);
    }

    int ChosenNumberOf(int64_t team) const {  // 0: not chosen
        const auto found = std::find(chosen.begin(), chosen.end(), team);
        return found == chosen.end() ? 0 : static_cast<int>(found - chosen.begin()) + 1;
    }

    void Toggle(const record::team& team) {
        if (sending) return;
        if (std::erase(chosen, team.dataId()) == 0) {
            if (!CanDefend(team)) return;  // the card shows the reason
            chosen.push_back(team.dataId());
        }
        Refresh();
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        if (sending) return;
        ListRows rows;
        for (const Pick& pick : teams) rows.emplace_back(pick.team);
        list->UpdateData(std::move(rows));
    }

    // Clears all positions first, since a team can't have two.
    void Confirm() {
        if (std::exchange(sending, true)) return;
        for (const Pick& pick : teams)
            if (pick.former)
                AskServerInBackground(
                    request::Raid_SetDefenceTeam{.playerId = PlayerId(), .pos = pick.former, .teamId = 0});
        SendTeamsFrom(0);
    }

    void SendTeamsFrom(size_t index) {
        if (index >= chosen.size()) return CloseSecondaryView(*this);
        AskServer(
            *this,
            request::Raid_SetDefenceTeam{
                .playerId = PlayerId(), .pos = static_cast<int64_t>(index) + 1, .teamId = chosen[index]},
            [this, index] { SendTeamsFrom(index + 1); }, [this] { ResetChoice(); });
    }

    void ResetChoice() {
        sending = false;
        ReadArmy();
        Refresh();
    }
};

const ViewClass raidSetDefenceTeamView{"raid.uiraidsetdefenceteam",
                                       {.layout = "ui/combat/team_select_city.csb", .popup = true},
                                       Make<UIRaidSetDefenceTeam>};

}  // namespace

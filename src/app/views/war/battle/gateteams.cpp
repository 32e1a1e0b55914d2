#include "app/views/war/battle/gateteams.h"

#include "app/controls/askserver.h"
#include "app/controls/timeutil.h"
#include "base/log.h"
#include "message/battles.h"
#include "record/army.h"
#include "record/battles.h"
#include "record/warmap.h"
#include "rules/army/teammgr.h"
#include "rules/clock/servertime.h"

namespace {

PtrTo<record::warbattleteam> BattleTeamOf(const record::wararmy& army) {
    return OneRecord<record::warbattleteam>({.armyPlayerId = PlayerId(), .teamId = army.teamId()});
}

std::string StatusAtGate(const record::wararmy& army) {
    const auto battler = BattleTeamOf(army);
    return !battler ? "队列中" : battler->showPos() == 1 ? "战斗中" : "等待战斗中";
}

}  // namespace

bool IsAutoRequestOn(int64_t battleId, bool unknown) {
    const auto choice = OneRecord<record::warcityIsAuto>({.battleId = battleId, .joinPlayerId = PlayerId()});
    return choice ? choice->isAuto() == 1 : unknown;
}

void GateTeams::Show(int64_t cityId, int64_t battleId) {
    cityId_ = cityId;
    battleId_ = battleId;
    Fill(Teams().GetAllTeams());
}

void GateTeams::Fill(const PtrsTo<record::team>& teams) {
    ShowOwnTeams<GatePanel>(team_, cityId_, teams, StatusAtGate,
                            [this](GatePanel& panel, const OwnTeam& own) { ShowRequestButton(panel, own); });
}

void GateTeams::ShowRequestButton(GatePanel& panel, const OwnTeam& own) {
    const bool waits = own.army && own.arrival == 0 && BattleTeamOf(*own.army);
    const int64_t cold = waits ? own.army->gateColdTime() : 0;
    const bool isCold = IsInFuture(cold);
    const bool mayAsk = waits && !IsAutoRequestOn(battleId_, false) && own.army->isInQueue() == 0;
    panel.attackNode->SetVisible(isCold || mayAsk);
    panel.attackText->SetVisible(!isCold);
    panel.cdText->SetVisible(isCold);
    panel.cdTime->SetVisible(isCold);
    isCold ? SetTimeCountDown(*panel.cdTime, "%.2mm:%.2ss", cold) : StopTimeCountDown(*panel.cdTime);
    panel.attackBtn->OnClick([city = cityId_, isCold, army = own.army] {
        if (isCold || !army) return;
        AskServerInBackground(request::War_ReqInBattleList{
            .playerId = PlayerId(), .cityId = city, .wararmyId = army->dataId()});
    });
}

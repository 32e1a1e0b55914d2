#include "app/models/combat/combatmanager.h"

#include "app/controls/answered.h"
#include "app/controls/askserver.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/recordwait.h"
#include "app/controls/viewstack.h"
#include "app/models/combat/modebattle.h"
#include "app/models/screens.h"
#include "engine/engine.h"
#include "engine/scene.h"
#include "message/battles.h"
#include "message/fights.h"
#include "rules/army/combatmapmgr.h"
#include "rules/army/combatteammgr.h"
#include "rules/army/teammgr.h"
#include "rules/world/buildingmanager.h"

namespace {

const ManagerClass<CombatManager> combatManager{"combat.combatmanager"};

void ReturnToWorldMap(const FieldPtr&) { EnterScene("worldmap.mapscene"); }

}  // namespace

void CombatManager::init() {
    const auto on = [this]<class Push>(void (CombatManager::*handler)(const Push&)) {
        MsgDelegate.AddMsgHandle([this, handler](const Push& told) { (this->*handler)(told); });
    };
    on(&CombatManager::OnCombatStart);
    MsgDelegate.AddMsgHandle(push::Combat_End::messageTag,
                             [this](const TqrNetMsg& message) { OnCombatEnd(message); });
    on(&CombatManager::OnCombatRoundEnd);
    on(&CombatManager::OnCombatRoundResult);
    on(&CombatManager::OnWatchCombat);
    engine::TheEngine().scheduler.Every(0, [this](double elapsed) { StepCombatFields(elapsed); });
    ListenPlayerDataChange({"loggedIn"}, [this] { ReportInterruptedFight(); });
    ListenPlayerDataChange({"playerReset"}, [this] { field = nullptr; });  // ends the battle at once
}

void CombatManager::StepCombatFields(double elapsed) {
    std::erase_if(fields_, [](const auto& weak) { return weak.expired(); });
    for (const auto& weak : std::vector(fields_))
        if (const FieldPtr shown = weak.lock()) shown->Step(elapsed);
}

FieldPtr CombatManager::NewField(battle::FightSetup setup) {
    setup.isAnimated = !setup.isAuto;
    setup.reports = this;
    if (setup.isReported) checkValue_ = 0, roundLogs_.clear();
    const FieldPtr made = Battles().NewField(std::move(setup));
    fields_.push_back(made);
    return made;
}

void CombatManager::ShowFight(FieldPtr shown, ClosedCallback closed) {
    field = std::move(shown);
    callback = closed ? std::move(closed) : [](const FieldPtr&) { ViewStack.openBottom(); };
    EnterScene("combat.combatscene");
}

void CombatManager::RepeatFight(battle::CombatField& fought) {
    field = std::static_pointer_cast<battle::CombatField>(fought.shared_from_this());
    field->Resume();
    field->ReStart(!field->m_bSyncRecord);
    if (field->m_bSyncRecord) BattleEnd(nullptr);
    ShowFight(field, callback);
}

void CombatManager::DoStartCombat(int64_t place, const TqrNetMsg& request, Kept<void(bool agreed)> answered) {
    if (waitStartField) return;
    // Whether the effect of the request has arrived: the separate message that announces the fight or, for a
    // place without guards, its occupation.
    const auto follows = [this, place, before = announced_, wasHeld = Buildings().IsBuildingOccupied(place)] {
        return announced_ != before || Buildings().IsBuildingOccupied(place) != wasHeld;
    };
    AskServer(
        request,
        [answered, follows] {
            if (answered) answered(true);
            // Blocks input until the effect has arrived. A second request could start another fight, which
            // would end the first one.
            AwaitRecords(follows, nullptr, WaitMode::PlayerWaits);
        },
        [answered](NoReply reason) {
            if (answered && HasServerReplied(reason)) answered(false);
        });
}

void CombatManager::OnCombatStart(const push::Combat_Start& start) {
    ++announced_;
    lostBefore->reset();
    TeamInfoList enemies;
    for (const int64_t id : start.enemies) {
        script::Table team = CombatTeams().GetTeamInfoByTmpl(id);
        if (!team) continue;
        if (start.playerLevel > 0) Battles().ApplyPlayerLvMonster(team, id, start.playerLevel);
        enemies.push_back(team);
    }
    battle::FightSetup setup{.map = CombatMaps().GetMapTemplate(static_cast<int>(start.fieldId)),
                             .seed = static_cast<uint32_t>(start.seed),
                             .maxTime = start.seconds,
                             .protect = static_cast<int>(start.protect),
                             .defence = Battles().Read(enemies),
                             .gathersLog = true,
                             .isReported = true};
    setup.SetPackedSource(static_cast<int>(start.source));
    if (field) field->StopReports();  // the server has dropped the previous fight
    field = NewField(setup);
    script::Table costs = script::Table::New();
    for (const auto& [currency, amount] : start.costs)
        costs.Append(script::Table::New({{"type", currency}, {"amount", amount}}));
    PumpCombatListener(costs);
}

void CombatManager::PumpCombatListener(const script::Table& costs) {
    if (!field || !field->m_tDefArmy) return;
    TeamInfoList enemies;
    for (const battle::TeamPtr& team : field->m_tDefArmy->m_tTeamList) enemies.push_back(team->info->table);
    if (!Screens().addToScene) return;
    script::Value view;
    if (enemies.size() == 1) {
        *Teams().lastGuardsPower = enemies.front().Number("fightPower");
        const script::Function nothing =
            script::Function::Native([](script::Args) { return script::Value(); });
        const script::Function done = script::Function::Native([](script::Args) {
            ReturnToWorldMap(nullptr);
            return script::Value();
        });
        view = Screens().addToScene("combat.uisingleprepare", {ListOf(enemies), costs, nothing, done}, 0);
    } else {
        const script::Function start = script::Function::Native([this](script::Args args) {
            StartMultiTeamFight(args[0].AsTable(), args[2].AsFunction());
            return script::Value();
        });
        view = Screens().addToScene(
            "combat.uimultiprepare",
            MultiFight{.own = Teams().GetIdleTeams(), .enemies = enemies, .start = start, .costs = costs}, 0);
    }
    const auto node = view.As<engine::Node>();
    if (!node) return;
    waitStartField = field;
    node->OnCleanup([this] {
        if (!field || field == waitStartField) waitStartField = nullptr;
    });
}

void CombatManager::StartMultiTeamFight(const script::Table& teams, const script::Function& answer) {
    if (!field) return;
    TeamInfoList chosen;
    for (int i = 1; i <= teams.Length(); ++i) chosen.push_back(teams.Sub(i));
    CombatSetAtkArmy(chosen, [this, answer](bool ok) {
        if (answer) answer(ok);
        if (ok) ShowFight(field, ReturnToWorldMap);
    });
}

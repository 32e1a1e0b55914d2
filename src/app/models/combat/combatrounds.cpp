// Messages about battles to and from the server.
#include <ranges>

#include "app/controls/answered.h"
#include "app/controls/askserver.h"
#include "app/controls/screenturn.h"
#include "app/models/combat/combatlogs.h"
#include "app/models/combat/combatmanager.h"
#include "app/models/screens.h"
#include "base/log.h"
#include "message/fights.h"
#include "message/teaminfo.h"
#include "native/tags/army.h"
#include "rules/army/combatteammgr.h"
#include "rules/records/notifydispatch.h"

namespace {

constexpr const char* noField = "no combat field!!!!";

script::Table TeamIds(const battle::CombatField& field) {
    script::Table ids = script::Table::New();
    if (field.m_tAtkArmy)
        for (const battle::TeamPtr& team : field.m_tAtkArmy->m_tTeamList) ids.Append(team->info->teamId);
    return ids;
}

request::Combat_End::Team DescribeLosses(const battle::CombatTeam& team) {
    const auto& entries = team.info->soldiers;
    request::Combat_End::Team told{.teamId = team.info->teamId, .stacks = {}};
    for (size_t i = 0; i < entries.size(); ++i) {
        const battle::CombatSoldier& soldier = *team.m_tSoldiers[i];
        told.stacks.push_back({.tmplId = soldier.tmplid,
                               .lost = entries[i].count - soldier.count,
                               .startSlot = soldier.initPos});
    }
    return told;
}

}  // namespace

void CombatManager::CombatSetAtkArmy(const TeamInfoList& teams, Kept<void(bool)> answer) {
    if (!field) {
        printError(noField);
        return answer(false);
    }
    const bool hasEnemy = field->m_tDefArmy && field->m_tDefArmy->GetCombatTeam();
    if (!hasEnemy || !field->m_tMap) {
        // The map is missing if only newer versions of the game have this battleground.
        TellPlayer(hasEnemy ? "功能暂未开启" : "这里没有敌人", false);
        return answer(false);
    }
    request::Combat_TeamInfo chosen{.teams = {}};
    for (const script::Table& team : teams) chosen.teams.push_back(DescribeTeam(team));
    AskServer(
        chosen,
        [this, teams, answer] {
            if (!field) return answer(false);
            field->SetAtkArmy(Battles().Read(teams));
            answer(true);
            NotifyDispatch.AddNotification({NOTIFY_TAG::COMBAT_REAL_START, {TeamIds(*field)}, nullptr});
        },
        [answer] { answer(false); });
}

void CombatManager::RoundStart(battle::CombatField& of) {
    if (!of.m_tAtkTeam) return printError(noField);
    TqrNetMsg message(MSG_TAG::Combat_RoundStart);
    message.Write(static_cast<int64_t>(checkValue_)).Write(of.m_tAtkTeam->cbtArmyPos);
    for (const battle::SoldierPtr& soldier : of.m_tAtkTeam->m_tSoldiers) message.Write(soldier->initPos);
    MsgDelegate.SendMsg(message);
}

void CombatManager::CombatEnd(battle::CombatField& of) {
    if (of.GetLog()->gathers) roundLogs_[of.m_nCurRound] = of.GetLog()->m_gatherInfo;
    checkValue_ = of.GetCombatStatus().checkTag;
}

void CombatManager::BattleEnd(battle::CombatField&) { BattleEnd(nullptr); }
void CombatManager::CombatResult(battle::CombatField& of) {
    CombatResult(std::static_pointer_cast<battle::CombatField>(of.shared_from_this()));
}

void CombatManager::BattleEnd(Kept<void()> done, Kept<void()> refused) {
    if (!field) return printError(noField);
    const bool waits = done != nullptr;
    battleEndCallBack_ = std::move(done);
    SendBattleResult(waits, std::move(refused));
}

void CombatManager::SendBattleResult(bool waits, Kept<void()> refused) {
    request::Combat_End end{.checkValue = static_cast<int64_t>(checkValue_),
                            .result = static_cast<int>(field->m_nResult),
                            .teams = {}};
    if (field->m_nResult != battle::RESULT::NONE && field->CheckValid())
        for (const battle::TeamPtr& team :
             field->m_tAtkArmy->m_tTeamList | std::views::take(field->m_nCurRound - 1))
            end.teams.push_back(DescribeLosses(*team));
    if (!waits) return TellServer(end);
    // The server's push with the same tag is awaited as a reply.
    AskServer(TqrNetMsg(end), nullptr, [refused = std::move(refused)](NoReply why) {
        if (HasServerReplied(why) && refused) refused();
    });
}

// For a fight that was interrupted by a lost connection: sends its result now, and shows the rewards when the
// screen is free. A server that has forgotten the fight might not reply.
void CombatManager::ReportInterruptedFight() {
    const bool open = field && field->m_bSyncRecord && field->m_tReward["protect"].IsNil();
    if (!open || field->m_nResult == battle::RESULT::NONE) return field.reset();
    callback = nullptr;
    battleEndCallBack_ = [this, told = std::weak_ptr(field)] {
        const script::Table drops = field->m_tReward.Sub("drops");
        if (drops.Length() > 0)
            ShowWhenScreenIsFree(ScreenPriority::News, [drops] { PopUp("bag.uibagget", {drops}); });
        if (field == told.lock()) field = nullptr;
    };
    SendBattleResult(false);
}

void CombatManager::OnCombatEnd(const TqrNetMsg& message) {
    if (!field) return printInfo(noField);
    if (field->m_nResult == battle::RESULT::NONE) return;  // the fight is being repeated: any reply will do
    const auto end = push::Combat_End::Read(message);
    script::Table exp = script::Table::New(), drops = script::Table::New();
    for (const double heroExp : end.heroExp) exp.Append(heroExp);
    for (const Drop& drop : end.prizes)
        drops.Append(
            script::Table::New({{"type", drop.type}, {"param", drop.param}, {"amount", drop.amount}}));
    script::Table reward = field->m_tReward;
    reward.Set("playerExp", end.playerExp);
    reward.Set("exp", exp);
    reward.Set("drops", drops);
    reward.Set("protect", end.protect);
    if (const std::function<void()> done = battleEndCallBack_) done();
    if (field) NotifyDispatch.AddNotification({NOTIFY_TAG::COMBAT_END, {TeamIds(*field)}, nullptr});
}

void CombatManager::CombatResult(FieldPtr closed) {
    if (!closed) return;
    // The fight hasn't started: the player returns to the previous screen, which
    // may be another battle's result.
    if (closed->notStart) {
        if (field == closed) field = nullptr;
        return;
    }
    const bool isOnLands = closed->m_bSyncRecord && (closed->m_source == battle::FIELD_SOURCE::Normal ||
                                                     closed->m_source == battle::FIELD_SOURCE::MapMonster);
    const bool hasLost = isOnLands && closed->m_nResult == battle::RESULT::LOSE;
    if (isOnLands && closed->m_nResult != battle::RESULT::GIVEUP) *wasBeaten = hasLost;
    if (hasLost && closed->m_source == battle::FIELD_SOURCE::Normal) {
        const script::Table map = mapConfig ? mapConfig() : script::Table(),
                            properties = map.Sub("properties");
        const std::string text = properties.Text("rebornpos", properties.Text("startpos"));
        if (!text.empty() && pushBlinkPosition) {
            const size_t comma = text.find(',');
            const double column = script::Value(text.substr(0, comma)).Number();
            const double row =
                comma == std::string::npos ? 0 : script::Value(text.substr(comma + 1)).Number();
            const double width = map.Number("tilewidth"), height = map.Number("tileheight");
            const base::Vec2 point{static_cast<float>(column * width + width / 2),
                                   static_cast<float>(map.Number("height") - (row * height + height / 2))};
            pushBlinkPosition(point, [this] { ShowWaysToGrow(); });
        }
    } else if (closed->m_nResult == battle::RESULT::GIVEUP && isOnLands && pushBlinkPosition) {
        pushBlinkPosition({}, [this] { ShowWaysToGrow(); });
    }
    if (const auto opener = std::exchange(callback, nullptr)) opener(closed);
    if (field == closed) field = nullptr;
}

void CombatManager::ShowWaysToGrow() { PopUp("combat.uicontraststrong"); }

// Receives the result of a round as the server has computed it. The server names rounds differently, so the
// result isn't compared here, only kept for debugging.
void CombatManager::OnCombatRoundEnd(const push::Combat_RoundEnd& round) {
    if (!field) return printInfo(noField);
    const auto side = [](bool isOut, const auto& stacks) {
        script::Table soldiers = script::Table::New();
        for (const auto& stack : stacks) soldiers.Set(stack.tmplId, stack.amount);
        return script::Table::New({{"isOut", isOut}, {"soldiers", soldiers}});
    };
    script::Table logs = script::Table::New();
    for (const std::string& line : round.lines) logs.Append(line);
    script::Table(field->svrRoundRes)
        .Set(base::Format("%d_%d", round.round, round.part),
             script::Table::New({{"atk", side(round.isAttackerOut, round.attackers)},
                                 {"def", side(round.isDefenderOut, round.defenders)},
                                 {"logs", logs}}));
}

void CombatManager::OnCombatRoundResult(const push::Combat_TinyRoundResult& round) {
    if (!field) return;
    const auto own = roundLogs_.find(static_cast<int>(round.nextRound));
    if (own == roundLogs_.end() || own->second.empty()) return;
    CheckCombatLogs(round.lines.value_or(LogLines()), own->second,
                    [](const std::string& line) { base::Print(line); });
}

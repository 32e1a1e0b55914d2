// Messages about battles to and from the server.
#include <span>

#include "app/controls/answered.h"
#include "app/controls/askserver.h"
#include "app/controls/screenturn.h"
#include "app/models/combat/combatlogs.h"
#include "app/models/combat/combatmanager.h"
#include "app/models/screens.h"
#include "base/log.h"
#include "native/tags/army.h"
#include "rules/army/combatteammgr.h"
#include "rules/hero/heroattributes.h"
#include "rules/records/notifydispatch.h"

namespace {

constexpr const char* noField = "no combat field!!!!";

script::Table TeamIds(const battle::CombatField& field) {
    script::Table ids = script::Table::New();
    if (field.m_tAtkArmy)
        for (const battle::TeamPtr& team : field.m_tAtkArmy->m_tTeamList) ids.Append(team->info->teamId);
    return ids;
}

void WriteAttributes(TqrNetMsg& message, const script::Table& attributes,
                     std::span<const char* const> names) {
    for (const char* name : names) message.Write(attributes.Number(name));
}

void WriteLosses(TqrNetMsg& message, const battle::CombatTeam& team) {
    const auto& entries = team.info->soldiers;
    message.Write(team.info->teamId).Write(static_cast<int64_t>(entries.size()));
    for (size_t i = 0; i < entries.size(); ++i) {
        const battle::CombatSoldier& soldier = *team.m_tSoldiers[i];
        message.Write(soldier.tmplid).Write(entries[i].count - soldier.count).Write(soldier.initPos);
    }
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
    TqrNetMsg message(MSG_TAG::Combat_TeamInfo);
    message.Write(static_cast<int64_t>(teams.size()));
    for (const script::Table& team : teams) {
        const script::Table soldiers = team.Sub("soldiers");
        message.Write(team.Int("teamId"));
        WriteAttributes(message, team.Sub("heroInfo").Sub("attributes"), heroAttributes);
        message.Write(soldiers.Length());
        for (int i = 1; i <= soldiers.Length(); ++i)
            WriteAttributes(message, soldiers.Sub(i).Sub("info").Sub("attributes"), soldierAttributes);
    }
    AskServer(
        message,
        [this, teams, answer] {
            if (!field) return answer(false);
            field->SetAtkArmy(Battles().NewArmy(teams, *field));
            answer(true);
            NotifyDispatch.AddNotification({NOTIFY_TAG::COMBAT_REAL_START, {TeamIds(*field)}, nullptr});
        },
        [answer] { answer(false); });
}

void CombatManager::RoundStart(battle::CombatField& of) {
    if (!of.m_tAtkTeam) return printError(noField);
    TqrNetMsg message(MSG_TAG::Combat_RoundStart);
    message.Write(static_cast<int64_t>(of.cbtStatusCheckTag)).Write(of.m_tAtkTeam->cbtArmyPos);
    for (const battle::SoldierPtr& soldier : of.m_tAtkTeam->m_tSoldiers) message.Write(soldier->initPos);
    MsgDelegate.SendMsg(message);
}

void CombatManager::CombatEnd(battle::CombatField& of) {
    if (of.GetLog()->gathers) of.m_cacheFightLog[of.m_nCurRound] = of.GetLog()->m_gatherInfo;
    of.cbtStatusCheckTag = of.GetCombatStatus().checkTag;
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
    TqrNetMsg message(MSG_TAG::Combat_End);
    message.Write(static_cast<int64_t>(field->cbtStatusCheckTag)).Write(static_cast<int>(field->m_nResult));
    size_t fought = 0;
    if (field->m_nResult != battle::RESULT::NONE && field->CheckValid())
        fought = std::min(field->m_tAtkArmy->m_tTeamList.size(), static_cast<size_t>(field->m_nCurRound - 1));
    message.Write(static_cast<int64_t>(fought));
    for (size_t i = 0; i < fought; ++i) WriteLosses(message, *field->m_tAtkArmy->m_tTeamList[i]);
    if (!waits) return MsgDelegate.SendMsg(message);
    AskServer(message, nullptr, [refused = std::move(refused)](NoReply why) {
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
    if (field->m_nResult == battle::RESULT::NONE) return;  // the fight is being repeated
    script::Table exp = script::Table::New(), drops = script::Table::New();
    const double playerExp = message.ReadNumber();
    for (int count = message.ReadCount(); count > 0; --count) exp.Append(message.ReadNumber());
    const double protect = message.ReadNumber();
    for (int count = message.ReadCount(); count > 0; --count) {
        const int64_t type = message.ReadLLong(), param = message.ReadLLong();
        drops.Append(
            script::Table::New({{"type", type}, {"param", param}, {"amount", message.ReadNumber()}}));
    }
    field->m_tReward =
        script::Table::New({{"playerExp", playerExp}, {"exp", exp}, {"drops", drops}, {"protect", protect}});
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
void CombatManager::OnCombatRoundEnd(const TqrNetMsg& message) {
    if (!field) return printInfo(noField);
    const int64_t first = message.ReadLLong(), second = message.ReadLLong();
    const auto readSide = [&message](bool told) {
        const bool isOut = message.ReadLLong() == 1;
        script::Table soldiers = script::Table::New();
        const int stacks = message.ReadCount();
        for (int stack = 1; stack <= stacks; ++stack) {
            const int64_t type = message.ReadLLong();
            const double count = message.ReadNumber();
            soldiers.Set(type, count);
            if (told) printInfo("combat svr res team %d tmpl %d count %d", stack, type, count);
        }
        return script::Table::New({{"isOut", isOut}, {"soldiers", soldiers}});
    };
    const script::Table atk = readSide(true), def = readSide(false);
    script::Table logs = script::Table::New();
    for (const std::string& line : ReadLogLines(message)) logs.Append(line);
    field->svrRoundRes.Set(base::Format("%d_%d", first, second),
                           script::Table::New({{"atk", atk}, {"def", def}, {"logs", logs}}));
}

void CombatManager::OnCombatRoundResult(const TqrNetMsg& message) {
    if (!field) return;
    message.ReadNumber();
    const auto own = field->m_cacheFightLog.find(message.ReadInt());
    if (own == field->m_cacheFightLog.end() || own->second.empty()) return;
    CheckCombatLogs(ReadLogLines(message), own->second, [](const std::string& line) { base::Print(line); });
}

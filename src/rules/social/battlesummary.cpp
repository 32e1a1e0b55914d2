#include "rules/social/battlesummary.h"

#include <algorithm>

#include "record/mail.h"
#include "rules/economy/dropmanager.h"
#include "rules/records/sortby.h"
#include "rules/social/battlereport.h"
#include "rules/social/mailbox.h"
#include "rules/social/mailexparam.h"

SummaryTotals::SummaryTotals(const Record& summary) {
    for (const auto& item : MailItems(summary))
        (item->type() == DROP_TYPE::SoldierCost ? losses : gains)
            .emplace_back(item->type(), item->param(), item->value());
    DropManager::SortDropList(gains);
    DropManager::SortDropList(losses);
}

PtrsTo<record::maildetail> FightsOf(const std::string& exTag) {
    auto fights = AllRecords<record::maildetail>({.exTag = exTag});
    SortBy(fights, &record::maildetail::time, true);
    return fights;
}

namespace {

// Merges a piece of the mail into `battle`. The piece may contain several tables in a row.
script::Table MergeMailPieces(const std::string& text, script::Table battle) {
    size_t begin = 0;
    for (size_t seam; (seam = text.find("}{", begin)) != std::string::npos; begin = seam + 1)
        battle = ReadMailExParam(text.substr(begin, seam + 1 - begin), battle);
    return ReadMailExParam(text.substr(begin), battle);
}

DropList DeadSoldiers(const script::Table& lists, int team) {
    DropList drops;
    const script::Table list = lists ? lists.Sub(team) : script::Table();
    for (int i = 1; list && i <= list.Length(); ++i)
        drops.emplace_back(DROP_TYPE::SoldierCost, list.Sub(i).Int("tmplId"),
                           list.Sub(i).Number("deadAmount"));
    DropManager::SortDropList(drops);
    return drops;
}

}  // namespace

Fight::Fight(int64_t detailId) {
    for (const auto& piece : AllRecords<record::maildetailexparam>({.mailDetailId = detailId}))
        battle = MergeMailPieces(piece->val(), battle);
    if (!battle) return;
    gains = ReadDrops(battle.Sub("drops"));
    DropManager::SortDropList(gains);
    bool attacked = Find("atkTeam", "atkDead", "defTeam", "defDead");
    if (!attacked) Find("defTeam", "defDead", "atkTeam", "atkDead");
    result = battle.Int("result");  // from the attacker's point of view
    if (!attacked && result != BattleResult::Draw)
        result = result == BattleResult::Won ? BattleResult::Lost : BattleResult::Won;
}

bool Fight::Find(const char* side, const char* dead, const char* otherSide, const char* otherDead) {
    const script::Table teams = battle.Sub(side), others = battle.Sub(otherSide);
    for (int i = teams ? teams.Length() : 0; i > 0; --i) {
        if (teams.Sub(i).Int("playerId") != PlayerId()) continue;
        own = teams.Sub(i);
        if (others) enemy = others.Sub(i);
        losses = DeadSoldiers(battle.Sub(dead), i);
        kills = DeadSoldiers(battle.Sub(otherDead), i);
        return true;
    }
    return false;
}

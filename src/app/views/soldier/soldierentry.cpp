#include "app/views/soldier/soldierentry.h"

#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/messagedelegate.h"
#include "app/models/guide/guidemgr.h"
#include "app/views/base/costwidgets.h"
#include "app/views/base/itemwidgets.h"
#include "base/log.h"
#include "config/skills.h"
#include "config/soldiers.h"
#include "message/smithy.h"
#include "record/army.h"
#include "rules/army/skillmanager.h"
#include "rules/economy/droptypes.h"

using script::Table;
using script::Value;

ListRows RaceEntries(int race) {
    const std::vector<SoldierManager::Entry> entries = Soldiers().GetRaceSoldiers(race);
    return ListRows(entries.begin(), entries.end());
}

Value MakeSoldierEntry(int64_t tmplId) {
    auto tmpl = Soldiers().GetSoldierTemplate(tmplId);
    return SoldierManager::Entry{
        Soldiers().GetSoldierDataByTmplId(tmplId), tmpl, tmplId, tmplId, tmpl.initLv(1), 0, 0, tmpl.race()};
}

config::soldiertype TemplateOf(const Value& entry) {
    auto tmpl = Soldiers().GetSoldierTemplate(entry["tmplId"].Int());
    if (!tmpl) printMismatch("can't find soldier tmpl %s", entry["tmplId"].Text());
    return tmpl;
}

void MarkSeen(const Value& entry) {
    if (!IsOwned(entry) || entry["new"].Int() != 1) return;
    TellServer(request::Item_ViewItem{.tag = "soldier", .dataId = entry["dataId"].Int()});
    entry.AsObject()->ScriptSet("new", 0);
}

Reserve ReserveOf(const Value& entry) {
    Reserve reserve;
    for (const auto& stack : AllRecords<record::homesoldier>({.tmplId = entry["tmplId"].Int()}))
        (stack->level() == entry["level"].Int() ? reserve.ready : reserve.former) += stack->amount();
    return reserve;
}

// Each row of the table contains the price of the next level. A row without a price means that the next level
// is free, unless it is the last row: that one may only contain the name of the highest rank.
bool HasNextLevel(const Value& entry) {
    const int64_t tmplId = entry["tmplId"].Int(), level = entry["level"].Int();
    return !NextLevelPrice(entry).empty() ||
           (Soldiers().GetSoldierUpLvTmpl(tmplId, level) && Soldiers().GetSoldierUpLvTmpl(tmplId, level + 1));
}

CostList NextLevelPrice(const Value& entry) {
    auto row = Soldiers().GetSoldierUpLvTmpl(entry["tmplId"].Int(), entry["level"].Int());
    return row ? ReadCosts(row) : CostList();
}

static Table StarRow(const Value& entry) {
    Table stars = TemplateOf(entry).upgradeStar();
    return stars ? stars.Sub(entry["star"].Int()) : nullptr;
}
bool HasNextStar(const Value& entry) { return static_cast<bool>(StarRow(entry)); }

CostList NextStarPrice(const Value& entry) {
    Table row = StarRow(entry);
    return row ? ReadCosts(row) : CostList();
}

bool IsLevelAllowed(int64_t level) {
    auto barracks = Soldiers().GetBarrackTmpl();
    return barracks && barracks.soldierLv() >= level;
}

bool IsStarAllowed(int64_t star) {
    auto barracks = Soldiers().GetBarrackTmpl();
    return barracks && barracks.soldierStar() >= star;
}

bool IsResetOpen() { return IsFuncOpen(GuideMgr::FuncDef_SoldierReset); }

config::soldierskill SkillAt(const Table& alternatives, int64_t star) {
    if (alternatives.Has("skId")) return alternatives;
    config::soldierskill best;
    double most = -1;
    for (const script::Entry& alternative : alternatives.Entries()) {
        double from = alternative.key.Number();
        if (from > static_cast<double>(star) || from <= most) continue;
        most = from;
        best = alternative.value.AsTable();
    }
    return best;
}

config::skill SkillOfStar(const Value& entry, int64_t star) {
    const config::soldierskill skill = SkillAt(TemplateOf(entry).skills().Sub(star), star);
    return skill ? Skills().GetSkillTmpl(skill.skId()) : nullptr;
}

void ShowUnlockBadges(const config::soldiertype& tmpl, engine::Node& icon, engine::Text& amount) {
    constexpr engine::Size picture{96, 96};
    SetItemInfo(tmpl.itemid(), "x" + std::to_string(tmpl.amount()), {.icon = &icon, .amount = &amount});
    AddCostHint(icon, {DROP_TYPE::Item, tmpl.itemid(), 0}, picture);
    if (const auto touch = icon.ScriptGet("costTouchNode").As<engine::Node>())
        // Centres the touch area on the icon's position.
        touch->SetPosition(-picture.width / 2, -picture.height / 2);
}

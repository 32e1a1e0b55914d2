#include "app/views/war/battle/battleteam.h"

#include "app/models/combat/combatmanager.h"
#include "app/views/base/features.h"
#include "config/heroes.h"
#include "config/warmap.h"
#include "record/battles.h"
#include "record/season.h"
#include "record/warmap.h"
#include "rules/army/battlefields.h"
#include "rules/army/combatteammgr.h"
#include "rules/army/soldiermanager.h"
#include "rules/hero/heromanager.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"

WarTeam WarTeam::Of(const PtrTo<record::warbattleteam>& battleTeam) {
    const auto& row = *battleTeam;
    WarTeam team{.dataId = row.dataId(),
                 .heroTmplId = row.heroTmplId(),
                 .star = row.heroStar(),
                 .level = row.heroLevel(),
                 .countryId = row.countryId(),
                 .playerId = row.armyPlayerId(),
                 .dropkeyId = row.dropkeyId(),
                 .name = row.name(),
                 .isShadow = row.shadowDsArmyId() > 0,
                 .ownerLevel = row.level(),
                 .record = battleTeam};
    if (team.name.empty()) team.name = Heroes().GetHeroTemplate(team.heroTmplId).name();
    if (!team.playerId) team.name = GetDesc(team.name);
    for (const auto& stack : AllRecords<record::warbattleteamsoldier>({.teamId = row.dataId()}))
        if (const int64_t alive = stack->amount() - stack->deadAmt();
            alive > 0 && Soldiers().GetSoldierTemplate(stack->tmplId()))
            team.soldiers.push_back({stack->pos(), stack->tmplId(), stack->star(), stack->level(), alive});
    return team;
}

WarTeam WarTeam::FromGarrison(const script::Table& info) {
    const script::Table hero = info.Sub("heroInfo"), stacks = info.Sub("soldiers");
    const config::hero tmpl = hero.Sub("template");
    WarTeam team{.heroTmplId = tmpl.tmplid(),
                 .star = hero.Int("star"),
                 .level = hero.Int("level"),
                 .countryId = info.Int("countryId"),
                 .dropkeyId = info.Int("dropkeyId"),
                 .name = GetDesc(info.Text("name")),
                 .ownerLevel = hero.Int("level")};
    if (team.name.empty()) team.name = GetDesc(tmpl.name());
    for (int i = 1; i <= stacks.Length(); ++i) {
        const script::Table stack = stacks.Sub(i), kind = stack.Sub("info");
        team.soldiers.push_back({stack.Int("pos", i), config::soldiertype(kind.Sub("template")).tmplid(),
                                 kind.Int("star"), kind.Int("level"), stack.Int("count")});
    }
    return team;
}

bool WarTeam::IsFriend() const {
    if (playerId > 0 && playerId == PlayerId()) return true;
    const auto joiner = War().Joiner();
    return joiner && joiner->countryId() == countryId;
}

void WarTeam::OpenHint(const engine::Node& node, const char* hint) const {
    const auto show = [&](const script::Table& owner, const script::Value& team, const char* kind) {
        HintAutoShow(*AppStatic->createView(hint, owner, script::Table::List({team}), kind), node);
    };
    script::Table owner = script::Table::New(
        {{"name", name}, {"level", ownerLevel}, {"countryId", countryId}, {"playerId", playerId}});
    if (record) return show(owner, record, "warbattle");
    if (dropkeyId > 0) owner.Set("dropkeyId", dropkeyId);
    script::Table stacks = script::Table::New();
    for (const Stack& stack : soldiers)
        stacks.Append(script::Table::New({{"tmplId", stack.tmplId},
                                          {"star", stack.star},
                                          {"level", stack.level},
                                          {"amount", stack.amount},
                                          {"pos", stack.pos}}));
    const script::Table team = script::Table::New(
        {{"heroTmplId", heroTmplId}, {"heroStar", star}, {"heroLevel", level}, {"npcteamsoldier", stacks}});
    show(owner, team, "npc");
}

std::vector<script::Table> GarrisonOf(int64_t cityId, size_t most) {
    std::vector<script::Table> teams;
    const auto city = War().City(cityId);
    if (!city) return teams;
    for (const config::garrisonteam& row : War().GetWarCityArmyTmpl(cityId).Rows()) {
        const int64_t tmplId = row.teamId();
        script::Table info = CombatTeams().GetTeamInfoByTmpl(tmplId);
        if (!info) continue;
        Battles().ApplyPlayerLvMonster(info, tmplId, War().SeasonWorldLevel());
        info.Set("countryId", city->countryId());
        for (int64_t n = row.amount(); n > 0 && teams.size() < most; --n) teams.push_back(info);
    }
    return teams;
}

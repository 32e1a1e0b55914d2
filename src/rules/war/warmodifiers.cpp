#include "rules/war/warmodifiers.h"

#include "config/skills.h"
#include "config/warmap.h"
#include "record/country.h"
#include "record/season.h"
#include "record/warmap.h"
#include "rules/army/skillmanager.h"
#include "rules/army/tiredness.h"
#include "rules/clock/servertime.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/fiefyields.h"

using script::Table;

namespace {

Table GetOrAddList(Table holder, const char* name) {
    if (const Table list = holder.Sub(name)) return list;
    Table list = Table::New();
    holder.Set(name, list);
    return list;
}

void AddBuff(const Table& team, const char* list, int64_t tmplId, int64_t level) {
    if (level > 0) GetOrAddList(team, list).Append(Table::New({{"tmplId", tmplId}, {"level", level}}));
}
void AddBuff(const Table& team, const char* list, const Table& entry) {
    AddBuff(team, list, entry.Int("tmplId"), entry.Int("level"));
}

// `level` must be the sum of all sources, because a skill that is listed twice counts only once.
void AddSkill(const Table& team, int64_t skill, int64_t level) {
    constexpr int64_t fromOutside = 1;
    if (const Table hero = team.Sub("heroInfo"); hero && level > 0)
        GetOrAddList(hero, "skills")
            .Append(Table::New({{"template", Skills().GetSkillTmpl(skill)},
                                {"level", level},
                                {"pos", 0},
                                {"speType", fromOutside}}));
}

bool BelongsToCountry(int64_t city, int64_t country) {
    const auto record = CampaignMapMgr::City(city);
    return record && record->countryId() == country;
}

// True if no path through the country's own cities connects the place of the fight with the capital.
bool IsSurrounded(const FightContext& context) {
    const auto country = OneRecord<record::warcountry>({.countryId = context.countryId});
    const int64_t home = country ? country->homeCity() : 0;
    return home && home != context.cityId &&
           !War().GetCheckPath(context.cityId, context.countryId,
                               [home](int64_t city) { return city == home; });
}

bool IsCutOff(const FightContext& context) {
    const WarMapConfig::City* city = War().GetCityConfig(context.cityId);
    return city && std::none_of(city->neibour.begin(), city->neibour.end(),
                                [&](int64_t next) { return BelongsToCountry(next, context.countryId); });
}

int64_t CountInspirations() {
    int64_t running = 0;
    for (const auto& inspiration : AllRecords<record::warCountryInspire>())
        running += IsInFuture(inspiration->endTime());
    return running;
}

void AddPlayerModifiers(const Table& team, bool defends) {
    AddSkill(team, LogicGlobalDef.Int("WarServant_InspireSkillId"), CountInspirations());
    const FiefYields fiefs = SumFiefYields();
    for (int64_t race = 1; race <= 4; ++race)
        if (const auto bonus = fiefs.bonus.find(race); bonus != fiefs.bonus.end())
            AddSkill(team, 100 + 10 * race, static_cast<int64_t>(bonus->second[FiefYields::Damage]));
    const auto joiner = CampaignMapMgr::Joiner();
    if (!defends || !joiner || joiner->workId() < LogicGlobalDef.Int("War_ChariotWarTitleLeveLimit")) return;
    constexpr int64_t crossbow = 1, ofHeroes = 1102, ofSoldiers = 1105;
    const int64_t level = std::max<int64_t>(1, joiner->crossbowChariotLv()),
                  strength = War().GetWarCarTmpl(crossbow).levelcost().Sub(level).value();
    AddBuff(team, "heroBuffs", ofHeroes, strength);
    AddBuff(team, "soldierBuffs", ofSoldiers, strength);
}

}  // namespace

void AddWarModifiers(const Table& team, const FightContext& context, bool isPlayers) {
    AddBuff(team, "heroBuffs", LogicGlobalDef.List("War_TiredDebuff").Int(1),
            TiredLevel(static_cast<double>(context.tired)));
    if (context.countryId && context.defends && IsSurrounded(context))
        for (const char* list : {"heroBuffs", "soldierBuffs"})
            AddBuff(team, list, LogicGlobalDef.List("War_SurroundDebuff"));
    if (context.countryId && !context.defends && IsCutOff(context))
        AddBuff(team, "heroBuffs", LogicGlobalDef.List("War_PathBreakDebuff"));

    constexpr int64_t goodToAttack = 1, goodToDefend = 2;
    if (War().GetWarMapTmpl(context.cityId).buffType() == (context.defends ? goodToAttack : goodToDefend))
        AddBuff(team, "heroBuffs", LogicGlobalDef.List("War_CityBuff").Sub(context.cityId % 4 + 1));
    if (context.isMonster)
        AddBuff(team, "heroBuffs", LogicGlobalDef.List("War_MonsterCityBuff").Sub(context.cityId % 2 + 1));
    if (isPlayers) AddPlayerModifiers(team, context.defends);
}

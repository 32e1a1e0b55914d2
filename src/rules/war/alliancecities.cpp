#include "rules/war/alliancecities.h"

#include <algorithm>

#include "config/alliance.h"
#include "config/warmap.h"
#include "record/alliance.h"
#include "record/warmap.h"
#include "rules/clock/servertime.h"
#include "rules/social/alliancemanager.h"
#include "rules/war/campaignmapmgr.h"

bool IsInOwnCountry(int64_t city) {
    const auto state = War().City(city);
    return state && state->countryId() == War().CountryId();
}

PtrsTo<record::warmap> CitiesOf(int64_t guild) { return AllRecords<record::warmap>({.guildId = guild}); }

int64_t ForceOf(int64_t city) { return War().GetWarMapTmpl(city).force(); }

int64_t ForceOf(const PtrsTo<record::warmap>& cities, bool onlyGivenUp) {
    int64_t force = 0;
    for (const auto& city : cities)
        if (!onlyGivenUp || city->retreat() != 0) force += ForceOf(city->cityId());
    return force;
}

int64_t ForceCapacity(const record::guild& guild) {
    const config::alliancelevel level = Alliances().GetGuildTmpl(guild.level());
    int64_t left = level ? level.force() : 0;
    for (const auto& declared : AllRecords<record::wardeclare>({.guildId = guild.dataId()}))
        left -= ForceOf(declared->cityId());
    return left;
}

int64_t ResidentCount(int64_t city) {
    return static_cast<int64_t>(AllRecords<record::dsplayercity>({.cityId = city, .moveToCityId = 0}).size());
}

DeclarationTerms::DeclarationTerms(const record::guild& guild, int64_t city) {
    const auto target = OneRecord<record::warmap>({.cityId = city});
    const PtrsTo<record::warmap> own = CitiesOf(guild.dataId());
    if (const config::declarationrule rule =
            target ? War().GetWarDeclareTmpl(target->level()) : script::Table()) {
        level = rule.level();
        amount = rule.amount();
    }
    held = std::ranges::count_if(
        own, [&](const auto& one) { return War().GetWarMapTmpl(one->cityId()).level() >= level; });
    const config::alliancelevel rights = Alliances().GetGuildTmpl(guild.level());
    const int64_t made = IsToday(guild.refreshTime()) ? guild.warDeclareAmt() : 0;
    declarations = rights ? rights.warDeclare() - made : 0;
    force = ForceOf(city);
    capacity = ForceCapacity(guild);
    free = capacity - ForceOf(own);
    freed = ForceOf(own, true);
}

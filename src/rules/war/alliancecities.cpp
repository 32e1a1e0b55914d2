#include "rules/war/alliancecities.h"

#include <algorithm>

#include "record/warmap.h"
#include "rules/clock/servertime.h"
#include "rules/social/alliancemanager.h"
#include "rules/war/campaignmapmgr.h"

bool IsInOwnCountry(int64_t city) {
    const auto state = War().City(city);
    return state && state->countryId() == War().CountryId();
}

RecordList CitiesOf(int64_t guild) { return AllRecords("warmap", {{"guildId", guild}}); }

int64_t ForceOf(int64_t city) { return War().GetWarMapTmpl(city).Int("force"); }

int64_t ForceOf(const RecordList& cities, bool onlyGivenUp) {
    int64_t force = 0;
    for (const RecordPtr& city : cities)
        if (!onlyGivenUp || city->Int("retreat") != 0) force += ForceOf(city->Int("cityId"));
    return force;
}

int64_t ForceCapacity(const Record& guild) {
    const script::Table level = Alliances().GetGuildTmpl(guild.Int("level"));
    return (level ? level.Int("force") : 0) -
           ForceOf(AllRecords("wardeclare", {{"guildId", guild.dataId()}}));
}

int64_t ResidentCount(int64_t city) {
    return static_cast<int64_t>(AllRecords("dsplayercity", {{"cityId", city}, {"moveToCityId", 0}}).size());
}

DeclarationTerms::DeclarationTerms(const Record& guild, int64_t city) {
    const RecordPtr target = OneRecord("warmap", {{"cityId", city}});
    const RecordList own = CitiesOf(guild.dataId());
    if (const script::Table rule = target ? War().GetWarDeclareTmpl(target->Int("level")) : script::Table()) {
        level = rule.Int("level");
        amount = rule.Int("amount");
    }
    held = std::ranges::count_if(own, [&](const RecordPtr& one) {
        return War().GetWarMapTmpl(one->Int("cityId")).Int("level") >= level;
    });
    const script::Table rights = Alliances().GetGuildTmpl(guild.Int("level"));
    const int64_t made = IsToday(guild.Int("refreshTime")) ? guild.Int("warDeclareAmt") : 0;
    declarations = rights ? rights.Int("warDeclare") - made : 0;
    force = ForceOf(city);
    capacity = ForceCapacity(guild);
    free = capacity - ForceOf(own);
    freed = ForceOf(own, true);
}

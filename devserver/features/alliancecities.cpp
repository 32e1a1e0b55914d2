#include "devserver/features/alliancecities.h"
#include "config/alliance.h"
#include "config/warmap.h"
#include "devserver/server.h"

#include "devserver/features/alliance.h"
#include "message/alliance.h"
#include "message/warmap.h"
#include "record/alliance.h"
#include "record/player.h"
#include "record/warmap.h"
#include "rules/economy/currencytypes.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/alliancecities.h"
#include "rules/war/campaignmapmgr.h"

namespace dev {
namespace {

// Adds a "warmap" row for each city that alliances can own: all except capitals. `level` is the row of
// "war/wardeclare" with the conditions for declaring war on the city. For villages it is the first row, whose
// conditions every alliance meets.
const OnSeasonBegin cities{[](RealmView& season) {
    for (const auto* city : season.All<record::warcity>()) {
        const int64_t id = city->cityId();
        if (!War().IsCityHomePlace(id))
            season.Add<record::warmap>(
                {.cityId = id, .level = War().IsWarBigCity(id) ? War().GetWarMapTmpl(id).level() : 1});
    }
}};

record::guild& RequireAlliance(Lord& lord) {
    auto* guild = AllianceOf(lord);
    Require(guild, "您没有加入联盟");
    return *guild;
}

std::string NameOfCity(int64_t city) { return War().GetWarMapTmpl(city).name(); }

void GiveUpCity(RealmView& season, record::warmap& city, int64_t next = 0) {
    season.DeleteAll<record::dsplayercity>({.cityId = city.cityId()});
    city.Set({.guildId = next, .retreat = 0});
}

const OnRequest declare{[](Lord& lord, const request::War_DeclareWar& request) {
    const int64_t id = request.cityId;
    auto& guild = RequireAlliance(lord);
    const auto& city = lord.FindOrThrow<record::warmap>({.cityId = id});
    Require(city.guildId() != guild.id() && !lord.FindOne<record::wardeclare>({.cityId = id}), "已宣战");
    Require(!IsInOwnCountry(id), "不能对本国的城市宣战");
    Require(DeclarationTerms(guild, id).CanDeclare(), "条件不足");
    for (auto* given : lord.All<record::warmap>({.guildId = guild.id(), .retreat = 1}))
        GiveUpCity(lord, *given);
    lord.Add<record::wardeclare>({.cityId = id, .guildId = guild.id()});
    guild.Set({.warDeclareAmt = (lord.IsToday(guild.refreshTime()) ? guild.warDeclareAmt() : 0) + 1,
               .refreshTime = lord.Now()});
    Announce(guild, 0, "{name}向{city}宣战，一起出征吧！",
             {{"name", lord.FindOrThrow<record::player>().name()}, {"city", NameOfCity(id)}},
             *lord.RoomOf(Room::Season));
}};

const OnRequest retreat{[](Lord& lord, const request::War_RetreatCity& request) {
    for (auto* city : lord.All<record::warmap>({.guildId = RequireAlliance(lord).id()}))
        city->Set({.retreat = std::ranges::count(request.cityIds, city->cityId()) > 0});
}};

// Moves the lord into a city of the alliance. With city 0, the lord no longer lives in any city.
const OnRequest reside{[](Lord& lord, const request::War_ImmigrantCity& request) {
    const int64_t city = request.cityId;
    Require(!city || lord.FindOne<record::warmap>({.cityId = city, .guildId = RequireAlliance(lord).id()}),
            "该城不属于您的联盟");
    lord.DeleteAll<record::dsplayercity>({.memPlayerId = lord.playerId()});
    if (city) lord.Add<record::dsplayercity>({.memPlayerId = lord.playerId(), .cityId = city});
}};

// Gives the city's posts to the residents with most devotion in the week. Each post pays once a day.
void AssignCityPosts(RealmView& season, const record::warmap& city) {
    const script::Table posts = War().GetCityWorkTmpl(War().GetWarMapTmpl(city.cityId()).level()).work();
    std::vector<std::pair<int64_t, record::dsplayercity*>> residents;
    for (auto* resident : season.All<record::dsplayercity>({.cityId = city.cityId()}))
        if (Lord* lord = season.realm().Find(resident->memPlayerId()))
            if (const auto* member = MembershipOf(*lord))
                residents.emplace_back(member->weekDevote(), resident);
    std::ranges::stable_sort(residents, std::greater(), &std::pair<int64_t, record::dsplayercity*>::first);
    int64_t place = 0;
    for (const auto& [devotion, resident] : residents) {
        const config::citypost post = posts.Sub(++place);
        resident->Set({.cityWork = post ? place : 0});
        if (!post) continue;
        Lord& lord = season.realm().FindOrThrow(resident->memPlayerId());
        ScopedRecordSource scope(lord);
        Give(lord, {{DROP_TYPE::Currency, CURRENCY_TYPE::Coin, static_cast<double>(post.income())}});
    }
}

const OnLeaveWar leave{
    [](Lord& lord) { lord.DeleteAll<record::dsplayercity>({.memPlayerId = lord.playerId()}); }};

}  // namespace

void RenewAllianceCities(RealmView& season) {
    season.DeleteAll<record::wardeclare>();
    for (const auto* city : season.All<record::warmap>())
        if (city->guildId()) AssignCityPosts(season, *city);
}

void HandOverToAlliance(RealmView& season, const record::warcity& city, const Lord* best) {
    const auto* member =
        best ? season.FindOne<record::guildmember>({.memPlayerId = best->playerId()}) : nullptr;
    auto* declared = season.FindOne<record::wardeclare>({.cityId = city.cityId()});
    auto* taken = season.FindOne<record::warmap>({.cityId = city.cityId()});
    if (!taken) return;
    const auto* attacker = declared ? season.Find<record::guild>(declared->guildId()) : nullptr;
    const int64_t former = taken->guildId(),
                  next = attacker && member && member->guildId() == attacker->id() ? attacker->id() : 0;
    GiveUpCity(season, *taken, next);
    if (attacker && (next || attacker->countryId() == city.countryId())) season.Delete(*declared);
    const auto tell = [&](int64_t guild, int64_t kind, const char* text) {
        Announce(season.FindOrThrow<record::guild>({.dataId = guild}), kind, text,
                 {{"city", NameOfCity(city.cityId())}}, RoomOf(city).id);
    };
    if (next) tell(next, 0, "{city}归我们联盟了！入住就能分享产出");
    if (former && former != next)
        tell(former, LogicGlobalDef.Int("Guild_TalkCityLost"), "我们联盟失去了{city}");
}

void LeaveCities(Lord& lord, int64_t guild, bool isLast) {
    lord.DeleteAll<record::dsplayercity>({.memPlayerId = lord.playerId()});
    if (!isLast) return;
    for (int64_t id : RunningSeasonIds(lord.realm())) {
        RealmView season = ViewOfSeason(lord.realm(), id);
        season.DeleteAll<record::wardeclare>({.guildId = guild});
        for (auto* city : season.All<record::warmap>({.guildId = guild})) GiveUpCity(season, *city);
    }
}

}  // namespace dev

// Requests about cities on the war map: living there, leaving shadows, looking at other lords' teams.
#include "devserver/features/armylife.h"
#include "devserver/server.h"
#include "message/draft_war.h"
#include "devserver/features/citybattle.h"
#include "devserver/features/deeds.h"
#include "native/tags/war.h"
#include "record/season.h"
#include "record/warmap.h"
#include "row/army.h"
#include "row/player.h"
#include "rules/economy/currencytypes.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/cityattack.h"
#include "rules/war/cityshadows.h"
#include "rules/war/warrecords.h"

namespace dev {
namespace {

// The client already knows the castellan.
const OnMessage visit{MSG_TAG::War_VisitCity, [](Lord&, const TqrNetMsg&) {}};

const OnRequest settle{[](Lord& lord, const request::War_MoveCity& request) {
    auto& joiner = Joiner(lord);
    const auto& city = lord.FindOrThrow<record::warcity>({.cityId = request.cityId});
    ThrowIfRefused(WhyNotResideIn(city));
    Require(joiner.moveCdTime() <= lord.Now(), "转移冷却中");
    joiner.Set({.cityId = city.cityId(), .moveCdTime = lord.Now() + LogicGlobalDef.Int("War_CityMoveTime")});
}};

// ---- shadows

const OnMessage cast{MSG_TAG::War_CityShadowCreate, [](Lord& lord, const TqrNetMsg& request) {
    request.ReadLLong();
    const int64_t city = request.ReadLLong();
    request.ReadLLong();  // the shadow's place, which follows from the team's
    const auto& team = lord.FindOrThrow<record::team>({.dataId = request.ReadLLong()});
    CityShadows shadows(city);
    shadows.Count();
    Require(lord.FindOrThrow<record::wartime>().warStatus() == SeasonStage::First, "灭国阶段无法施放幻影");
    ThrowIfRefused(shadows.WhyNotAddShadow(team));
    const script::Table level = War().GetWarCityBuildingPowerTmpl(city);
    Pay(lord, {{DROP_TYPE::Currency, CURRENCY_TYPE::Silver, level.Number("shadowSilver")}});
    const int64_t army = lord.Add<row::dsArmy>({.armyPlayerId = lord.playerId()}).id();
    AddTeamCopy(lord, army, shadows.PlaceForShadow(team), lord, team);
    lord.Add<record::warcityshadow>({.warPlayerId = lord.playerId(), .cityId = city, .dsArmyId = army});
    EarnSeasonDevotion(lord, level.Int("rewardCountryDevote"), city);
    lord.Reply(request, "");
}};

const OnRequest dispel{[](Lord& lord, const request::War_CityShadowDestroy& request) {
    const int64_t city = request.city, place = request.place;
    for (auto* shadow : lord.All<record::warcityshadow>({.cityId = city}))
        if (lord.FindOne<row::dsArmyteam>({.pos = place, .armyId = shadow->dsArmyId()})) {
            DeleteShadow(lord, *shadow);
            return;
        }
    Require(false, "幻影不存在");
}};

const OnLeaveWar vanish{[](Lord& lord) {
    for (auto* shadow : lord.All<record::warcityshadow>()) DeleteShadow(lord, *shadow);
}};

// ---- another lord's teams

const OnMessage visitArmy{MSG_TAG::War_VisitJoinerArmy, [](Lord& lord, const TqrNetMsg& request) {
    Lord& other = lord.realm().FindOrThrow(request.ReadLLong());
    for (const char* former : {"visittempplayer", "visitteam", "visitteamsoldier"}) lord.DeleteAll(former);
    const auto& player = other.FindOrThrow<record::player>();
    const row::dsplayerinfo& profile = Profile(other);
    const int64_t shown =
        lord.Add<record::visittempplayer>(
                {.countryId = profile.countryId(), .level = player.level(), .name = player.name()})
            .id();
    for (const auto* team : other.All<record::team>()) {
        const auto* hero = other.Find<record::hero>(team->heroId());
        if (!hero) continue;
        const int64_t copy = lord.Add<record::visitteam>({.pId = shown,
                                                          .teamPos = team->pos(),
                                                          .heroTmplId = hero->tmplId(),
                                                          .heroStar = hero->star(),
                                                          .heroLevel = hero->level()})
                                 .id();
        for (const auto* stack : other.All<record::teamsoldier>({.teamId = team->id()}))
            lord.Add<record::visitteamsoldier>({.teamId = copy,
                                                .pos = stack->pos(),
                                                .tmplId = stack->tmplId(),
                                                .level = stack->level(),
                                                .star = StarsOfSoldier(other, stack->tmplId()),
                                                .amount = stack->amount()});
    }
    lord.Reply(request, "");
}};

}  // namespace

void DeleteShadow(Lord& lord, record::warcityshadow& shadow) {
    RemoveArmy(lord, shadow.dsArmyId());
    lord.Delete(shadow);
}

}  // namespace dev

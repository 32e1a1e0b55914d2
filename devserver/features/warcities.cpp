// Requests about cities on the war map: living there, leaving shadows, looking at other lords' teams.
#include "config/warmap.h"
#include "devserver/features/armylife.h"
#include "devserver/features/citybattle.h"
#include "devserver/features/deeds.h"
#include "devserver/server.h"
#include "message/warmap.h"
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
const OnRequest visit{[](Lord&, const request::War_VisitCity&) {}};

const OnRequest settle{[](Lord& lord, const request::War_MoveCity& request) {
    auto& joiner = Joiner(lord);
    const auto& city = lord.FindOrThrow<record::warcity>({.cityId = request.cityId});
    ThrowIfRefused(WhyNotResideIn(city));
    Require(joiner.moveCdTime() <= lord.Now(), "转移冷却中");
    joiner.Set({.cityId = city.cityId(), .moveCdTime = lord.Now() + LogicGlobalDef.Int("War_CityMoveTime")});
}};

// ---- shadows

const OnRequest cast{[](Lord& lord, const request::War_CityShadowCreate& request) {
    const int64_t city = request.cityId;
    const auto& team = lord.FindOrThrow<record::team>({.dataId = request.teamId});
    CityShadows shadows(city);
    shadows.Count();
    Require(lord.FindOrThrow<record::wartime>().warStatus() == SeasonStage::First, "灭国阶段无法施放幻影");
    ThrowIfRefused(shadows.WhyNotAddShadow(team));
    const config::citylevel level = War().GetWarCityBuildingPowerTmpl(city);
    Pay(lord, {{DROP_TYPE::Currency, CURRENCY_TYPE::Silver, level.shadowSilver()}});
    const int64_t army = lord.Add<row::dsArmy>({.armyPlayerId = lord.playerId()}).id();
    AddTeamCopy(lord, army, shadows.PlaceForShadow(team), lord, team);
    lord.Add<record::warcityshadow>({.warPlayerId = lord.playerId(), .cityId = city, .dsArmyId = army});
    EarnSeasonDevotion(lord, level.rewardCountryDevote(), city);
}};

const OnRequest dispel{[](Lord& lord, const request::War_CityShadowDestroy& request) {
    for (auto* shadow : lord.All<record::warcityshadow>({.cityId = request.cityId}))
        if (lord.FindOne<row::dsArmyteam>({.pos = request.pos, .armyId = shadow->dsArmyId()})) {
            DeleteShadow(lord, *shadow);
            return;
        }
    Require(false, "幻影不存在");
}};

const OnLeaveWar vanish{[](Lord& lord) {
    for (auto* shadow : lord.All<record::warcityshadow>()) DeleteShadow(lord, *shadow);
}};

// ---- another lord's teams

const OnRequest visitArmy{[](Lord& lord, const request::War_VisitJoinerArmy& request) {
    Lord& other = lord.realm().FindOrThrow(request.playerId);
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
}};

}  // namespace

void DeleteShadow(Lord& lord, record::warcityshadow& shadow) {
    RemoveArmy(lord, shadow.dsArmyId());
    lord.Delete(shadow);
}

}  // namespace dev

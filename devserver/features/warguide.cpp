// The war's tutorial: the capital is defended, then small cities are taken, and finally a large one.
#include "config/warmap.h"
#include "devserver/economy.h"
#include "devserver/features/citybattle.h"
#include "devserver/features/tasks.h"
#include "devserver/features/warseason.h"
#include "devserver/features/wartutorial.h"
#include "message/season.h"
#include "record/guide.h"
#include "record/player.h"
#include "record/season.h"
#include "record/warmap.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/guidewarmgr.h"

namespace dev {
namespace {

constexpr int64_t enemies = 1 << 6;  // the bit of `attackCountry` for attackers without a country

int64_t Capital() { return LogicGlobalDef.List("War_Guide_city_list").Int(6); }

int64_t CounterpartCity(RealmView& world, int64_t city, bool isLesson) {
    const auto* joiner = world.FindOne<record::warjoiner>();
    if (!joiner) return 0;
    const script::Table lessons = LogicGlobalDef.List("War_Guide_city_list"),
                        cities = LogicGlobalDef.List("War_Guide_city_mapping").Sub(joiner->countryId());
    const script::Table &from = isLesson ? lessons : cities, &to = isLesson ? cities : lessons;
    for (int i = 1; i <= from.Length(); ++i)
        if (from.Int(i) == city) return to.Int(i);
    return 0;
}

const OnRequest start{[](Lord& lord, const request::WarGuide_Start&) {
    auto& defence = lord.FindOrThrow<record::warguide>();
    if (defence.time() == 0) defence.Set({.time = lord.Now()});
}};

constexpr int64_t devotion = 100;  // enough for a fief in the capital

void EndDefence(RealmView& lord) {
    if (auto* defence = lord.FindOne<record::warguide>()) {
        lord.FindOrThrow<record::warjoiner>().Add({.devote = devotion});
        lord.Delete(*defence);
    }
    if (auto* capital = lord.FindOne<record::warcity>({.cityId = Capital()}))
        capital->Set({.attackCountry = 0});
}

const OnRequest end{[](Lord& lord, const request::WarGuide_End&) { EndDefence(lord); }};

// Gives the devotion for the first fief again to a lord who joins another season
// without having taken that fief.
const OnJoinWar remember{[](Lord& lord) {
    constexpr int64_t defence = 50101, fief = 50102, itsBuilding = 50103;
    if (lord.FindOne<record::warguide>()) return;
    for (const int64_t task : {defence, fief, itsBuilding})
        if (lord.FindOne<record::task>({.tmplId = task}))
            lord.FindOrThrow<record::warjoiner>().Add({.devote = devotion});
}};

// SendHelp() has already sent the army.
const OnRequest help{[](Lord&, const request::War_Guide_DispatchNpcArmy&) {}};

const OnChange finish{[](Lord& lord) {
    RealmView& world = lord;
    auto& player = world.FindOrThrow<record::player>();
    const auto* joiner = world.FindOne<record::warjoiner>();
    const auto* big = world.FindOne<record::warcity>({.cityId = WarTutorial().getBigGuideCityId()});
    if (player.warGuide() != TutorialState::Running || !joiner || !big ||
        big->countryId() != joiner->countryId())
        return;
    player.Set({.warGuide = TutorialState::IntroductionDue});
    BeginCountrysTasks(lord);
}};

const OnRequest abandon{[](Lord& lord, const request::War_Guide_OverWarGuide&, AfterReply& after) {
    EndDefence(lord);
    EndTutorial(lord);
    after = [&lord] {
        if (lord.FindOne<record::warjoiner>()) BeginCountrysTasks(lord);
    };
}};
const OnRequest introduce{[](Lord& lord, const request::War_Guide_StartWatch&) {
    lord.FindOrThrow<record::player>().Set({.warGuide = TutorialState::IntroductionSeen});
}};
const OnRequest introduced{[](Lord& lord, const request::War_Guide_OverWatch&) { EndTutorial(lord); }};
const OnRequest camera{[](Lord& lord, const request::War_Guide_OverCameraGuide&) {
    lord.FindOrThrow<record::player>().Set({.warGuideCamera = 1});
}};

}  // namespace

int64_t RealCity(RealmView& world, int64_t city) {
    const int64_t real = CounterpartCity(world, city, true);
    return real ? real : city;
}
int64_t TutorialCityAt(RealmView& world, int64_t realCity) { return CounterpartCity(world, realCity, false); }

void SendHelp(RealmView& lord, const record::warcity& city) {
    if (city.cityId() != WarTutorial().getBigGuideCityId() || IsTutorialOver(lord)) return;
    for (const config::garrisonteam& row : Config<config::capitaldefence>().Sub(1).helpArmy().Rows())
        for (int64_t left = row.amount(); left > 0; --left)
            AddGuards(lord, city, row.teamId(), false, lord.FindOrThrow<record::warjoiner>().countryId());
}

bool IsTutorialOver(RealmView& world) {
    return world.FindOrThrow<record::player>().warGuide() != TutorialState::Running;
}
void EndTutorial(Lord& lord) { lord.FindOrThrow<record::player>().Set({.warGuide = TutorialState::Over}); }

bool CountsForTasks(RealmView& world, const Row& row) {
    return row.tag() != "warcity" || RealCity(world, row.Int("cityId")) != row.Int("cityId");
}

void BeginTutorial(Lord& lord, int64_t country) {
    RealmView& world = lord;
    const script::Table lessons = LogicGlobalDef.List("War_Guide_city_list"),
                        rows = LogicGlobalDef.List("War_Guide_citys");
    for (int i = 1; i <= lessons.Length(); ++i) {
        const int64_t city = lessons.Int(i);
        const bool isOwn = i == 1 || city == Capital();
        world.Add<record::warcity>({Room::Lord, lord.playerId()},
                                   {.cityId = city,
                                    .countryId = isOwn ? country : 0,
                                    .attackCountry = city == Capital() ? enemies : 0,
                                    .durable = rows.Sub(city).Int("durable"),
                                    .npcDefAmt = 4});
    }
    world.Add<record::warguide>({.time = 0});
    for (const auto* army : world.All<record::wararmy>({.armyPlayerId = lord.playerId()}))
        world.Add(tutorialArmy, {{"teamId", army->teamId()},
                                 {"armyPlayerId", lord.playerId()},
                                 {"heroTmplId", army->heroTmplId()},
                                 {"cityId", Capital()}});
}

}  // namespace dev

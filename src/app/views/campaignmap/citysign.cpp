#include "app/views/campaignmap/citysign.h"

#include "app/controls/listening.h"
#include "app/controls/portraitutil.h"
#include "app/controls/timeutil.h"
#include "app/models/campaignmap/campaigncourse.h"
#include "rules/clock/servertime.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/guidewarmgr.h"

using namespace engine;

void CitySign::Show(const char* order) const {
    SetSkeletonAnima(*ndSign, *order ? "skeleton/war/warordersign" : "", order);
}

void CitySign::Refresh(int64_t id) {
    constexpr const char* switching = "AssembleSignSwitch";
    const RecordPtr country = War().Country(), city = War().City(id);
    if (!country || !city) return;
    const int64_t now = ServerTime(), marked = country->Int("signCityTime");
    const int64_t markEnd = marked ? marked + LogicGlobalDef.Int("War_WarCitySignCityTime") : 0,
                  assemblyEnd = country->Int("assembleEndTime");
    const bool isMarked = country->Int("signCityId") == id,
               assembles = country->Int("assembleCityId") == id && now < assemblyEnd,
               isMarkedNow = isMarked && now < markEnd;
    removeEnterFrame(node_, switching);
    StopTimeCountDown(*ndSign);
    StopTimeCountDown(*lySign);
    const bool shows = !WarTutorial().isGuide && (isMarkedNow || assembles);
    lySign->SetVisible(shows);
    if (!shows) return Show("");

    const bool isOwn = city->Int("countryId") == War().CountryId();
    const char* order = isOwn ? "blue" : "red";
    if (assembles && isMarked)  // alternates between both signs
        addEnterFrame(node_, switching, [this, order, seconds = 0., shown = -1](double elapsed) mutable {
            seconds += elapsed;
            if (const int turn = static_cast<int>(seconds) % 2; std::exchange(shown, turn) != turn)
                Show(turn == 0 ? order : "jijie");
        });
    else
        Show(assembles ? "jijie" : order);
    const auto again = [this, id] { Refresh(id); };
    if (assembles) SetTimeCountDown(*ndSign, {}, assemblyEnd, again);
    if (isMarkedNow) SetTimeCountDown(*lySign, {}, markEnd, again);
    lySign->OnClick([id, isOwn] {
        namespace Opt = CITY_OPT_TYPE;
        const RecordPtr target = War().City(id);
        if (!target) return;
        Campaign().triggerWarCityOpt(!isOwn                         ? Opt::MOVEARMYATK
                                     : target->Int("attackCountry") ? Opt::MOVEARMYDEF
                                                                    : Opt::MOVEARMY,
                                     id);
    });
}

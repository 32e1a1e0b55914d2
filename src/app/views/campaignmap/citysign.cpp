#include "app/views/campaignmap/citysign.h"

#include "app/controls/listening.h"
#include "app/controls/portraitutil.h"
#include "app/models/campaignmap/campaigncourse.h"
#include "record/country.h"
#include "record/warmap.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/guidewarmgr.h"
#include "rules/war/markedcity.h"
#include "rules/war/officemgr.h"

using namespace engine;

void CitySign::Show(const char* order) const {
    SetSkeletonAnima(*ndSign, *order ? "skeleton/war/warordersign" : "", order);
}

void CitySign::Refresh(int64_t id) {
    constexpr const char* switching = "AssembleSignSwitch";
    const auto country = War().Country();
    const auto city = War().City(id);
    if (!country || !city) return;
    const MarkedCity mark(*country);
    const bool isMarked = mark.city == id, assembles = Offices().isAssembleCity(id);
    removeEnterFrame(node_, switching);
    const bool shows = !WarTutorial().isGuide && (assembles || (isMarked && mark.IsStillMarked()));
    lySign->SetVisible(shows);
    if (!shows) return Show("");

    const bool isOwn = city->countryId() == War().CountryId();
    const char* order = isOwn ? "blue" : "red";
    if (assembles && isMarked)  // alternates between both signs
        addEnterFrame(node_, switching, [this, order, seconds = 0., shown = -1](double elapsed) mutable {
            seconds += elapsed;
            if (const int turn = static_cast<int>(seconds) % 2; std::exchange(shown, turn) != turn)
                Show(turn == 0 ? order : "jijie");
        });
    else
        Show(assembles ? "jijie" : order);
    lySign->OnClick([id, isOwn] {
        namespace Opt = CITY_OPT_TYPE;
        const auto target = War().City(id);
        if (!target) return;
        Campaign().triggerWarCityOpt(!isOwn                    ? Opt::MOVEARMYATK
                                     : target->attackCountry() ? Opt::MOVEARMYDEF
                                                               : Opt::MOVEARMY,
                                     id);
    });
}

#include "app/views/worldmap/ui/countrybanners.h"

#include "app/controls/binding.h"
#include "app/controls/timeutil.h"
#include "app/models/campaignmap/campaigncourse.h"
#include "app/models/campaignmap/warentry.h"
#include "app/models/guide/guidemgr.h"
#include "record/country.h"
#include "record/player.h"
#include "rules/clock/servertime.h"
#include "rules/clock/timetexts.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/guidewarmgr.h"

CountryBanners::CountryBanners(const Parts& parts) : parts_(parts) {
    parts_.transfer.OnClick(
        [this] { CheckHaveCountry(parts_.transfer, [this] { doEnterWorld(parts_.transfer); }); });
    parts_.assemble.OnClick([this] { Assemble(); });
}

void CountryBanners::Refresh(bool isOnWarMap) {
    isOnWarMap_ = isOnWarMap;
    parts_.transfer.SetVisible(!isOnWarMap && IsFuncOpen(GuideMgr::FuncDef_Transport));
    parts_.event.SetVisible(War().GetCurWarActivityType() > 0);
    ShowInspiration();
    ShowOrders();
}

// Shows the bonus from all players who inspire the country, and the time until the first of them stops.
void CountryBanners::ShowInspiration() {
    constexpr int eachGives = 20;
    int64_t count = 0, first = 0;
    if (War().Profile())
        for (const auto& inspiration : AllRecords<record::warCountryInspire>()) {
            const int64_t end = inspiration->endTime();
            if (IsInFuture(end)) first = count++ ? std::min(first, end) : end;
        }
    parts_.inspire.SetVisible(count > 0);
    parts_.grounds.ShowOnly(count > 0 ? 2 : 1);
    if (count == 0) return StopTimeCountDown(parts_.inspire);
    SetTimeCountDown(parts_.inspire, {}, first, nullptr, [this, count](int64_t left) {
        SetLocalString(parts_.inspireText, count * eachGives,
                       FormatTime(GetDesc("%.2mm分%.2ss秒"), std::max<int64_t>(0, left)));
    });
}

void CountryBanners::ShowOrders() {
    const auto country = OneRecord<record::warcountry>({.countryId = War().CountryId()});
    const auto player = OneRecord<record::player>();
    const int64_t end = country ? country->assembleEndTime() : 0;
    const bool calls = country && player && !isOnWarMap_ && !WarTutorial().isGuide &&
                       player->warGuide() >= TutorialState::Over && country->assembleCityId() != 0 &&
                       IsInFuture(end);
    parts_.orders.SetVisible(calls);
    if (calls)
        SetTimeCountDown(parts_.assembleTime, {}, end);
    else
        StopTimeCountDown(parts_.assembleTime);
}

// Opens the war map at the city, and there the choice of teams to send.
void CountryBanners::Assemble() {
    const auto country = OneRecord<record::warcountry>({.countryId = War().CountryId()});
    const int64_t city = country ? country->assembleCityId() : 0;
    if (!city) return;
    EnterWar(Callback([city] { Campaign().ShowCity(city); }),
             Callback([city] { Campaign().triggerWarCityOpt(CITY_OPT_TYPE::MOVEARMY, city); }));
}

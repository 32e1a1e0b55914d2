#include "app/views/war/outcome.h"

#include "app/controls/binding.h"
#include "app/controls/portraitutil.h"
#include "app/controls/rowplaces.h"
#include "app/views/base/animationutil.h"
#include "app/views/war/citylooks.h"
#include "config/warmap.h"
#include "record/warmap.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"

Outcome::Outcome(Scope& view)
    : ndEmblem(view, "ndEmblem"),
      ndCelebration_(view, "ndCelebration"),
      imgPlain_(view, "imgPlain"),
      lbOutcome_(view, "lbOutcome") {}

void Outcome::Show(bool isSuccess, const std::string& title) {
    constexpr double ribbonUnrolls = 0.4;
    lbOutcome_->SetText(GetDesc(title));
    imgPlain_->SetVisible(!isSuccess);
    if (!isSuccess) return;
    Celebrate(*ndCelebration_, "triumph");
    PopIn(*ndEmblem, ribbonUnrolls);
}

CityOutcome::CityOutcome(Scope& view)
    : Outcome(view),
      ndFlag_(view, "ndFlag"),
      lbCityName_(view, "lbCityName"),
      lbWinCountryName_(view, "lbWinCountryName") {}

void CityOutcome::ShowCity(int64_t city) {
    const auto record = War().City(city);
    const int64_t holder = record ? record->countryId() : 0;
    const config::warcity row = War().GetWarMapTmpl(city);
    SetLocalString(*lbCityName_, row ? GetDesc(row.name()) : "");
    SetIcon(*ndFlag_, "nation/flag" + std::to_string(holder));
    SetLocalString(*lbWinCountryName_, War().GetHomePlaceName(holder));
    AvoidOverlap(*lbWinCountryName_, *lbCityName_);
    ShowCityPicture(*ndEmblem, city);
}

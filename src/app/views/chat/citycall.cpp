#include "app/views/chat/citycall.h"

#include "app/controls/binding.h"
#include "app/controls/feedback.h"
#include "app/controls/portraitutil.h"
#include "app/models/campaignmap/campaigncourse.h"
#include "app/views/campaignmap/cityoption.h"
#include "config/country.h"
#include "config/warmap.h"
#include "record/country.h"
#include "record/player.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/guidewarmgr.h"
#include "rules/war/officemgr.h"

CityCall::CityCall(const record::warcountry& country)
    : MarkedCity(country), caller(country.signPlayerName()), office(country.signPlayerServantTmplId()) {
    if (const config::warcity tmpl = War().GetWarMapTmpl(city)) name = GetDesc(tmpl.name());
}

namespace {
PtrTo<record::warcountry> OwnCountry() {
    return OneRecord<record::warcountry>({.countryId = War().CountryId()});
}
}  // namespace

std::optional<CityCall> CurrentCityCall() {
    const auto country = OwnCountry();
    const auto player = OneRecord<record::player>();
    if (!country || !player || player->warGuide() == TutorialState::Running ||
        !MarkedCity(*country).IsStillMarked())
        return std::nullopt;
    CityCall call(*country);
    return call.name.empty() ? std::nullopt : std::optional(call);
}

void FollowCityCall(int64_t city) {
    Campaign().GoToCity(city, [](const ViewPtr& opened) {
        const auto country = OwnCountry();
        if (!country) return;
        const bool own = MarkedCity(*country).isOwn;
        HighlightOption(opened, own ? CityOptionButton::Dispatch : CityOptionButton::Fight);
        FloatMsg(own ? "响应国王号令，派遣部队守下该城！" : "响应国王号令，派遣部队夺下该城！", false);
    });
}

bool CityCallBanner::Show(const script::Function& closeChat) {
    const auto call = CurrentCityCall();
    const config::office office = call ? Offices().getOfficeTmpl(call->office) : nullptr;
    ndTop_->SetVisible(static_cast<bool>(office));
    if (!office) return false;
    SetLocalString(*filterName_, call->caller);
    SetIcon(*icon_, "nation/servant" + office.icon());
    atkDesc_->SetVisible(!call->isOwn);
    defDesc_->SetVisible(call->isOwn);
    SetLocalString(*atkName_, call->name);
    SetLocalString(*defName_, call->name);
    btnMove_->OnClick([closeChat, city = call->city] {
        FollowCityCall(city);
        if (closeChat) closeChat();
    });
    return true;
}

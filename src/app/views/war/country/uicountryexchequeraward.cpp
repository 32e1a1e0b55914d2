#include "app/controls/binding.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/layoutlook.h"
#include "app/controls/popup.h"
#include "app/controls/portraitutil.h"
#include "app/controls/timeutil.h"
#include "config/country.h"
#include "engine/richtext.h"
#include "engine/text.h"
#include "record/country.h"
#include "rules/clock/servertime.h"
#include "rules/tables/localization.h"
#include "rules/war/countryresourcemgr.h"

using namespace engine;

namespace {

// Shows what a resource city yields, and when.
class UICountryExchequerAward final : public ViewBase {
    Member<Text> lbTitle{*this, "lbTitle"}, lbAmount{*this, "lbAmount"}, lbTime{*this, "lbTime"};
    Member<RichText> lbDesc{*this, "lbDesc"};
    Member<Node> ndIcon{*this, "ndIcon"};
    int64_t city = 0;

    void onCreate(CallArgs args) override {  // args: city
        city = args[0].Int();
        EnsureWrapWidth(*lbDesc);
        lbDesc->SetText(GetDesc("countryresource_award_desc"));
        Refresh();
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        auto record = Treasury().ResourceOfCity(city);
        if (!record || !IsInFuture(Treasury().PeriodsOf(*record).over)) return CloseSecondaryView(*this);
        auto [built, over] = Treasury().PeriodsOf(*record);
        bool builds = IsInFuture(built);
        lbTitle->SetText(GetDesc(builds ? "生产期" : "征收期"));
        SetLocalString(*lbTime, GetDesc(builds ? "征收期" : "国库"),
                       ClockText(SecondsUntil(builds ? built : over)));
        config::treasurykind kind = Treasury().getResourceTmpl(record->rwdParam());
        SetIcon(*ndIcon, kind ? "countryresource/" + kind.icon() : "");
        lbAmount->SetText(std::to_string(record->rwdAmount()));
    }
};

const ViewClass countryExchequerAwardView{"war.country.uicountryexchequeraward",
                                          {.layout = "ui/country/exchequer_award.csb", .popup = true},
                                          Make<UICountryExchequerAward>};

}  // namespace

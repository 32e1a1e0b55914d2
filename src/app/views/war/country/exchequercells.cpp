#include "app/views/war/country/exchequercells.h"

#include "app/controls/binding.h"
#include "app/controls/feedback.h"
#include "app/controls/portraitutil.h"
#include "app/controls/timeutil.h"
#include "app/models/campaignmap/campaigncourse.h"
#include "app/views/base/features.h"
#include "config/country.h"
#include "config/warmap.h"
#include "engine/button.h"
#include "engine/richtext.h"
#include "record/country.h"
#include "rules/clock/servertime.h"
#include "rules/economy/currencymanager.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/countryresourcemgr.h"
#include "rules/war/officemgr.h"

using namespace engine;

namespace {

// The treasury's stock of one resource.
class UICountryExchequerNode final : public ExchequerCell {
    Member<Node> ndIcon{*this, "ndIcon"};
    Member<Text> lbName{*this, "lbName"}, lbStock{*this, "lbStock"}, lbToday{*this, "lbToday"},
        lbAward{*this, "lbAward"};
    Member<Button> btAward{*this, "btAward"};

    void onUpdate(const script::Value& row) override {
        int64_t currency = row["currencyType"].Int();
        auto stock = OneRecord<record::countryresource>({.dropParam = currency});
        config::treasuryaward award = Treasury().getResourceTakeTmpl(currency);
        double held = stock ? stock->dropAmount() : 0, each = award ? award.dropAmount() : 0;
        auto show = [](Text& text, double amount) { text.SetText(script::Value(amount).Text()); };
        SetIcon(*ndIcon, "countryresource/" + row["icon"].Text());
        SetLocalString(*lbName, GetDesc(row["name"].Text()));
        show(*lbStock, held);
        show(*lbToday, stock && IsInFuture(stock->dailyTime() + 1) ? stock->dailyAmount() : 0);
        show(*lbAward, each);
        btAward->OnClick([held, each, award] {
            if (!Offices().IsKing()) return FloatMsg("只有国王才可进行封赏", false);
            if (!award || held < each) return FloatMsg("库存不足，无法封赏", false);
            OpenFeature("war.country.uicountryexchequerofficial", award);
        });
    }
};

// A line of the log, as high as its text.
class UICountryExchequerNode1 final : public ExchequerCell {
    Member<RichText> lbLine{*this, "lbLine"};

    void onUpdate(const script::Value& row) override {
        const auto& line = row.GetOrThrow<record::countryreslog>();
        auto what = [](const Localization::Pairs& pairs) -> Localization::Pairs {
            auto amount = pairs.find("dropAmount"), currency = pairs.find("dropParam");
            if (amount == pairs.end() || currency == pairs.end()) return {};
            return {
                {"dropInfo", GetDesc("{1}{2}", amount->second,
                                     Currencies().GetCurrencyName(std::atoll(currency->second.c_str())))}};
        };
        int64_t seconds = GetYMDT(line.logTime()).seconds;
        lbLine->SetText(ClockText(seconds) + localization.GetRichDesc(line.content(), what));
        constexpr float space = 10;
        Size size{getResourceNode()->GetSize().width, lbLine->GetSize().height + space};
        getResourceNode()->SetSize(size);
        SetSize(size);
    }
};

// A city that fills the treasury; a tap leads there.
class UICountryExchequerNode2 final : public ExchequerCell {
    Member<Widget> lyCity{*this, "lyCity"};
    Member<Node> ndIcon{*this, "ndIcon"}, lbBuilding{*this, "lbBuilding"},
        lbCollecting{*this, "lbCollecting"};
    Member<Text> lbName{*this, "lbName"}, lbAmount{*this, "lbAmount"}, lbTime{*this, "lbTime"};

    void onUpdate(const script::Value& row) override {
        auto city = row.As<record::resourcecity>();
        int64_t id = city->cityId();
        const config::warcity tmpl = War().GetWarMapTmpl(id);
        const config::treasurykind kind = Treasury().getResourceTmpl(city->rwdParam());
        SetLocalString(*lbName, GetDesc(tmpl.name()), tmpl.level());
        SetIcon(*ndIcon, kind ? "countryresource/" + kind.icon() : "");
        lbAmount->SetText(std::to_string(city->rwdAmount()));
        auto [built, over] = Treasury().PeriodsOf(*city);
        bool builds = IsInFuture(built);
        lbBuilding->SetVisible(builds);
        lbCollecting->SetVisible(!builds);
        SetTimeCountDown(*lbTime, {}, builds ? built : over);
        lyCity->OnClick([id] { Campaign().ShowCity(id); });
    }
};

const ViewClass kind{"war.country.uicountryexchequernode",
                     {.layout = "ui/country/exchequer_kind.csb"},
                     Make<UICountryExchequerNode>};
const ViewClass line{"war.country.uicountryexchequernode1",
                     {.layout = "ui/country/exchequer_log.csb"},
                     Make<UICountryExchequerNode1>};
const ViewClass city{"war.country.uicountryexchequernode2",
                     {.layout = "ui/country/exchequer_city.csb"},
                     Make<UICountryExchequerNode2>};

}  // namespace

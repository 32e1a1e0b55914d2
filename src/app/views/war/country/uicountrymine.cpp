#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/hintbase.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/portraitutil.h"
#include "app/controls/tab.h"
#include "app/controls/timeutil.h"
#include "app/views/base/currencywidgets.h"
#include "app/views/base/features.h"
#include "app/views/war/country/announcing.h"
#include "app/views/war/country/devotion.h"
#include "config/season.h"
#include "engine/button.h"
#include "engine/loadingbar.h"
#include "record/country.h"
#include "record/season.h"
#include "rules/economy/currencymanager.h"
#include "rules/social/writtentext.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/countrylevel.h"
#include "rules/war/fiefyields.h"

using namespace engine;

namespace {

struct Condition : Scope {
    Member<Node> imgMet{*this, "imgMet"}, imgMissing{*this, "imgMissing"};
    Member<Text> lbNeed{*this, "lbNeed"};
    void Show(int64_t needed, bool met) const {
        SetLocalString(*lbNeed, needed);
        imgMet->SetVisible(met);
        imgMissing->SetVisible(!met);
    }
};
struct Yield : Scope {
    Member<Node> ndIcon{*this, "ndIcon"};
    Member<Text> lbAmount{*this, "lbAmount"};
};

// The player's country, and what the player holds in it.
class UICountryMine final : public ViewBase {
    Member<Node> ndFlag{*this, "ndFlag"}, lySurrenderTime{*this, "lySurrenderTime"},
        lbTopLevel{*this, "lbTopLevel"}, lbNext{*this, "lbNext"}, lbNoYield{*this, "lbNoYield"};
    Member<Text> lbName{*this, "lbName"}, lbLevel{*this, "lbLevel"}, lbForce{*this, "lbForce"},
        lbDesc{*this, "lbDesc"}, lbSurrenderTime{*this, "lbSurrenderTime"}, lbTitle{*this, "lbTitle"},
        lbDevote{*this, "lbDevote"}, lbFiefs{*this, "lbFiefs"};
    Member<Widget> lyDesc{*this, "lyDesc"}, lyDevote{*this, "lyDevote"};
    Member<Button> btHintForce{*this, "btHintForce"}, btSurrender{*this, "btSurrender"},
        btBonus{*this, "btBonus"}, btForceBonus{*this, "btForceBonus"};
    Member<LoadingBar> barFiefs{*this, "barFiefs"};
    Members<Condition> lyCondition{*this, "lyCondition"};
    Members<Yield> lyYield{*this, "lyYield"};

    void onCreate(CallArgs) override {
        ShowCountry();
        ShowAnnouncement();
        lyDesc->OnClick([] {
            auto own = CampaignMapMgr::Country();
            if (own && CheckAnnounceRight())
                OpenFeature("war.country.uicountryeditdesc", TranslateServerText(own->desc()));
        });
        ShowMerits();
        ShowSurrender();
        btSurrender->OnClick([this] {
            if (!IsGray(*btSurrender)) OpenFeature("war.country.uicountrysurrender");
        });
        ShowFiefs();
        btBonus->OnClick([] { OpenFeature("war.country.uicountrysoldierbonus"); });
        static constexpr int forceBonus = 3;
        btForceBonus->OnClick([] { OpenFeature("liveness.uiliveness", forceBonus); });
        ShowForceBonus();
        SetHintString(*btHintForce, GetDesc("国家每占领一座城市，\n可以增加对应的势力值"), *btHintForce,
                      HintSide::Down);
    }

    void ShowCountry() {
        const KeepCurrent kept(*this, [this] { ShowCountry(); });
        const auto country = CampaignMapMgr::Country();
        int64_t id = CampaignMapMgr::CountryId();
        if (!id) return;  // the season has ended while the panel was open
        lbName->SetText(War().GetHomePlaceName(id));
        SetIcon(*ndFlag, "nation/flag" + std::to_string(id));
        SetLocalString(*lbForce, country ? country->force() : 0);
        CountryLevel level = country ? LevelOf(*country) : CountryLevel();
        SetLocalString(*lbLevel, GetDesc(level.now.name()), country ? country->level() : 0);
        lbTopLevel->SetVisible(level.now && !level.next);
        lbNext->SetVisible(bool(level.next));
        lyCondition[1].Root().SetVisible(bool(level.next));
        lyCondition[2].Root().SetVisible(level.next.cityLv() > 0);
        if (!level.next) return;
        lyCondition[1].Show(level.next.force(), level.HasEnoughForce(*country));
        lyCondition[2].Show(level.next.cityLv(), level.HasHighEnoughCity());
    }

    void ShowMerits() {
        const KeepCurrent kept(*this, [this] { ShowMerits(); });
        const auto joiner = CampaignMapMgr::Joiner();
        lbTitle->SetText(joiner ? War().GetCountryWorkName(joiner->workId()) : "");
        ShowDevotion(*lyDevote, *lbDevote);
    }

    void ShowAnnouncement() {
        const KeepCurrent kept(*this, [this] { ShowAnnouncement(); });
        auto country = CampaignMapMgr::Country();
        lbDesc->SetText(country ? TranslateServerText(country->desc()) : "");
    }

    void ShowForceBonus() {
        const KeepCurrent kept(*this, [this] { ShowForceBonus(); });
        ShowDot(*btForceBonus, IsHaveDot("liveness.uilivenessforcebonus"));
    }

    void ShowSurrender() {
        const KeepCurrent kept(*this, [this] { ShowSurrender(); });
        auto [allowed, time] = War().canSurrender();
        GrayNode(*btSurrender, !allowed);
        lySurrenderTime->SetVisible(!allowed && time > 0);
        SetTimeCountDown(*lbSurrenderTime, {}, time);
    }

    void ShowFiefs() {
        const KeepCurrent kept(*this, [this] { ShowFiefs(); });
        FiefYields yields = SumFiefYields();
        auto joiner = CampaignMapMgr::Joiner();
        int64_t most = joiner ? War().GetWarTitleTmpl(joiner->workId()).citypowernum() : 0;
        SetLocalString(*lbFiefs, yields.fiefs, most);
        barFiefs->SetPercent(most > 0 ? 100.f * static_cast<float>(yields.fiefs) / static_cast<float>(most)
                                      : 0);
        lbNoYield->SetVisible(yields.hourly.empty());
        auto entry = yields.hourly.begin();
        for (Yield& slot : lyYield) {
            slot.Root().SetVisible(entry != yields.hourly.end());
            if (entry == yields.hourly.end()) continue;
            SetCurrency(entry->first, static_cast<double>(entry->second), {&*slot.ndIcon, &*slot.lbAmount});
            ++entry;
        }
    }
};

const ViewClass countryMineView{
    "war.country.uicountrymine", {.layout = "ui/country/mine.csb"}, Make<UICountryMine>};

}  // namespace

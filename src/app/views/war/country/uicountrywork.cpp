#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/dotscript.h"
#include "app/controls/feedback.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/portraitutil.h"
#include "app/controls/rowplaces.h"
#include "app/controls/signalcolors.h"
#include "app/controls/tab.h"
#include "app/controls/usedplaces.h"
#include "app/views/base/features.h"
#include "app/views/war/country/devotion.h"
#include "app/views/war/country/rewardslots.h"
#include "config/season.h"
#include "engine/placement.h"
#include "message/country.h"
#include "record/country.h"
#include "record/season.h"
#include "rules/clock/servertime.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/countrylevel.h"

using namespace engine;

namespace {

config::wartitle NextTitle(int64_t title) { return War().GetWarTitles().Sub(title + 1); }

// The requirements of the next title.
struct Needs {
    int64_t level, devote;
    bool hasLevel, hasDevote;
    explicit Needs(const record::warjoiner& joiner) {
        config::wartitle title = War().GetWarTitleTmpl(joiner.workId());
        auto country = OneRecord<record::warcountry>({.countryId = joiner.countryId()});
        level = title.countrylevel(), devote = title.countrydevote();
        hasLevel = (country ? country->level() : 0) >= level;
        hasDevote = SeasonDevotion() >= devote;
    }
    bool AreMet() const { return hasLevel && hasDevote; }
};

bool CanTakeReward(const record::warjoiner& joiner) { return !IsToday(joiner.workRefreshTime()); }

struct Grant : Scope {
    Member<Text> lbValue{*this, "lbValue"};
};
struct Card : Scope {
    Member<Node> ndIcon{*this, "ndIcon"};
    Member<Text> lbName{*this, "lbName"};
    Members<Grant> lyGrant{*this, "lyGrant"};
    Members<RewardSlot> lyReward{*this, "lyReward"};

    void Show(int64_t id, const config::wartitle& title) const {
        SetLocalString(*lbName, GetDesc(title.name()), id);
        SetIcon(*ndIcon, "nation/noble" + title.icon(std::to_string(id)));
        const char* grants[] = {"citypowernum", "privatebuildlvlimit", "chariotlvlimit", "heroshadowamount",
                                "resourcetake"};
        for (int i = 1; i <= HideUnusedAndCountUsed(lyGrant, std::size(grants)); ++i)
            SetLocalString(*lyGrant[i].lbValue, title.Int(grants[i - 1]));
        const config::season season = War().GetWarCampaignTmpl();
        lyGrant[5].Root().SetVisible(season.countryResGrpId() > 0);
        ShowRewards(lyReward, ReadDrops(title.dropList()));
    }
};

// The player's title: its daily reward, and the way to the next one.
class UICountryWork final : public ViewBase {
    Member<Text> lbCountry{*this, "lbCountry"}, lbLevel{*this, "lbLevel"}, lbDevote{*this, "lbDevote"},
        lbNeedLevel{*this, "lbNeedLevel"}, lbNeedDevote{*this, "lbNeedDevote"};
    Member<Widget> lyDevote{*this, "lyDevote"};
    Member<Node> imgArrow{*this, "imgArrow"}, lyNeeds{*this, "lyNeeds"};
    Member<Button> btTake{*this, "btTake"}, btUpgrade{*this, "btUpgrade"};
    Members<Card> lyCard{*this, "lyCard"};

    Color titleColor;

    void onCreate(CallArgs) override {
        titleColor = btTake->TitleText().TextColor();
        btTake->OnClick([this] { TakeReward(); });
        btUpgrade->OnClick(
            [this] { AskServer(*this, request::War_UpgradeWarTitle(), [] { FloatMsg("提升成功", true); }); });
        Refresh();
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        auto joiner = CampaignMapMgr::Joiner();
        auto country = CampaignMapMgr::Country();
        if (!joiner) return;
        lbCountry->SetText(War().GetHomePlaceName(joiner->countryId()));
        SetLocalString(*lbLevel, country ? country->level() : 0);
        AvoidOverlap(*lbLevel, *lbCountry);
        ShowDevotion(*lyDevote, *lbDevote);

        int64_t id = joiner->workId();
        lyCard[1].Show(id, War().GetWarTitleTmpl(id));
        const config::wartitle next = NextTitle(id);
        lyCard[2].Root().SetVisible(bool(next));
        imgArrow->SetVisible(bool(next));
        if (!next) Centre(lyCard[1].Root()), Centre(*btTake);
        lyNeeds->SetVisible(bool(next));
        Needs needs(*joiner);
        btUpgrade->SetVisible(next && needs.AreMet());
        if (next) {
            lyCard[2].Show(id + 1, next);
            ShowNeed(*lbNeedLevel, needs.level, needs.hasLevel);
            ShowNeed(*lbNeedDevote, needs.devote, needs.hasDevote);
        }
        bool canTake = CanTakeReward(*joiner);
        GrayNode(*btTake, !canTake);
        btTake->SetTitle(GetDesc(canTake ? "领取奖励" : "已领取"));
        GrayNode(btTake->TitleText(), false);
        btTake->TitleText().SetSignalColor(canTake ? titleColor : unmetColor);
    }

    static void Centre(Node& node) {  // horizontally, in its parent
        Placement place = node.Attached<Placement>() ? *node.Attached<Placement>() : Placement();
        place.left = place.right = {};
        place.centerX = Length{};
        node.Place(place);
    }

    static void ShowNeed(Text& text, int64_t value, bool met) {
        SetLocalString(text, value);
        text.SetSignalColor(met ? metColor : unmetColor);
    }

    void TakeReward() {
        auto joiner = CampaignMapMgr::Joiner();
        if (!joiner || !CanTakeReward(*joiner)) return;
        config::wartitle title = War().GetWarTitleTmpl(joiner->workId());
        AskServer(*this, request::War_TakeWarTitleReward(),
                  [title] { OpenFeature("bag.uibagget", title.dropList(), GetDesc("领取成功")); });
    }
};

const ViewClass countryWorkView{
    "war.country.uicountrywork", {.layout = "ui/country/titles.csb"}, Make<UICountryWork>};
const ViewDot countryWorkDot{"war.country.uicountrywork", [] {
                                 auto joiner = CampaignMapMgr::Joiner();
                                 if (!joiner) return false;
                                 return CanTakeReward(*joiner) ||
                                        (NextTitle(joiner->workId()) && Needs(*joiner).AreMet());
                             }};
const DotModule<"war.country.uicountrywork"> countryWorkModule{"UICountryWork", "IsDot"};

}  // namespace

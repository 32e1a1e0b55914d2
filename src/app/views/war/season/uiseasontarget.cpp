#include "app/controls/app.h"
#include "app/controls/binding.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/layoutlook.h"
#include "app/controls/listening.h"
#include "app/controls/rowplaces.h"
#include "app/controls/timeutil.h"
#include "app/views/base/features.h"
#include "app/views/war/citylooks.h"
#include "app/views/war/country/rewardslots.h"
#include "app/views/war/season/devotionranking.h"
#include "app/views/war/season/seasonpanel.h"
#include "config/season.h"
#include "config/warmap.h"
#include "engine/button.h"
#include "engine/loadingbar.h"
#include "record/player.h"
#include "record/season.h"
#include "record/warmap.h"
#include "rules/clock/servertime.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/countrylevel.h"
#include "rules/war/seasonranks.h"
#include "rules/war/seasonscore.h"
#include "rules/war/warrecords.h"

using namespace engine;
using script::Table;

namespace {

// The season's present goal. Each stage has its own layout.
class StageTarget final : public ViewBase {
    Member<Text> lbSeason{*this, "lbSeason"};
    Members<RewardSlot> lyReward{*this, "lyReward"};
    Maybe<Text> lbCity{*this, "lbCity"}, lbOwner{*this, "lbOwner"}, lbStatus{*this, "lbStatus"},
        lbStatusTime{*this, "lbStatusTime"}, lbNote{*this, "lbNote"};
    Maybe<Node> ndCity{*this, "ndCity"}, lyStatus{*this, "lyStatus"};
    Maybe<Button> btGo{*this, "btGo"}, btReward{*this, "btReward"};

    script::Function close;

    void onCreate(CallArgs args) override {  // args: layout, function that closes the panel around this view
        createResourceNode(args[0].Text());
        BindLayout();
        close = args[1].AsFunction();
        Refresh();
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        lbSeason->SetText(SeasonName());
        const auto season = War().Season();
        season && season->warStatus() == SeasonStage::Second ? ShowDevotionReward() : ShowTarget();
    }

    void ShowTarget() {
        const config::seasontarget target = War().GetWarStatusConfig();
        const auto season = War().Season();
        if (!target || !season) return;
        int64_t id = target.middleCityId();
        config::warcity city = War().GetWarMapTmpl(id);
        if (city) SetLocalString(*lbCity, GetDesc(city.name()), city.level());
        ShowCityPicture(*ndCity, id);
        ShowRewards(lyReward, ReadDrops(target.secdropList()));
        btGo->OnClick([this, id] { ShowOnWarMap(id, close); });

        const auto record = CampaignMapMgr::City(id);
        lyStatus->SetVisible(record != nullptr);
        if (!record) return;
        const int64_t owner = record->countryId(), safeEnd = record->safeEndTime();
        lbOwner->SetText(War().GetHomePlaceName(owner));
        lyStatus->SetVisible(owner > 0 || IsInFuture(safeEnd));
        lbStatus->SetText(GetDesc(owner > 0 ? "占领中" : "免战中"));
        AvoidOverlap(*lyStatus, *lbOwner);
        AvoidOverlap(*lbStatusTime, *lbStatus);
        if (owner > 0) {  // shows how long the city has been held
            int64_t needed = target.occupyTime(1800);
            SetTimeCountDown(
                *lbStatusTime,
                [needed](int64_t left) { return ClockText(std::max<int64_t>(0, needed - left)); },
                season->warTargetEndTime());
        } else if (IsInFuture(safeEnd)) {
            SetTimeCountDown(
                *lbStatusTime,
                [](int64_t left) { return DescTime("ddhhmmss", left, {.skipZero = true, .maxUnits = 3}); },
                safeEnd);
        }
    }

    void ShowDevotionReward() {
        constexpr int rewarded = 1000;
        SetLocalString(*lbNote, rewarded);
        ShowRewards(lyReward, DevotionRewards(DevotionRanking::Season, 1));
        BindFeature(*btReward, "war.warrank.uirankingcity");
    }
};

class UISeasonTarget final : public ViewBase {
    Member<Node> lyScore{*this, "lyScore"}, ndStage{*this, "ndStage"};
    Member<Text> lbLevelName{*this, "lbLevelName"}, lbScore{*this, "lbScore"},
        lbNextLevel{*this, "lbNextLevel"}, lbTime{*this, "lbTime"}, lbCountryRank{*this, "lbCountryRank"},
        lbDevoteRank{*this, "lbDevoteRank"};
    Member<LoadingBar> barScore{*this, "barScore"};
    Member<Button> btScore{*this, "btScore"}, btInfo{*this, "btInfo"}, btCountryRank{*this, "btCountryRank"},
        btDevoteRank{*this, "btDevoteRank"};
    DevotionRanking ranking{DevotionRanking::Season};
    std::string stageLayout;
    script::Function close;

    void onCreate(CallArgs args) override {  // args: function that closes the panel around this view
        close = args[0].AsFunction();
        BindFeature(*btInfo, "war.season.uiseasontargetnew");
        BindFeature(*btCountryRank, "war.season.uiseasoncountryrank");
        btScore->OnClick([this] { OpenHint(*btScore, HintSide::Down, "hint.hintplayerseaonscore"); });
        btDevoteRank->OnClick([this] { ranking.OpenFullRanking(); });
        ShowScore();
        ShowStage();
        ShowCountryRank();
        ShowDevoteRank();
        // ShowDevoteRank() requests a new ranking if the current one is outdated.
        ListenPlayerDataChange(*this, {"warjoiner"}, [this] { ShowDevoteRank(); });
    }

    void ShowScore() {
        const KeepCurrent kept(*this, [this] { ShowScore(); });
        auto profile = CampaignMapMgr::Profile();
        lyScore->SetVisible(profile != nullptr);
        if (!profile) return;
        SeasonScore season(*profile);
        lbLevelName->SetText(season.LevelName(*profile));
        barScore->SetPercent(season.Percent());
        if (season.maximum)
            SetLocalString(*lbScore, season.score, season.maximum);
        else
            SetLocalString(*lbScore, "-", "-");
        lbNextLevel->SetVisible(season.maximum && season.score >= season.maximum && !season.nextOpen);
        SetLocalString(*lbNextLevel, season.missingPlayers);
    }

    static std::string LayoutOf(const record::wartime& season) {
        constexpr int64_t withoutFalls = 3;
        int64_t stage = season.warStatus() == SeasonStage::Second ? SeasonStage::Second : SeasonStage::First;
        if (const config::season campaign = War().GetWarCampaignTmpl();
            stage == SeasonStage::First && campaign && campaign.noCountryDead() == 1)
            stage = withoutFalls;
        return "ui/campaign_battle/nation_season_target_" + std::to_string(stage) + ".csb";
    }

    void ShowStage() {
        const KeepCurrent kept(*this, [this] { ShowStage(); });
        const auto season = War().Season();
        const std::string layout = season ? LayoutOf(*season) : "";
        if (std::exchange(stageLayout, layout) != layout) {
            ndStage->RemoveAllChildren();
            if (season) PutInto(*ndStage, AppStatic->createView("war.season.stage", layout, close));
        }
        if (!season) return lbTime->SetText("");  // the season has ended while the page was open
        SetTimeCountDown(
            *lbTime,
            [](int64_t left) { return DescTime("ddhhmmss", left, {.skipZero = true, .maxUnits = 3}); },
            season->endTime());
    }

    void ShowCountryRank() {
        const KeepCurrent kept(*this, [this] { ShowCountryRank(); });
        auto joiner = CampaignMapMgr::Joiner();
        lbCountryRank->SetText(std::to_string(joiner ? RankOf(SeasonCountries(), joiner->countryId()) : 0));
    }

    void ShowDevoteRank() {
        auto show = [this] {
            lbDevoteRank->SetText(ranking.OwnRank() ? std::to_string(ranking.OwnRank()) : "100+");
        };
        show();
        ranking.Refresh(*this, show);
    }
};

const ViewClass stage{"war.season.stage", {}, Make<StageTarget>};
const ViewClass seasonTargetView{"war.season.uiseasontarget",
                                 {.layout = "ui/campaign_battle/nation_season_target.csb"},
                                 Make<UISeasonTarget>};

}  // namespace

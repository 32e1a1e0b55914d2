#include "app/controls/binding.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/nexttime.h"
#include "app/controls/portraitutil.h"
#include "app/controls/qualityutil.h"
#include "app/controls/timeutil.h"
#include "app/controls/usedplaces.h"
#include "app/views/war/country/rewardslots.h"
#include "app/views/war/season/devotionranking.h"
#include "config/heroes.h"
#include "engine/button.h"
#include "record/season.h"
#include "rules/clock/servertime.h"
#include "rules/hero/heromanager.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"

using namespace engine;
using script::Table;
using script::Value;

namespace {

struct HeroSlot : Scope {
    Member<Node> ndHead{*this, "ndHead"}, imgQuality{*this, "imgQuality"}, lyStar{*this, "lyStar"};
    Member<Text> lbStar{*this, "lbStar"};

    void Show(const Table& hero) const {
        config::hero tmpl = hero ? Heroes().GetHeroTemplate(hero.Int("tmplId")) : nullptr;
        Root().SetVisible(bool(tmpl));
        if (!tmpl) return;
        SetQuality(*imgQuality, tmpl.quality());
        SetIcon(*ndHead, "head/" + tmpl.icon());
        lyStar->SetVisible(hero.Int("star") > 0);
        lbStar->SetText(std::to_string(hero.Int("star")));
    }
};

struct Leader : Scope {
    Member<Node> ndRank{*this, "ndRank"};
    Member<Text> lbName{*this, "lbName"}, lbDevote{*this, "lbDevote"};
    PlacesInOrder<HeroSlot> lyHero{*this, "lyHero"};
    Members<RewardSlot> lyReward{*this, "lyReward"};

    void Show(const Value& row) const {
        int64_t rank = row["rank"].Int();
        SetIcon(*ndRank, "nation/rank" + std::to_string(rank));
        SetLocalString(*lbName, row["name"], row["level"]);
        SetLocalString(*lbDevote, row["devote"]);
        Table heroes = row["heroAry"].AsTable();
        for (int i = 1; i <= lyHero.Count(); ++i) lyHero[i].Show(heroes ? heroes.Sub(i) : nullptr);
        ShowRewards(lyReward, DevotionRewards(DevotionRanking::Day, rank));
    }
};

class UISeasonDailyRank final : public ViewBase {
    PlacesInOrder<Leader> lyLeader{*this, "lyLeader"};
    Members<RewardSlot> lyOwnReward{*this, "lyOwnReward"};
    Member<Text> lbTime{*this, "lbTime"}, lbOwnRank{*this, "lbOwnRank"}, lbOwnDevote{*this, "lbOwnDevote"};
    Member<Button> btAll{*this, "btAll"};
    DevotionRanking ranking{DevotionRanking::Day};

    void onCreate(CallArgs) override {
        btAll->OnClick([this] { ranking.OpenFullRanking(); });
        Refresh();
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        constexpr int closing = 22, unranked = 101;
        ranking.Refresh(*this, [this] { Refresh(); });
        int64_t own = ranking.OwnRank();
        auto joiner = CampaignMapMgr::Joiner();
        lbOwnRank->SetText(own ? std::to_string(own) : GetDesc("未上榜"));
        lbOwnDevote->SetText(std::to_string(joiner ? joiner->devote() : 0));
        ShowRewards(lyOwnReward, DevotionRewards(DevotionRanking::Day, own ? own : unranked));
        for (int i = 1; i <= lyLeader.Count(); ++i) {
            bool used = static_cast<size_t>(i) <= ranking.Rows().size() &&
                        ranking.Rows()[static_cast<size_t>(i) - 1]["rank"].Int() == i;
            lyLeader[i].Root().SetVisible(used);
            if (used) lyLeader[i].Show(ranking.Rows()[static_cast<size_t>(i) - 1]);
        }
        CountDownToNext(*lbTime, [] {
            const int64_t end = TodayAt(closing);
            return end < ServerTime() ? end + secondsPerDay : end;
        });
    }
};

const ViewClass seasonDailyRankView{"war.season.uiseasondailyrank",
                                    {.layout = "ui/campaign_battle/nation_season_daily.csb"},
                                    Make<UISeasonDailyRank>};

}  // namespace

#include "app/controls/binding.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/timeutil.h"
#include "app/controls/usedplaces.h"
#include "app/views/base/features.h"
#include "app/views/war/country/rewardslots.h"
#include "app/views/war/eventscores.h"
#include "app/views/war/eventstart.h"
#include "config/season.h"
#include "engine/button.h"
#include "message/warmap.h"
#include "record/season.h"
#include "record/warmap.h"
#include "rules/clock/servertime.h"
#include "rules/records/pastrecords.h"
#include "rules/records/sortby.h"
#include "rules/tables/localization.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"

using namespace engine;

namespace {

struct RankLabels : Scope {
    Member<engine::Text> lbRank{*this, "lbRank"}, lbName{*this, "lbName"}, lbScore{*this, "lbScore"};
};

// The event in which a country fights for a number of cities. Its players are ranked by their contribution.
class UIWarCampaignFight final : public ViewBase {
    Member<Node> lyRules{*this, "lyRules"}, lyRanking{*this, "lyRanking"}, lyRankList{*this, "lyRankList"},
        lyRunning{*this, "lyRunning"}, lbNone{*this, "lbNone"};
    PlacesInOrder<RewardTier> lyTier{*this, "lyTier"};
    Members<RankLabels> lyRank{*this, "lyRank"};
    Member<engine::Text> lbOwnScore{*this, "lbOwnScore"}, lbOwnRank{*this, "lbOwnRank"},
        lbEndTime{*this, "lbEndTime"}, lbTarget{*this, "lbTarget"}, lbHeld{*this, "lbHeld"},
        lbMet{*this, "lbMet"}, lbMissed{*this, "lbMissed"}, lbRule{*this, "lbRule"},
        lbNextStart{*this, "lbNextStart"};
    Member<Button> btRules{*this, "btRules"}, btRanking{*this, "btRanking"};

    void onCreate(CallArgs) override {
        ShowTiers();
        const std::string part = GetDesc(
            "{1}%", std::lround(LogicGlobalDef.Number("Mail_WarActivityCountryFightFailRatio") * 100));
        SetLocalString(*lbRule, part);
        SetLocalString(*lbMissed, part);
        btRules->OnClick([this] { ShowPage(false); });
        btRanking->OnClick([this] {
            ShowPage(true);
            ShowRanking();
        });
        ShowPage(RunningFight() != nullptr);
        Refresh();
        ShowRanking();
    }

    // The country's present fight, or null.
    static PtrTo<record::countryfight> RunningFight() {
        auto fight = LatestRecord<record::countryfight>({.countryId = War().CountryId()});
        return fight && IsInFuture(fight->endTime()) ? fight : nullptr;
    }

    void ShowPage(bool ranking) {
        lyRules->SetVisible(!ranking);
        lyRanking->SetVisible(ranking);
    }

    void ShowTiers() {
        constexpr int64_t open = 1000;  // tiers that end beyond this rank are shown as open-ended
        const config::season season = War().GetWarCampaignTmpl();
        const ConfigTable<config::frontierreward> tiers =
            War().GetWarCountryFightTmpl().succDrop().Sub(season.warLevel());
        int64_t first = 1;
        for (int i = 1; i <= lyTier.Count(); ++i) {
            const config::frontierreward tier = tiers.Sub(i);
            lyTier[i].Root().SetVisible(static_cast<bool>(tier));
            if (!tier) continue;
            int64_t last = tier.toRank();
            lyTier[i].lbRange->SetText(last > open ? GetDesc("{1}+", first)
                                                   : GetDesc("{1}-{2}", first, last));
            first = last + 1;
            ShowRewards(lyTier[i].drop, ReadDrops(tier.dropList()));
        }
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        auto fight = RunningFight();
        btRanking->SetVisible(fight != nullptr);
        lyRunning->SetVisible(fight != nullptr);
        lbNextStart->SetVisible(!fight);
        if (!fight) return CountDownToEvent(*lbNextStart, WAR_ACTIVITY_TYPE::TypeDef_Fight);
        int64_t target = fight->cityAmount(),
                held = std::ssize(AllRecords<record::warcity>({.countryId = War().CountryId()}));
        SetTimeCountDown(*lbEndTime, {}, fight->endTime());
        SetLocalString(*lbTarget, target);
        SetLocalString(*lbHeld, held);
        lbMet->SetVisible(held >= target);
        lbMissed->SetVisible(held < target);
    }

    void ShowRanking() {
        auto own = OneRecord<record::waractivityscore>({.warPlayerId = PlayerId()});
        int64_t score = own ? own->score() : 0, rank = 0;
        auto rows = AllRecords<record::waractivityscorerank>();
        SortBy(rows, &record::waractivityscorerank::rank);
        for (const auto& row : rows)
            if (row->warPlayerId() == PlayerId()) score = row->score(), rank = row->rank();
        lyRankList->SetVisible(!rows.empty());
        lbNone->SetVisible(rows.empty());
        ShowInPlaces(lyRank, rows, [](RankLabels& place, const auto& row) {
            place.lbRank->SetText(std::to_string(row->rank()));
            place.lbName->SetText(row->warPlayerName());
            place.lbScore->SetText(std::to_string(row->score()));
        });
        SetLocalString(*lbOwnScore, score);
        SetLocalString(*lbOwnRank, rank > 0 ? std::to_string(rank) : score > 0 ? "11+" : GetDesc("无排名"));
    }
};

const ViewClass warCampaignFightView{"war.warcampainfight.uiwarcampaignfight",
                                     {.layout = "ui/war/campaign_fight.csb", .popup = true},
                                     Make<UIWarCampaignFight>};

}  // namespace

void RequestScoresAndOpen(const Node& owner, const std::string& view) {
    // The page opens after any reply: the ranking comes in records.
    MsgDelegate.SendMsg(request::War_ViewActivityScore(), false,
                        owner.WeakCallback([view](const TqrNetMsg&) { OpenFeature(view); }));
}

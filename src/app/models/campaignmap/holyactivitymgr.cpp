#include "app/models/campaignmap/holyactivitymgr.h"

#include "app/controls/askserver.h"
#include "app/controls/listening.h"
#include "app/controls/messagedelegate.h"
#include "app/models/screens.h"
#include "config/season.h"
#include "message/warmap.h"
#include "record/season.h"
#include "rules/records/cached.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/warrecords.h"

namespace {

const ManagerClass<HolyActiviryMgr> holyActiviryMgr{"campaignmap.holyactivitymgr"};

int64_t RunningEventEndTime() {  // the end of the running event, 0 if there is none
    const auto city = HolyCity();
    return city ? city->endTime() : 0;
}

}  // namespace

void HolyActiviryMgr::init() {
    MsgDelegate.AddMsgHandle([this](const push::War_WarHoly_SelfScoreRank& own) {
        *own_ = Score{own.score, own.rank, RunningEventEndTime()};
        DispatchPlayerDataChange(ScoreChanged);
    });
}

std::optional<HolyActiviryMgr::Rewards> HolyActiviryMgr::GetRewardList() {
    const config::season season = War().GetWarCampaignTmpl();
    const script::Table maps = season ? Config("war/warholyconfig").Sub(season.mapId()) : script::Table();
    const script::Table groups = maps ? maps.Sub(season.warLevel()) : script::Table();
    if (!groups) return std::nullopt;
    Rewards rewards;
    for (const script::Entry& group : groups.Entries()) {
        size_t place = 0;
        for (const config::holyreward& row : ConfigList<config::holyreward>(group.value.Int()).Rows()) {
            if (place == rewards.tiers.size()) rewards.tiers.push_back({row.fromrank(), row.torank(), {}});
            auto& tier = rewards.tiers[place++];
            tier.rows.resize(rewards.groups.size());
            tier.rows.push_back(row);
        }
        rewards.groups.push_back(group.key.Text());
    }
    return rewards.tiers.empty() ? std::nullopt : std::optional(rewards);
}

HolyActiviryMgr::Place HolyActiviryMgr::GetPlayerRank() {
    ReadTracker::TrackEvent(ScoreChanged);
    const auto rewards = GetRewardList();
    const std::optional<Score>& own = *own_;
    if (!own || !rewards) return {};
    if (const int64_t running = RunningEventEndTime(); running && own->event && running != own->event)
        return {};
    const bool isBehind = own->rank > rewards->LastTierRank();
    if (isBehind && own->score == 0) return {};
    return {isBehind ? rewards->LastTierRank() : own->rank, isBehind, own->score};
}

std::string HolyActiviryMgr::Place::RankText() const {
    return rank == 0 ? "" : std::to_string(rank) + (isBehind ? "+" : "");
}

void HolyActiviryMgr::ReqCurrentRank(Kept<void(const RankList&)> then) {
    AskServerInBackground(request::War_WarHoly_ReqPlyScore(),
                          [this, then = std::move(then)](const reply::War_WarHoly_ReqPlyScore& ranking) {
                              ranking_->clear();
                              for (const auto& [playerId, name, score, rank] : ranking.players)
                                  ranking_->push_back({playerId, name, score, rank});
                              if (then) then(*ranking_);
                          });
}

// ---- for scripts

HolyActiviryMgr::Rewards::operator script::Results() const {
    script::Table rows = script::Table::New(), ranges = script::Table::New();
    for (const Tier& tier : tiers) {
        rows.Append(script::ToScript(tier.rows).first);
        ranges.Append(script::Table::New({{"fromrank", tier.from}, {"torank", tier.to}}));
    }
    return {rows, script::ToScript(groups).first, ranges, LastTierRank()};
}

HolyActiviryMgr::Place::operator script::Results() const {
    return {isBehind ? script::Value(RankText()) : rank ? script::Value(rank) : script::Value(), score};
}

HolyActiviryMgr::RankedPlayer::operator script::Value() const {
    return script::Table::New({{"playerId", playerId}, {"name", name}, {"score", score}, {"rank", rank}});
}

const script::Methods* HolyActiviryMgr::ScriptMethods() const {
    using script::Method;
    static const script::Methods methods{{"GetRewardList", Method<&HolyActiviryMgr::GetRewardList>},
                                         {"GetPlayerRank", Method<&HolyActiviryMgr::GetPlayerRank>},
                                         {"ReqCurrentRank", Method<&HolyActiviryMgr::ReqCurrentRank>},
                                         {"GetRankList", Method<&HolyActiviryMgr::GetRankList>}};
    return &methods;
}

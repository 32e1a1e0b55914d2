#include "app/views/war/season/devotionranking.h"

#include "app/controls/askserver.h"
#include "app/views/base/features.h"
#include "config/season.h"
#include "message/season.h"
#include "record/player.h"
#include "record/season.h"
#include "rules/clock/servertime.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/countrylevel.h"
#include "rules/war/warrecords.h"

using script::Table;

namespace {

template <class Lord>
Table RowOf(const Lord& lord, int64_t rank) {
    Table row = Table::New({{"playerId", lord.playerId},
                            {"name", lord.name},
                            {"level", lord.level},
                            {"devote", lord.devotion},
                            {"rank", rank}}),
          heroes = Table::New();
    if constexpr (requires { lord.leaders; })  // only in the day's ranking
        for (const auto& leader : lord.leaders)
            heroes.Append(Table::New({{"tmplId", leader.heroTmplId}, {"star", leader.star}}));
    row.Set("heroAry", heroes);
    return row;
}

}  // namespace

void DevotionRanking::Refresh(engine::Node& page, std::function<void()> then) {
    if (asked_ || ServerTime() <= freshUntil_) return;
    asked_ = true;
    const auto take = [this, then = std::move(then)](const auto& lords) {
        constexpr int64_t freshFor = 300, unranked = 101;
        asked_ = false;
        rows_.clear();
        ownRank_ = 0;
        for (const auto& lord : lords) {
            const int64_t rank = std::ssize(rows_) + 1;
            if (lord.playerId == PlayerId()) ownRank_ = rank;
            rows_.emplace_back(RowOf(lord, rank));
        }
        const auto player = PlayerRecord();
        if (const auto joiner = CampaignMapMgr::Joiner(); ownRank_ == 0 && joiner)
            rows_.emplace_back(Table::New({{"playerId", PlayerId()},
                                           {"name", player->name()},
                                           {"level", player->level()},
                                           {"devote", kind_ == Day ? joiner->devote() : SeasonDevotion()},
                                           {"rank", unranked}}));
        freshUntil_ = ServerTime() + freshFor;
        then();
    };
    const auto ask = [&]<class Request>(const Request& request) {
        AskServerInBackground(request,
                              page.WeakCallback([take](const Request::Reply& reply) { take(reply.lords); }),
                              page.WeakCallback([this] { asked_ = false; }));
    };
    kind_ == Day ? ask(request::War_ReqDevoteRank()) : ask(request::War_ReqTotalDevoteRank());
}

void DevotionRanking::OpenFullRanking() const {
    if (rows_.empty()) return;
    int64_t focus = ownRank_ ? ownRank_ : static_cast<int64_t>(rows_.size());
    OpenFeature("war.season.uiseasonrewardrank", static_cast<int>(kind_), Table::List(rows_), focus);
}

DropList DevotionRewards(DevotionRanking::Kind kind, int64_t rank) {
    auto season = War().Season();
    Table row = War().GetWarDevoteRankTmpl(kind, rank);
    bool second = kind == DevotionRanking::Day && season && season->warStatus() == SeasonStage::Second;
    return ReadDrops(row.Sub(second ? "secdropList" : "dropList"));
}

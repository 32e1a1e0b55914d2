#include "app/views/war/season/devotionranking.h"

#include "app/controls/askserver.h"
#include "app/views/base/features.h"
#include "native/tags/war.h"
#include "record/player.h"
#include "record/season.h"
#include "rules/clock/servertime.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/countrylevel.h"
#include "rules/war/warrecords.h"

using script::Table;

namespace {

Table ReadRow(const TqrNetMsg& reply, bool withHeroes) {
    Table row = Table::New({{"playerId", reply.ReadLLong()}});
    row.Set("name", reply.ReadString());
    row.Set("level", reply.ReadLLong());
    row.Set("devote", reply.ReadLLong());
    Table heroes = Table::New();
    for (int64_t count = withHeroes ? reply.ReadLLong() : 0; count > 0; --count) {
        Table hero = Table::New({{"tmplId", reply.ReadLLong()}});
        hero.Set("star", reply.ReadLLong());
        heroes.Append(hero);
    }
    row.Set("heroAry", heroes);
    return row;
}

}  // namespace

void DevotionRanking::Refresh(engine::Node& page, std::function<void()> then) {
    if (asked_ || ServerTime() <= freshUntil_) return;
    asked_ = true;
    auto take = [this, then = std::move(then)](const TqrNetMsg& reply) {
        constexpr int64_t freshFor = 300, unranked = 101;
        asked_ = false;
        rows_.clear();
        ownRank_ = 0;
        int64_t count = reply.ReadLLong();
        for (int64_t rank = 1; rank <= count; ++rank) {
            Table row = ReadRow(reply, kind_ == Day);
            row.Set("rank", rank);
            if (row.Int("playerId") == PlayerId()) ownRank_ = rank;
            rows_.emplace_back(row);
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
    int tag = kind_ == Day ? MSG_TAG::War_ReqDevoteRank : MSG_TAG::War_ReqTotalDevoteRank;
    AskServerInBackground(tag, {}, page.WeakCallback(std::move(take)),
                          page.WeakCallback([this] { asked_ = false; }));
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
    return row ? ReadDrops(row.Sub(second ? "secdropList" : "dropList")) : DropList();
}

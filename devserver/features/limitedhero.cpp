// The ranking event around some heroes. Recruiting earns points, and the final score brings a reward by mail.
#include "devserver/server.h"
#include "record/activity.h"
#include "record/player.h"
#include "rules/war/limitedhero.h"

#include "devserver/economy.h"
#include "devserver/features/calendar.h"
#include "devserver/features/mail.h"
#include "devserver/markup.h"
#include "message/activity.h"
#include "rules/tables/logicglobaldef.h"

namespace dev {
namespace {

constexpr const char* view = "limitedhero";
constexpr int64_t rankUnit = 1 << 16;  // the id of a row in the ranking is event * rankUnit + rank

// Lords are sent the ranking only while they look at the event: the first ranks and their own.
const SendFilter places{[](Lord& lord, const record::dslimitedherorank& place) {
    if (!lord.Watches(view)) return false;
    ScopedRecordSource scope(lord);
    const auto event = LimitedHero::Current();
    return event && place.id() / rankUnit == event->id &&
           (place.id() % rankUnit <= std::ssize(event->RankBonuses()) ||
            place.dsPlayerId() == lord.playerId());
}};

void UpdateRanking(Realm& realm, int64_t event) {
    std::vector<std::tuple<int64_t, int64_t, std::string>> lords;
    for (Lord* lord : realm.Lords())
        if (const auto* own = lord->FindOne<record::dslimitedheroplayer>(); own && own->times() > 0)
            lords.emplace_back(-own->times(), lord->playerId(), lord->FindOrThrow<record::player>().name());
    std::sort(lords.begin(), lords.end());
    RealmView everybody(realm, {{Room::All, 0}});
    for (auto* old : everybody.All<record::dslimitedherorank>())
        if (old->id() / rankUnit != event) everybody.Delete(*old);
    int64_t id = event * rankUnit;
    for (const auto& [score, player, name] : lords) {
        auto& place = FindOrAdd<record::dslimitedherorank>(everybody, {.dataId = ++id});
        place.Set({.dsPlayerId = player, .name = name, .times = -score});
    }
}

const OnRequest look{
    [](Lord& lord, const request::DsLimitedHero_Req& request) { lord.Watch(view, request.isOpen); }};

const OnRequest take{[](Lord& lord, const request::DsLimitedHero_Take& request) {
    const auto event = LimitedHero::Current();
    Require(event && event->IsShown(), "活动已结束");
    auto& own = lord.FindOrThrow<record::dslimitedheroplayer>();
    int64_t bit = 1;
    for (const LimitedHero::Reward& reward : event->Rewards()) {
        if (reward.id == request.reward) {
            Require(reward.reached, "未达到领取条件");
            Require(!reward.taken, "奖励已领取");
            own.Set({.bitreward = own.bitreward() | bit});
            Give(lord, {reward.drop});
        }
        bit <<= 1;
    }
}};

void Settle(Lord& lord, const LimitedHero& event) {
    const int64_t score = LimitedHero::OwnScore();
    const auto ranking = event.Ranking();
    const auto own = std::ranges::find(ranking, lord.playerId(), &LimitedHero::RankingEntry::playerId);
    if (own == ranking.end()) return;
    const auto bonuses = event.RankBonuses();
    const int64_t bonus = bonuses.contains(own->rank) ? bonuses.at(own->rank) : 0;
    for (const LimitedHero::Tier& tier : event.Tiers()) {
        if (!tier.Contains(score)) continue;
        Drop gift = tier.drop;
        gift.amount = std::floor(gift.amount * static_cast<double>(100 + bonus) / 100);
        Send(lord, {.name = Markup("限时橙将"),
                    .text = Markup("活动已结束，您的积分是{score}，排名第{rank}。",
                                   {{"score", std::to_string(score)}, {"rank", std::to_string(own->rank)}}),
                    .gifts = {gift}});
    }
}

constexpr int64_t endingHour = 22;
const DailyTimer over{endingHour, 0, [](Lord& lord) {
    const auto event = LimitedHero::Current();
    if (event && event->to <= lord.Now() && lord.Now() < event->to + secondsPerDay) Settle(lord, *event);
}};

}  // namespace

void AddRecruitsToRanking(Lord& lord, int64_t style, int64_t amount) {
    const auto event = LimitedHero::Current();
    if (!event || !event->IsOpen()) return;
    lord.FindOrThrow<record::dslimitedheroplayer>().Add(
        {.times = amount * LogicGlobalDef.List("Activity_LimitedHero_Points").Int(style)});
    UpdateRanking(lord.realm(), event->id);
}

}  // namespace dev

// Entries that have the same id in the feeds of the alliance and of the country: red packets,
// help with buildings, loans.
#include "devserver/features/feeds.h"
#include "config/city.h"
#include "devserver/server.h"

#include "devserver/economy.h"
#include "devserver/features/alliance.h"
#include "devserver/features/deeds.h"
#include "devserver/features/tasks.h"
#include "devserver/features/yields.h"
#include "devserver/refused.h"
#include "message/social.h"
#include "native/tags/people.h"
#include "record/country.h"
#include "record/player.h"
#include "record/season.h"
#include "row/alliance.h"
#include "row/city.h"
#include "rules/city/citymgr.h"
#include "rules/economy/currencytypes.h"
#include "rules/social/loans.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"

namespace dev {
namespace {

struct PostKind {
    const char *alliance, *country;  // the record's tag in each of the two feeds
};
constexpr PostKind packet{"guildred", "countryRed"}, help{"guildbuildinghelp", "countryBuildingHelp"},
    loan{"guildborrow", "countryBorrow"};

std::string OwnName(Lord& lord) { return lord.FindOrThrow<record::player>().name(); }
int64_t TitleIdOf(Lord& lord) {
    const auto* joiner = lord.FindOne<record::warjoiner>();
    return joiner ? joiner->workId() : 0;
}
int64_t OfficeIdOf(Lord& lord) {
    const auto* post = lord.FindOne<record::warCountryServant>({.warPlayerId = lord.playerId()});
    return post ? post->tmplId() : 0;
}

void AddPost(Lord& lord, const PostKind& kind, Fields fields) {
    const auto* membership = MembershipOf(lord);
    const auto* joiner = lord.FindOne<record::warjoiner>();
    Require(membership || joiner, "您没有加入国家或联盟");
    fields.push_back({"dataId", lord.realm().NextNumber("feed")});
    if (membership) lord.Add(kind.alliance, fields).Set("guildId", membership->guildId());
    if (joiner) lord.Add(kind.country, fields).Set("countryId", joiner->countryId());
}

// Returns the matching rows in the feeds of all alliances and countries.
std::vector<Row*> FindInAllFeeds(Lord& lord, const PostKind& kind, const Fields& which) {
    std::vector<Row*> rows;
    for (const auto& [tag, room] : {std::pair(kind.alliance, Room::Alliance), {kind.country, Room::Country}})
        for (int64_t at : lord.realm().RoomsOf(room))
            std::ranges::copy(RealmView(lord.realm(), {{room, at}}).All(tag, which),
                              std::back_inserter(rows));
    return rows;
}
std::vector<Row*> FindInAllFeeds(Lord& lord, const PostKind& kind, int64_t id) {
    return FindInAllFeeds(lord, kind, {{"dataId", id}});
}
Row& FindPost(Lord& lord, const PostKind& kind, int64_t id) {
    for (const char* tag : {kind.country, kind.alliance})
        if (Row* row = lord.Find(tag, id)) return *row;
    throw Refused("请求已经结束");
}
// Deletes the row together with its helpers or shares.
void DeletePost(RealmView& who, Row& row) {
    RealmView feed(who.realm(), {RoomOf(row)});
    for (const auto& [tag, parent] : row.schema().children) feed.DeleteAll(tag, {{parent, row.id()}});
    feed.Delete(row);
}

void EarnDevotion(Lord& lord, const char* forAlliance, const char* forCountry) {
    if (MembershipOf(lord)) EarnAllianceDevotion(lord, forAlliance);
    EarnSeasonDevotion(lord, LogicGlobalDef.Int(forCountry));
}

// ---- red packets

const OnRequest sendRed{[](Lord& lord, const request::Country_RedCreate&) {
    Pay(lord, {{DROP_TYPE::Item, LogicGlobalDef.Int("Country_RedItemTmplId"), 1}});
    AddPost(
        lord, packet,
        {{"time", lord.Now()}, {"sendPlayerName", OwnName(lord)}, {"sendPlayerWorkId", OfficeIdOf(lord)}});
    EarnDevotion(lord, "red", "Country_DevoteRed");
}};

// Returns how much a lord gets from a red packet: a random amount from 1 to twice the mean of what is left.
// The last lord gets the rest.
int64_t RandomShare(Realm& realm, int64_t left, int64_t lords) {
    return lords == 1 ? left : 1 + realm.RandomBelow(std::min(2 * left / lords, left - lords + 1));
}

const OnRequest grabRed{[](Lord& lord, const request::Country_RedRob& request) {
    const int64_t id = request.redId, most = LogicGlobalDef.Int("Country_RedTotleRobTime");
    FindPost(lord, packet, id);
    int64_t left = LogicGlobalDef.Int("Country_RedTotleGold"), lords = most;
    for (const auto* grab : lord.All<record::countryRedTaken>({.countryRedId = id})) {
        Require(grab->takePlayerId() != lord.playerId(), "已经抢过了");
        left -= grab->value(), --lords;
    }
    Require(lords > 0, "红包已被抢光");
    const int64_t value = RandomShare(lord.realm(), left, lords), grab = lord.realm().NextNumber("grab");
    for (const Row* row : FindInAllFeeds(lord, packet, id))
        lord.Add<record::countryRedTaken>(RoomOf(*row), {.dataId = grab,
                                                         .countryRedId = id,
                                                         .takePlayerId = lord.playerId(),
                                                         .takePlayerName = OwnName(lord),
                                                         .value = value,
                                                         .time = lord.Now()});
    Give(lord, {{DROP_TYPE::Currency, CURRENCY_TYPE::RMB, static_cast<double>(value)}});
    FindOrAdd<record::countryPlayer>(lord, {.plyId = lord.playerId()})
        .Add({.totleAmt = 1, .totleCoin = value});
}};

// ---- help with buildings

struct Helpers {
    const char *tag, *request;  // the tag of the helpers' rows, and their field with the request's id
};
constexpr Helpers allianceHelpers{"guildbuildinghelpmember", "guildBuildingHelpId"},
    countryHelpers{"countryBuildingHelpmember", "countryBuildingHelpId"};
const Helpers& HelpersOf(const Row& work) {
    return work.tag() == help.country ? countryHelpers : allianceHelpers;
}

bool CanHelp(Lord& lord, const Row& work) {
    const Helpers& kind = HelpersOf(work);
    const auto helpers = lord.All(kind.tag, {{kind.request, work.id()}});
    return work.Int("helpPlayerId") != lord.playerId() && work.Int("endTime") > lord.Now() &&
           std::ssize(helpers) < work.Int("helpTotleAmount") &&
           std::ranges::none_of(
               helpers, [&](const Row* helper) { return helper->Int("helpPlayerId") == lord.playerId(); });
}

// Shortens the building's upgrade by a share of its whole time.
void HelpToBuild(Lord& lord, const Row& work) {
    const int64_t id = work.id(), tmplId = work.Int("helpBuilding");
    Lord& builder = lord.realm().FindOrThrow(work.Int("helpPlayerId"));
    auto& building = builder.FindOrThrow<record::homebuilding>({.tmplId = tmplId});
    const int64_t whole = City().GetBuildingTmpl(tmplId).upgrade().Sub(building.level()).buildTime();
    const int64_t end =
        building.upgradeTime() - static_cast<int64_t>(std::ceil(static_cast<double>(whole) *
                                                                LogicGlobalDef.Number("Country_HelpShare")));
    building.Set({.upgradeTime = std::max(lord.Now(), end)});
    const int64_t helper = lord.realm().NextNumber("helper");
    for (Row* row : FindInAllFeeds(lord, help, id)) {
        row->Set("endTime", building.upgradeTime());
        const Helpers& kind = HelpersOf(*row);
        lord.Add(RoomOf(*row), kind.tag,
                 {{"dataId", helper}, {kind.request, id}, {"helpPlayerId", lord.playerId()}});
    }
    EarnDevotion(lord, "help", "Country_DevoteHelp");
    CountTaskProgress(lord, MSG_TAG::Country_HelpMember, 1);
}

const OnRequest helpOne{[](Lord& lord, const request::Country_HelpMember& request) {
    const Row& work = FindPost(lord, help, request.helpId);
    Require(CanHelp(lord, work), "已经协助过该玩家了");
    HelpToBuild(lord, work);
}};
const OnRequest helpAll{[](Lord& lord, const request::Country_HelpAllMember&) {
    std::set<int64_t> ids;
    for (const char* tag : {help.country, help.alliance})
        for (const Row* work : lord.All(tag))
            if (CanHelp(lord, *work)) ids.insert(work->id());
    Require(!ids.empty(), "没有可以协助的请求");
    for (int64_t id : ids) HelpToBuild(lord, FindPost(lord, help, id));
}};

// Deletes a request for help when the building's upgrade has ended, even if the lord has left the
// alliance or country since.
const OnChange built{{"homebuilding"}, [](Lord& lord) {
    for (Row* work : FindInAllFeeds(lord, help, {{"helpPlayerId", lord.playerId()}})) {
        const auto* building = lord.FindOne<record::homebuilding>({.tmplId = work->Int("helpBuilding")});
        if (!building || building->upgradeTime() == 0) DeletePost(lord, *work);
    }
}};

// ---- loans

constexpr int64_t anHour = 3600;

bool HasLoan(Lord& lord) {
    const record::playerborrow::Fields own{.borrowPlayerId = lord.playerId()};
    return lord.FindOne(loan.country, own) || lord.FindOne(loan.alliance, own) ||
           lord.FindOne<record::playerborrow>(own);
}

const OnRequest askLoan{[](Lord& lord, const request::Country_BorrowCreate& request) {
    const int64_t currency = request.currency, amount = request.amount;
    const LoanRange range = LoanLimit(currency);
    Require(amount > 0 && range.least <= amount && amount <= range.most, "借款数量不足");
    Require(!HasLoan(lord), "已经申请过借款了");
    AddPost(lord, loan,
            {{"borrowTime", lord.Now()},
             {"borrowPlayerId", lord.playerId()},
             {"borrowPlayerName", OwnName(lord)},
             {"borrowPlayerWorkId", TitleIdOf(lord)},
             {"borrowType", currency},
             {"borrowAmt", amount}});
}};
const OnRequest withdrawLoan{[](Lord& lord, const request::Country_BorrowCancel& request) {
    const Row& asked = FindPost(lord, loan, request.borrowId);
    Require(asked.Int("borrowPlayerId") == lord.playerId() && asked.Int("lendPlayerId") == 0, "请求已经结束");
    for (Row* row : FindInAllFeeds(lord, loan, asked.id())) DeletePost(lord, *row);
}};

// Returns the length in seconds of one cycle of the building that pays the loan back.
int64_t SecondsPerCycle(Lord& borrower, int64_t currency) {
    for (const auto* building : borrower.All<record::homebuilding>())
        if (const config::building kind = City().GetBuildingTmpl(building->tmplId());
            CityMgr::IsProducer(kind) && kind.param() == currency)
            if (const config::producer row = City().GetOreTmpl(kind.tmplId()).Sub(building->level());
                row.buildTime())
                return row.buildTime();
    throw Refused("借款数量不足");
}

const OnRequest lend{[](Lord& lord, const request::Country_BorrowLend& request) {
    const Row& asked = FindPost(lord, loan, request.borrowId);
    Lord& borrower = lord.realm().FindOrThrow(asked.Int("borrowPlayerId"));
    const int64_t currency = asked.Int("borrowType"), amount = asked.Int("borrowAmt"),
                  time = SecondsPerCycle(borrower, currency);
    Require(&borrower != &lord, "不能借款给自己");
    Require(asked.Int("lendPlayerId") == 0, "已经有人投资了");
    Require(std::ssize(lord.All<row::playerborrow>({.lendPlayerId = lord.playerId()})) <
                LogicGlobalDef.Int("Country_BorrowTotleLend"),
            "投资数量已达上限");
    const DropList money{{DROP_TYPE::Currency, currency, static_cast<double>(amount)}};
    Pay(lord, {{DROP_TYPE::Currency, currency, static_cast<double>(amount)}});
    Give(borrower, money);
    const row::playerborrow::Fields lent{
        .lendPlayerId = lord.playerId(), .lendPlayerName = OwnName(lord), .lendTime = lord.Now()};
    for (Row* row : FindInAllFeeds(lord, loan, asked.id())) record::SetFields(*row, lent);
    const double cycle = static_cast<double>(amount * (100 + LogicGlobalDef.Int("Country_BorrowDown"))) /
                         100 * static_cast<double>(time) / secondsPerDay;
    for (Lord* side : {&lord, &borrower}) {
        auto& debt = side->Add<row::playerborrow>(lent);
        for (const char* field :
             {"borrowType", "borrowPlayerId", "borrowPlayerName", "borrowAmt", "borrowTime"})
            debt.Set(field, asked.Get(field));
        debt.Set({.buildAmt = (side == &lord ? 1 : -1) * static_cast<int64_t>(std::ceil(cycle)),
                  .buildTime = time,
                  .endTime = lord.Now() + static_cast<int64_t>(secondsPerDay),
                  .nextTime = lord.Now() + anHour});
    }
    EarnDevotion(lord, "lend", "Country_DevoteBorrowLend");
}};
// Pays back a loan for that many hours with the city's yield: the borrower's shrinks, the lender's grows.
void PayBack(Lord& lord, const row::playerborrow& debt, int64_t hours) {
    row::calcore& waiting = UpdateYield(lord, debt.borrowType());
    const int64_t paid = debt.buildAmt() * hours * anHour / std::max<int64_t>(1, debt.buildTime());
    waiting.Add({.amount = paid, .ofLoans = paid});
    UpdateYield(lord, debt.borrowType());  // updates "refreshTime"
}
const RowTimer instalment{&row::playerborrow::nextTime, [](Lord& lord, row::playerborrow& debt) {
    PayBack(lord, debt, 1);
    debt.Set({.nextTime = debt.nextTime() + anHour});
}};
const RowTimer paidBack{&record::playerborrow::endTime, [](Lord& lord, row::playerborrow& debt) {
    const int64_t since = debt.nextTime() ? debt.nextTime() - anHour : debt.lendTime();
    PayBack(lord, debt, (debt.endTime() - since) / anHour);
    lord.Delete(debt);
}};

// ---- entries expire after a day

void DeleteUnlentLoan(RealmView& feed, Row& row) {
    if (row.Int("lendPlayerId") == 0) feed.Delete(row);
}
const RowTimer oldAtHome{packet.alliance, "time", "Country_FeedTime", DeletePost},
    old{packet.country, "time", "Country_FeedTime", DeletePost},
    unlentAtHome{loan.alliance, "borrowTime", "Country_FeedTime", DeleteUnlentLoan},
    unlent{loan.country, "borrowTime", "Country_FeedTime", DeleteUnlentLoan},
    lentAtHome{loan.alliance, "lendTime", "Country_FeedTime", DeletePost},
    lentInCountry{loan.country, "lendTime", "Country_FeedTime", DeletePost};

// The request for older entries of the feed. There are none, since the client is sent
// all entries at the login.
const OnRequest olderNews{
    [](Lord&, const request::Country_Request&) { return reply::Country_Request{.hasMore = false}; }};

}  // namespace

std::string TitleOf(Lord& lord) {
    const int64_t title = TitleIdOf(lord);
    return title ? War().GetCountryWorkName(title) : "";
}

void RequestBuildingHelp(Lord& lord, const record::homebuilding& homebuilding) {
    const config::embassy embassy = City().GetEmbassyTmpl();
    Require(bool(embassy), "需要1级大使馆");
    AddPost(lord, help,
            {{"helpTime", lord.Now()},
             {"endTime", homebuilding.upgradeTime()},
             {"helpTotleAmount", embassy.help()},
             {"helpPlayerId", lord.playerId()},
             {"helpPlayerName", OwnName(lord)},
             {"helpPlayerTitle", TitleOf(lord)},
             {"helpPlayerWorkId", OfficeIdOf(lord)},
             {"helpBuilding", homebuilding.tmplId()},
             {"helpBuildLv", homebuilding.level() + 1}});
}

}  // namespace dev

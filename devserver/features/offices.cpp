// A country's offices: the throne and the fights for it, officials, and the orders that they may give.
#include "config/country.h"
#include "config/season.h"
#include "devserver/features/armylife.h"
#include "devserver/features/chat.h"
#include "devserver/features/combat.h"
#include "devserver/features/countries.h"
#include "devserver/features/mail.h"
#include "devserver/features/postedteams.h"
#include "devserver/features/reports.h"
#include "devserver/markup.h"
#include "devserver/server.h"
#include "message/country.h"
#include "record/country.h"
#include "record/player.h"
#include "record/season.h"
#include "record/warmap.h"
#include "row/army.h"
#include "rules/army/battlefields.h"
#include "rules/army/combatteammgr.h"
#include "rules/army/soldiermanager.h"
#include "rules/economy/costmgr.h"
#include "rules/social/battlereport.h"
#include "rules/tables/inputcheck.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/tables/serialize.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/officemgr.h"

namespace dev {
namespace {

constexpr const char* kingOnly = "只有国王才可进行此操作";
// Bits of `authority` in "war/warservant".
enum Right : int64_t { Assemble = 2, Mark = 4, Inspire = 8, Describe = 16 };

record::warCountryServant* OfficeOf(RealmView& world, int64_t player) {
    return world.FindOne<record::warCountryServant>({.warPlayerId = player});
}

record::warCountryServant& RequireRight(Lord& lord, Right right) {
    const config::office post = Offices().getPlayerOfficeTmpl(lord.playerId());
    Require(post && post.authority() & right, "需要是国家官员才可使用此功能");
    return *OfficeOf(lord, lord.playerId());
}

int64_t FirstHero(Lord& lord) {
    for (const auto* team : lord.All<record::team>())
        if (const auto* hero = lord.Find<record::hero>(team->heroId())) return hero->tmplId();
    return lord.All<record::hero>().front()->tmplId();
}

// Gives the post to `holder`, who loses any other post. The previous holder loses this one.
record::warCountryServant& GivePost(Lord& lord, Lord& holder, int64_t post) {
    lord.DeleteAll<record::warCountryServant>({.warPlayerId = holder.playerId()});
    lord.DeleteAll<record::warCountryServant>({.tmplId = post});
    return lord.Add<record::warCountryServant>({.tmplId = post,
                                                .warPlayerId = holder.playerId(),
                                                .countryId = Joiner(lord).countryId(),
                                                .heroTmplId = FirstHero(holder),
                                                .playerName = holder.FindOrThrow<record::player>().name()});
}

void SendLetter(Lord& lord, Lord& other, const std::string& text) {
    const std::string name = lord.FindOrThrow<record::player>().name();
    Send(other, {.kind = MailKind::Letter,
                 .name = Markup("{name}的来信", {{"name", name}}),
                 .text = MarkServerText(text),
                 .param = name,
                 .sort = LetterKind::Personal});
}
std::string OfficeName(int64_t post) { return Offices().getOfficeTmpl(post).name(); }

// ---- the throne

TeamInfoList Challengers(Lord& lord, const std::vector<int64_t>& ids) {
    RequireOwnTeams(lord, ids);
    TeamInfoList teams;
    for (const int64_t id : ids) {
        const script::Table team = CombatTeams().GetTeamInfoByData(id);
        if (team && Soldiers().GetTeamInfoFightPower(team) > 0) teams.push_back(team);
    }
    Require(teams.size() >= OfficeMgr::leastTeams, "请选择部队");
    return teams;
}

// Adds copies of the king's teams that defend the throne, so that the teams themselves remain available. The
// whole country can see the copies.
int64_t AddGuardArmy(Lord& lord, const TeamInfoList& teams) {
    const Room room = Room::OfCountry(*lord.RoomOf(Room::Season), Joiner(lord).countryId());
    const int64_t army = lord.Add<row::dsArmy>(room, {.armyPlayerId = lord.playerId()}).id();
    int64_t place = 0;
    for (const script::Table& info : teams)
        AddTeamCopy(lord, army, ++place, lord,
                    lord.FindOrThrow<record::team>({.dataId = info.Int("teamId")}));
    return army;
}

void Crown(Lord& lord, const TeamInfoList& teams) {
    if (const auto* former = lord.FindOne<record::warCountryServant>({.tmplId = OfficeMgr::King}))
        RemoveArmy(lord, former->dsArmyId());
    auto& king = GivePost(lord, lord, OfficeMgr::King);
    king.Set({.endTime = lord.Now() + LogicGlobalDef.Int("WarServant_KingTime")});
    king.Set({.dsArmyId = AddGuardArmy(lord, teams)});
    lord.DeleteAll<record::warCountryServantApply>({.warPlayerId = lord.playerId()});
    const std::string country = War().GetHomePlaceName(Joiner(lord).countryId());
    Proclaim(lord.realm(),
             Markup("{name}成为了{country}的国王", {{"name", king.playerName()}, {"country", country}}),
             {Room::Season, *lord.RoomOf(Room::Season)});
}

TeamInfoList KingsGuard(Lord& lord) {
    const auto* king = lord.FindOne<record::warCountryServant>({.tmplId = OfficeMgr::King});
    return king ? TeamsOfPostedArmy(king->dsArmyId()) : TeamInfoList();
}

const RowTimer termOver{&record::warCountryServant::endTime,
                        [](RealmView& country, record::warCountryServant& king) {
    const Room room = RoomOf(king);
    RemoveArmy(country, king.dsArmyId());
    country.Delete(king);
    Proclaim(country.realm(), Markup("国王任期已满，王位等待新的主人"), room);
}};

const OnRequest contest{[](Lord& lord, const request::War_ServantFight& request) {
    enum : int64_t { NoFight, Won, Lost };
    Require(!Offices().IsKing(), "您已经是国王了");
    const TeamInfoList teams = Challengers(lord, request.teamIds), guard = KingsGuard(lord);
    if (guard.empty()) {
        Crown(lord, teams);
        return reply::War_ServantFight{.result = NoFight};
    }
    Lord& king = lord.realm().FindOrThrow(
        lord.FindOrThrow<record::warCountryServant>({.tmplId = OfficeMgr::King}).warPlayerId());
    script::Table record =
        DuelRecord(lord.realm(), LogicGlobalDef.Int("CombatSource_WarServant"), teams, guard);
    const bool won = dev::HasAttackerWon(*FightToTheEnd(record));
    const std::string replay = Serialize.serialize(record);
    record.Set("result", won ? BattleResult::Won : BattleResult::Lost);
    const char* name = won ? "王位易主" : "国王守住了王位";
    MailFightReport(lord, name, Markup(king.FindOrThrow<record::player>().name()), record, false);
    MailFightReport(king, name, Markup(lord.FindOrThrow<record::player>().name()), record, true);
    if (won) Crown(lord, teams);
    return reply::War_ServantFight{.result = won ? Won : Lost, .replay = std::vector{replay}};
}};

// ---- officials

const OnRequest apply{[](Lord& lord, const request::War_ServantApply&) {
    constexpr const char* wishes[] = {"陛下，我愿担任官职。您可以在国家的官职中任命我。",
                                      "陛下，若有官职空缺，请考虑我。我的申请就在国家的官职中。",
                                      "陛下，我想为国家多尽一份力。请在国家的官职中为我选一个职位。"};
    Require(!OfficeOf(lord, lord.playerId()), "您已经拥有官职");
    const auto* king = lord.FindOne<record::warCountryServant>({.tmplId = OfficeMgr::King});
    Require(king, "需要拥有国王才可申请官职");
    Require(!Offices().SelfInApplyList(), "已经申请");
    const size_t others = lord.All<record::warCountryServantApply>().size();
    lord.Add<record::warCountryServantApply>({.warPlayerId = lord.playerId(),
                                              .totalDevote = Devotion(Joiner(lord)),
                                              .playerName = lord.FindOrThrow<record::player>().name()});
    SendLetter(lord, lord.realm().FindOrThrow(king->warPlayerId()),
               Markup(wishes[others % std::size(wishes)]));
}};

const OnRequest openApplications{
    [](Lord&, const request::War_ServantRequestApply&) { Require(Offices().IsKing(), kingOnly); }};

const OnRequest appoint{[](Lord& lord, const request::War_ServantAppoint& request) {
    Require(Offices().IsKing(), kingOnly);
    const int64_t player = request.playerId, post = request.postId;
    Require(player != lord.playerId(), "您已经是国王了");
    Require(lord.FindOne<record::warCountryServantApply>({.warPlayerId = player}), "玩家没有申请官职");
    Require(post == 0 || (post > OfficeMgr::King && Offices().getOfficeTmpl(post)), "官职不存在");
    Lord& official = lord.realm().FindOrThrow(player);
    if (post) {
        GivePost(lord, official, post);
        SendLetter(lord, official, Markup("我任命您为{post}，请为国效力。", {{"post", OfficeName(post)}}));
    } else if (auto* held = OfficeOf(lord, player)) {
        SendLetter(lord, official,
                   Markup("您不再担任{post}，感谢您的付出。", {{"post", OfficeName(held->tmplId())}}));
        lord.Delete(*held);
    }
}};

// A lord who leaves the war loses their post.
const OnLeaveWar resign{[](Lord& lord) {
    if (auto* post = OfficeOf(lord, lord.playerId())) {
        RemoveArmy(lord, post->dsArmyId());
        lord.Delete(*post);
    }
    lord.DeleteAll<record::warCountryServantApply>({.warPlayerId = lord.playerId()});
}};

// ---- orders

const OnRequest describe{[](Lord& lord, const request::Country_ChangeDesc& request) {
    constexpr int widest = 96;
    RequireRight(lord, Describe);
    const std::string refusal = CheckInput(request.text, {.symbols = true, .most = widest});
    Require(refusal.empty(), refusal.c_str());
    Country(lord).Set({.desc = SanitizeText(lord, request.text)});
}};

const OnRequest mark{[](Lord& lord, const request::War_ServantSignCity& request) {
    const auto& post = RequireRight(lord, Mark);
    const int64_t id = request.cityId;
    const auto* city = lord.FindOne<record::warcity>({.cityId = id});
    Require(id == 0 || city, "城市不存在");
    auto& country = Country(lord);
    country.Set({.signCityId = id,
                 .signCityTime = id ? lord.Now() : 0,
                 .signCityCountryId = city ? city->countryId() : 0,
                 .signPlayerServantTmplId = post.tmplId(),
                 .signPlayerName = post.playerName()});
}};

const OnRequest assemble{[](Lord& lord, const request::War_ServantAssembleCity& request) {
    RequireRight(lord, Assemble);
    auto& country = Country(lord);
    Require(lord.FindOrThrow<record::warcity>({.cityId = request.cityId}).countryId() == country.countryId(),
            "只能在己方城市集结");
    Require(country.assembleEndTime() <= lord.Now(), "正在集结中");
    Pay(lord, {Offices().AssemblyCost()});
    const bool isFirst = !lord.IsToday(country.assembleRefreshTime());
    country.Set({.assembleCityId = request.cityId,
                 .assembleEndTime = lord.Now() + LogicGlobalDef.Int("WarServant_AssembleTime"),
                 .assembleCount = isFirst ? 1 : country.assembleCount() + 1,
                 .assembleRefreshTime = lord.Now()});
}};

const OnRequest inspire{[](Lord& lord, const request::War_ServantInspire&) {
    RequireRight(lord, Inspire);
    Require(Campaign(lord).noInspire() == 0, "本赛季不能鼓舞");
    Require(Country(lord).inspireCount() > 0, "鼓舞次数不足");
    Country(lord).Add({.inspireCount = -1});
    lord.Add<record::warCountryInspire>(
        {.endTime = lord.Now() + LogicGlobalDef.Int("WarServant_InspireTime")});
}};
const RowTimer inspired{
    &record::warCountryInspire::endTime,
    [](RealmView& country, record::warCountryInspire& inspiration) { country.Delete(inspiration); }};

}  // namespace
}  // namespace dev

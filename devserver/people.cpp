#include "devserver/people.h"

#include "base/files.h"
#include "base/log.h"
#include "devserver/economy.h"
#include "devserver/features/alliance.h"
#include "devserver/features/warseason.h"
#include "devserver/grow.h"
#include "devserver/markup.h"
#include "devserver/newlord.h"
#include "devserver/played.h"
#include "message/alliance.h"
#include "native/tags/lands.h"
#include "native/tags/people.h"
#include "native/tags/war.h"
#include "record/alliance.h"
#include "record/country.h"
#include "record/mail.h"
#include "record/season.h"
#include "row/own.h"
#include "row/player.h"
#include "rules/clock/servertime.h"
#include "rules/economy/currencytypes.h"
#include "rules/social/alliancemanager.h"
#include "rules/tables/logicglobaldef.h"
#include "script/script.h"

namespace dev {

script::Table PeopleTable(const char* name) {
    static const auto* tables = new script::Table(
        script::Evaluate(base::Files::ReadPath(base::Files::SourcePath("devserver/people.lua")).value_or(""),
                         "people.lua")
            .AsTable());
    return tables->Sub(name);
}

namespace {

// Followed by the lord's name; must not begin with "lord", which marks demo accounts.
const std::string accountPrefix = "new neighbour ";

constexpr int64_t pause = 300;  // average seconds between a lord's actions
constexpr int64_t rest = 3600;  // average seconds between a lord's actions while no player is online

Lord* FindByAccount(Realm& realm, const std::string& account) {
    for (Lord* lord : realm.Lords())
        if (lord->account == account) return lord;
    return nullptr;
}

void Join(Lord& lord, record::guild& guild, const script::Table& who) {
    AddMember(lord, guild, who.Int("rank"));
    auto& member = *MembershipOf(lord);
    member.Set({.weekDevote = who.Int("weekDevote"),
                .devote = who.Int("devote"),
                .joinTime = lord.Now() - 30 * secondsPerDay,
                .lastOnline = 0});
}

// Returns the table for another lord like `who`, with a numbered name and without an alliance.
script::Table NumberedCopy(const script::Table& who, int number) {
    script::Table other = script::Table::New({{"name", who.Text("name") + std::to_string(number)}});
    for (const char* field : {"level", "country", "wakes", "sleeps"}) other.Set(field, who[field]);
    return other;
}

void AddServerLord(Realm& realm, const script::Table& who, const std::vector<record::guild*>& alliances) {
    const std::string account = accountPrefix + who.Text("name");
    if (FindByAccount(realm, account)) return;
    Lord& lord = realm.NewLord();
    lord.account = account;
    lord.secret = "nobody's";  // no password has this digest
    SetUpNewLord(lord);
    ScopedRecordSource scope(lord);
    for (const char* profile : {"player", "dsplayerinfo"})
        lord.FindOrThrow(profile).Set("name", who.Text("name"));
    GoToWar(lord, who.Int("level"), who.Int("country"));
    RaiseToLevel(lord, who.Int("level"));
    Give(lord, {{DROP_TYPE::Item, LogicGlobalDef.Int("Country_RedItemTmplId"), 2},
                {DROP_TYPE::Currency, CURRENCY_TYPE::RMB, 500}});
    Server::HandleLogin(lord);
    lord.Add<row::played>({.next = lord.Now() + 1 + realm.RandomBelow(pause),
                           .wakes = who.Int("wakes"),
                           .sleeps = who.Int("sleeps")});
    if (who.Has("alliance")) Join(lord, *alliances.at(static_cast<size_t>(who.Int("alliance") - 1)), who);
}

// ---- what the lords do

bool IsAnyPlayerOnline(Realm& realm) {
    const auto lords = realm.Lords();
    return std::any_of(lords.begin(), lords.end(), [](const Lord* lord) { return lord->IsOnline(); });
}

bool AcceptApplicant(Lord& lord) {
    constexpr int accept = 1;
    const auto* own = MembershipOf(lord);
    const auto* apply = own ? lord.FindOne<record::guildapply>({.guildId = own->guildId()}) : nullptr;
    return apply && apply->time() + 60 < lord.Now() &&
           SendRequest(lord, request::Guild_ApplyOpt{.playerId = apply->applyPlayerId(), .decision = accept});
}

// Applies to an alliance that a player leads, unless three applications are already waiting there.
bool ApplyToAlliance(Lord& lord) {
    constexpr size_t enough = 3;
    if (MembershipOf(lord)) return false;
    for (auto* guild :
         lord.All<record::guild>({.countryId = lord.FindOrThrow<row::dsplayerinfo>().countryId()})) {
        const auto* leader = lord.FindOne<record::guildmember>({.guildId = guild->id(), .authority = 0});
        Lord* player = leader ? lord.realm().Find(leader->memPlayerId()) : nullptr;
        if (!player || player->FindOne<row::played>() ||
            lord.All<record::guildapply>({.guildId = guild->id()}).size() >= enough)
            continue;
        if (SendRequest(lord, request::Guild_Join{.playerId = 0, .guildId = guild->id()})) return true;
    }
    return false;
}

// Invites a player of the same country who has no alliance, at most once a day.
bool InviteToAlliance(Lord& lord) {
    if (!MembershipOf(lord)) return false;
    for (Lord* other : lord.realm().Lords()) {
        if (!other->IsOnline() || MembershipOf(*other) || !HasEmbassy(*other)) continue;
        if (other->FindOrThrow<row::dsplayerinfo>().countryId() !=
            lord.FindOrThrow<row::dsplayerinfo>().countryId())
            continue;
        auto& invited = FindOrAdd<row::invited>(*other);
        if (!other->IsToday(invited.time()) &&
            SendRequest(lord, request::Guild_MemInvite{.playerId = other->playerId(), .name = ""})) {
            invited.Set({.time = lord.Now()});
            return true;
        }
    }
    return false;
}

// On Sundays, a lord who leads an alliance promotes the member with the most devotion.
bool PromoteMember(Lord& lord) {
    constexpr int64_t sunday = 1, raise = 2;
    const auto* own = MembershipOf(lord);
    if (!own || own->authority() != AllianceRank::Leader || ServerDate().weekday != sunday) return false;
    auto members =
        lord.All<record::guildmember>({.guildId = own->guildId(), .authority = AllianceRank::Member});
    const auto best = std::ranges::max_element(
        members, {}, [](const record::guildmember* member) { return member->devote(); });
    return best != members.end() &&
           SendRequest(lord, request::Guild_Member{.playerId = (*best)->memPlayerId(), .operation = raise});
}

// Shows the lord's allies whether the lord is online.
void UpdateOnlineMark(Lord& lord, bool isThere) {
    auto* member = MembershipOf(lord);
    if (member && isThere != (member->lastOnline() == 0))
        member->Set({.lastOnline = isThere ? 0 : lord.Now()});
}

// Returns the wars in which players fight, each with the number of lords of `country`
// there that the server plays.
std::map<int64_t, int64_t> SeasonsWithPlayers(Realm& realm, int64_t country) {
    std::map<int64_t, int64_t> wars;
    for (const int64_t id : RunningSeasonIds(realm)) {
        RealmView season = ViewOfSeason(realm, id);
        const auto lords = LordsOf(season);
        const auto isPlayed = [](Lord* lord) { return lord->FindOne<row::played>() != nullptr; };
        if (std::ranges::all_of(lords, isPlayed) ||
            !season.FindOne<record::camCountryInfo>({.countryId = country, .isDead = 0}))
            continue;
        wars[id] = std::ranges::count_if(
            lords, [&](Lord* lord) { return isPlayed(lord) && Profile(*lord).countryId() == country; });
    }
    return wars;
}

// Moves the lord to a player's war in which few of their country's lords fight, so that no player is alone. A
// lord never leaves a player of their own alliance, and leaves other players of their country only if a war
// has almost nobody from it.
void FollowPlayers(Lord& lord) {
    const int64_t country = Profile(lord).countryId();
    if (!country || lord.FindOne<record::warCountryServant>({.warPlayerId = lord.playerId()})) return;
    auto comrades = LordsOf(lord);
    std::erase_if(comrades,
                  [&](Lord* other) { return other->FindOne<row::played>() || !IsCompatriot(lord, *other); });
    if (std::ranges::any_of(comrades, [&](Lord* player) { return IsAlly(lord, *player); })) return;
    // A war with this many of the country's lords needs no more.
    const int64_t company = comrades.empty() ? 4 : 2;
    const auto wars = SeasonsWithPlayers(lord.realm(), country);
    const auto loneliest = std::ranges::min_element(wars, {}, [](const auto& war) { return war.second; });
    const auto own = wars.find(*lord.RoomOf(Room::Season));
    if (loneliest == wars.end() ||
        (own != wars.end() && (loneliest->second >= company || loneliest->second + 1 >= own->second)))
        return;
    LeaveWar(lord);
    EnterSeason(lord, loneliest->first);
    JoinWar(lord, country);
}

const OnLogin wake{[](Lord& lord) {
    if (lord.FindOne<row::played>()) return;
    for (Lord* other : lord.realm().Lords())
        if (auto* self = other->FindOne<row::played>(); self && self->next() > lord.Now() + pause)
            self->Set({.next = lord.Now() + 1 + lord.realm().RandomBelow(pause)});
}};

bool IsAwake(const row::played& self) {
    const int64_t hour = ServerDate().hour;
    return hour >= self.wakes() && hour < self.sleeps();
}

bool IsHelpRequest(int tag) {
    constexpr int deeds[] = {MSG_TAG::Country_HelpMember, MSG_TAG::Country_HelpAllMember,
                             MSG_TAG::Country_BorrowLend, MSG_TAG::Country_RedCreate,
                             MSG_TAG::Raid_AssistDefend,  MSG_TAG::Raid_AssistDispatch};
    return std::ranges::find(deeds, tag) != std::end(deeds);
}

// Makes lords react to a player. When a player writes in a chat or a letter, helps or joins an alliance, one
// of the lords who notice it acts within 40 seconds. When a player calls the country to a city or applies
// for a post, all of them do.
const AfterEachRequest heard{[](Lord& lord, int tag) {
    constexpr int64_t soon = 10, later = 30;
    const bool isPlayed = lord.FindOne<row::played>(),
               isCall = tag == MSG_TAG::War_ServantSignCity || tag == MSG_TAG::War_ServantApply,
               isTalk = isCall || tag == MSG_TAG::Talk_Send, isLetter = tag == MSG_TAG::Mail_Write,
               isHelp = !isPlayed && IsHelpRequest(tag);
    if (isHelp) FindOrAdd<row::greeted>(lord).Set({.helped = lord.Now()});
    const bool isNews = isPlayed ? tag == MSG_TAG::Guild_ApplyOpt
                                 : isTalk || isLetter || isHelp || tag == MSG_TAG::Guild_TalkCreate ||
                                       tag == MSG_TAG::Guild_Join;
    if (!isNews) return;
    const auto hears = [&](Lord& other) {
        if (isLetter)
            return other.FindOne<record::mail>(
                       {.time = lord.Now(), .param = lord.FindOrThrow<record::player>().name()}) != nullptr;
        return isTalk ? IsCompatriot(lord, other) : IsAlly(lord, other);
    };
    std::vector<row::played*> hearers;
    for (Lord* other : lord.realm().Lords())
        if (auto* self = other->FindOne<row::played>();
            self && other != &lord && IsAwake(*self) && hears(*other))
            hearers.push_back(self);
    if (!isCall && !hearers.empty()) hearers = {lord.realm().RandomOf(hearers)};
    for (row::played* hearer : hearers)
        hearer->Set({.next = lord.Now() + soon + lord.realm().RandomBelow(later)});
}};

// True between 20:00 and 21:00 if a player fights in the lord's war, since that player
// might expect the lord to act.
bool IsExpectedToFight(Lord& lord) {
    constexpr int64_t evening = 20;
    const auto lords = LordsOf(lord);
    return ServerDate().hour == evening &&
           std::ranges::any_of(lords, [](Lord* other) { return !other->FindOne<row::played>(); });
}

// Lets a lord act. While no player is online or the realm is catching up after the computer's sleep, the
// lords only answer letters, handle applications and go on with the war in the evening. Between two seasons
// they wait as players do.
const RowTimer act{&row::played::next, [](Lord& lord, row::played& self) {
    const bool isAwake = IsAwake(self);
    const bool isAlone = !IsAnyPlayerOnline(lord.realm()) || lord.realm().IsCatchingUp();
    self.Set({.next = lord.Now() + (isAlone ? rest : pause / 2) + lord.realm().RandomBelow(pause)});
    UpdateOnlineMark(lord, isAwake);
    const auto does = [&](const std::function<void()>& work) {
        base::RunGuarded("a computer-controlled lord", [&] { lord.realm().RunTransaction(lord, work); });
    };
    if (isAwake && isAlone && IsExpectedToFight(lord)) does([&] { TrainAndMarch(lord); });
    if (isAwake && isAlone)
        does([&] { AnswerLetter(lord) || AcceptApplicant(lord) || ApplyToAlliance(lord); });
    if (!isAwake || isAlone) return;
    does([&] { FollowPlayers(lord); });
    does([&] { ShareWealth(lord); });
    does([&] { WageWar(lord); });
    does([&] { ServeCountry(lord); });
    does([&] {
        AnswerLetter(lord) || AcceptApplicant(lord) || ApplyToAlliance(lord) || InviteToAlliance(lord) ||
            PromoteMember(lord) || Talk(lord);
    });
}};

}  // namespace

void AddServerLords(Realm& realm, int count) {
    RealmView everybody(realm, {{Room::All, 0}});
    const auto lords = realm.Lords();
    const auto settled =
        std::ranges::count_if(lords, [](Lord* lord) { return lord->FindOne<row::played>() != nullptr; });
    if (settled >= std::max(count, PeopleTable("lords").Length())) return;
    realm.RunTransaction(everybody, [&] {
        std::vector<record::guild*> alliances;
        for (const script::Entry& row : PeopleTable("alliances").Entries()) {
            Fields fields;
            for (const script::Entry& field : row.value.AsTable().Entries())
                fields.push_back({field.key.Text(), field.key.Text().ends_with("Desc")
                                                        ? MarkServerText(field.value.Text())
                                                        : Datum::From(field.value)});
            auto* known = everybody.FindOne<record::guild>({.name = row.value.AsTable().Text("name")});
            alliances.push_back(known ? known
                                      : &As<record::guild>(everybody.Add(record::guild::recordTag, fields)));
        }
        const script::Table lords = PeopleTable("lords");
        const int known = lords.Length();
        for (int i = 0; i < std::max(count, known); ++i) {
            script::Table who = lords.Sub(i % known + 1);
            AddServerLord(realm, i < known ? who : NumberedCopy(who, i / known), alliances);
        }
        for (auto* guild : alliances)
            if (guild->memberAmt() == 0) everybody.Delete(*guild);
    });
}

}  // namespace dev

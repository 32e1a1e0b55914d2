#include "devserver/people.h"

#include "base/files.h"
#include "devserver/economy.h"
#include "devserver/features/alliance.h"
#include "devserver/features/warseason.h"
#include "devserver/newlord.h"
#include "native/msgtag.h"
#include "rules/social/mailbox.h"
#include "rules/war/campaignmapmgr.h"
#include "script/script.h"

namespace dev {
namespace {

const std::string accounts = "new neighbour ";  // and his name: they begin as all do

constexpr int64_t pause = 300;  // seconds between what a lord does, on the average

script::Table Table(const char* name) {
    static const auto* tables = new script::Table(script::Evaluate(base::Files::ReadPath(DEVSERVER_PEOPLE).value_or(""), "people.lua").AsTable());
    return tables->Sub(name);
}

Lord* Known(Realm& realm, const std::string& account) {
    for (Lord* lord : realm.Lords())
        if (lord->account == account) return lord;
    return nullptr;
}

Lord* Named(Realm& realm, const std::string& name) {
    for (Lord* lord : realm.Lords())
        if (lord->Must("player").Text("name") == name) return lord;
    return nullptr;
}

// What a lord of his level has by then.
void Grow(Lord& lord, const script::Table& who) {
    const int64_t level = who.Int("level");
    Row& player = lord.Must("player");
    player.Set("name", who.Text("name"));
    player.Set("level", level);
    player.Set("warGuide", 3);  // the war's lessons lie behind him
    lord.Must("dsplayerinfo").Set("name", who.Text("name"));
    for (const char* purse : {"coin", "wood", "stone", "iron"}) player.Set(purse, 5000 * level);
    constexpr int64_t heroes[] = {311, 411, 451, 513, 514}, soldiers[] = {1101, 1102, 1201, 1103, 1301};
    for (const char* tag : {"team", "teamsoldier", "mail", "mailitem", "mailexitemparam", "tempmail", "tempmailitem"}) lord.DeleteAll(tag);
    for (int64_t pos = 1; pos <= 1 + std::min<int64_t>(2, level / 8); ++pos) {
        const int64_t hero = heroes[lord.realm().Lot(std::size(heroes))];
        Give(lord, {{DROP_TYPE::Hero, hero, 1}});
        Row& leader = *lord.All("hero", {{"tmplId", hero}}).back();
        leader.Set("level", std::max<int64_t>(1, level - 2 * pos));
        const Row& team = lord.Add("team", {{"pos", pos}, {"heroId", leader.id()}});
        for (int64_t place = 1; place <= 3; ++place) {
            Row& type = OneOrNew(lord, "soldier", {{"tmplId", soldiers[(pos + place) % std::size(soldiers)]}});
            type.Set("level", 1 + level / 3);
            lord.Add("teamsoldier", {{"teamId", team.id()}, {"pos", place}, {"tmplId", type.Int("tmplId")}, {"level", type.Int("level")}, {"amount", 8 * level}});
        }
    }
}

void GoToWar(Lord& lord, int64_t country) {
    const int64_t now = lord.Must("dsplayerinfo").Int("countryId");
    if (now == country) return;
    if (now != 0) LeaveWar(lord);
    ShowSeason(lord, OpenSeason(lord.realm(), 1));
    JoinWar(lord, country);
}

void Join(Lord& lord, Row& guild, const script::Table& who) {
    AddMember(lord, guild, who.Int("rank"));
    Row& member = *MembershipOf(lord);
    member.Set("weekDevote", who.Int("weekDevote"));
    member.Set("devote", who.Int("devote"));
    member.Set("joinTime", lord.Now() - 30 * 86400);
    member.Set("lastOnline", 0);
}

void Bring(Realm& realm, const script::Table& who, const std::vector<Row*>& alliances) {
    const std::string account = accounts + who.Text("name");
    if (Known(realm, account)) return;
    Lord& lord = realm.NewLord();
    lord.account = account;
    lord.secret = "nobody's";  // no word has this digest
    BeginLife(lord);
    ReadsFrom his(lord);
    Grow(lord, who);
    GoToWar(lord, who.Int("country"));
    Server::Arrive(lord);
    lord.Add("played", {{"next", lord.Now() + 1 + realm.Lot(pause)},
                        {"wakes", who.Int("wakes")},
                        {"sleeps", who.Int("sleeps")},
                        {"english", who.Has("english") ? 1 : 0}});
    if (who.Has("alliance")) Join(lord, *alliances.at(static_cast<size_t>(who.Int("alliance") - 1)), who);
}

// ---- what they do

template <class... T>
bool Ask(Lord& lord, int tag, const T&... values) {
    TqrNetMsg request(tag);
    (request.Write(values), ...);
    return Server::Ask(lord, request).empty();
}

bool IsSomebodyHere(Realm& realm) {
    const auto lords = realm.Lords();
    return std::any_of(lords.begin(), lords.end(), [](const Lord* lord) { return lord->IsOnline(); });
}

std::string Line(Lord& lord, const Row& self, const char* occasion) {
    const script::Table lines = Table(self.Int("english") ? "englishLines" : "lines").Sub(occasion);
    return lines[static_cast<int>(1 + lord.realm().Lot(lines.Length()))].Text();
}

// Each letter once; it is thrown away then.
bool AnswerLetter(Lord& lord, const Row& self) {
    for (Row* mail : lord.All("mail")) {
        if (MailKindOf(*mail) != MailKind::Letter || mail->Int("time") + 60 > lord.Now()) continue;
        const int64_t id = mail->id();
        const std::string from = mail->Text("param");
        const bool invited = LetterKindOf(*mail) == LetterKind::Invitation;
        if (invited)
            Ask(lord, MSG_TAG::Guild_Join, 0, int64_t{std::atoll(from.c_str())}, id);
        else if (Lord* other = Named(lord.realm(), from); other && !other->One("played"))
            Ask(lord, MSG_TAG::Mail_Write, 0, 1, from, Line(lord, self, "answer"));
        Ask(lord, MSG_TAG::Mail_Delete, int64_t{MailKind::Letter}, id);
        return true;
    }
    return false;
}

bool LetIn(Lord& lord) {
    constexpr int accept = 1;
    const Row* apply = lord.One("guildapply");
    return apply && apply->Int("time") + 60 < lord.Now() && Ask(lord, MSG_TAG::Guild_ApplyOpt, apply->Int("applyPlayerId"), accept);
}

// To a player's alliance; at most three wait at a time.
bool ApplySomewhere(Lord& lord) {
    constexpr size_t enough = 3;
    if (MembershipOf(lord)) return false;
    for (Row* guild : lord.All("guild", {{"countryId", lord.Must("dsplayerinfo").Int("countryId")}})) {
        const Row* leader = lord.One("guildmember", {{"guildId", guild->id()}, {"authority", 0}});
        Lord* player = leader ? lord.realm().Find(leader->Int("memPlayerId")) : nullptr;
        if (!player || player->One("played") || player->All("guildapply").size() >= enough) continue;
        if (Ask(lord, MSG_TAG::Guild_Join, 0, guild->id())) return true;
    }
    return false;
}

bool Talk(Lord& lord, const Row& self) {
    enum : int64_t { World = 1, Country = 3 };
    constexpr int64_t quiet = 120;
    const auto said = lord.All("talk", {{"type", int64_t{World}}});
    if (said.empty() || said.back()->Int("time") + quiet <= lord.Now())
        return Ask(lord, MSG_TAG::Talk_Send, int64_t{World}, "", Line(lord, self, "world"));
    if (lord.realm().Lot(2)) return Ask(lord, MSG_TAG::Talk_Send, int64_t{Country}, "", Line(lord, self, "country"));
    return MembershipOf(lord) && Ask(lord, MSG_TAG::Guild_TalkCreate, 0, Line(lord, self, "alliance"));
}

// Whoever fell is replaced: trained, then taken into the team.
void Recruit(Lord& lord) {
    Ask(lord, MSG_TAG::Home_CollectAll);
    const int64_t wanted = 8 * lord.Must("player").Int("level");
    for (const Row* stack : lord.All("teamsoldier")) {
        const int64_t missing = wanted - stack->Int("amount"), type = stack->Int("tmplId"), level = stack->Int("level");
        if (missing <= wanted / 10) continue;
        if (lord.One("homesoldier", {{"tmplId", type}, {"level", level}}))
            Ask(lord, MSG_TAG::Team_AddSoldier, stack->Int("teamId"), type, level, stack->Int("pos"));
        else if (!lord.One("trainsoldier", {{"tmplId", type}}))
            Ask(lord, MSG_TAG::Soldier_Build, type, std::min<int64_t>(missing, 50));
    }
}

// To a city beside the one where it stands, rather one of others.
bool March(Lord& lord) {
    const int64_t country = lord.Must("dsplayerinfo").Int("countryId");
    const auto armies = lord.All("wararmy", {{"armyPlayerId", lord.playerId()}, {"pathKey", 0}, {"status", 0}});
    if (armies.empty() || !War().Map()) return false;
    const Row& army = *armies[static_cast<size_t>(lord.realm().Lot(std::ssize(armies)))];
    const auto& cities = War().Map()->cities;
    const auto place = cities.find(army.Int("cityId"));
    if (place == cities.end()) return false;
    std::vector<int64_t> own, foreign;
    for (int64_t next : place->second.neibour)
        if (const Row* city = lord.One("warcity", {{"cityId", next}})) (city->Int("countryId") == country ? own : foreign).push_back(next);
    const std::vector<int64_t>& goals = foreign.empty() ? own : foreign;
    if (goals.empty()) return false;
    const int64_t goal = goals[static_cast<size_t>(lord.realm().Lot(std::ssize(goals)))];
    return Ask(lord, MSG_TAG::War_MoveArmy, lord.playerId(), country, 1, army.Int("teamId"), goal);
}

// One of the castles that he knows, with his first team.
bool Raid(Lord& lord) {
    const auto castles = lord.All("raidtarget");
    const Row* team = lord.One("team", {{"pos", 1}});
    if (castles.empty() || !team || lord.One("raidarmy")) return false;
    const Row& castle = *castles[static_cast<size_t>(lord.realm().Lot(std::ssize(castles)))];
    return Ask(lord, MSG_TAG::Raid_Dispatch, lord.playerId(), castle.id(), team->id(), 0, 0);
}

void Fight(Lord& lord) {
    constexpr int64_t marches = 3, raids = 24;  // one in so many times
    Recruit(lord);
    if (lord.realm().Lot(raids) == 0 && Raid(lord)) return;
    if (lord.realm().Lot(marches) == 0) March(lord);
}

// They rest while no player is there.
const Due act{"played", "next", [](Lord& lord, Row& self) {
                  const int64_t hour = (lord.Now() + serverZone) / 3600 % 24;
                  self.Set("next", lord.Now() + pause / 2 + lord.realm().Lot(pause));
                  if (hour < self.Int("wakes") || hour >= self.Int("sleeps") || !IsSomebodyHere(lord.realm())) return;
                  if (!lord.RoomOf(Room::Season)) ShowSeason(lord, OpenSeason(lord.realm(), 1));
                  if (lord.Must("dsplayerinfo").Int("countryId") == 0) Ask(lord, MSG_TAG::War_SelectCountry, lord.playerId(), 0);
                  Ask(lord, MSG_TAG::Country_HelpAllMember);
                  Fight(lord);
                  AnswerLetter(lord, self) || LetIn(lord) || ApplySomewhere(lord) || Talk(lord, self);
              }};

}  // namespace

void Settle(Realm& realm) {
    World everybody(realm, {{Room::All, 0}});
    realm.Do(everybody, [&] {
        std::vector<Row*> alliances;
        for (const script::Entry& row : Table("alliances").Entries()) {
            Fields fields;
            for (const script::Entry& field : row.value.AsTable().Entries()) fields.push_back({field.key.Text(), Datum::From(field.value)});
            Row* known = everybody.One("guild", {{"name", row.value.AsTable().Text("name")}});
            alliances.push_back(known ? known : &everybody.Add("guild", fields));
        }
        for (const script::Entry& who : Table("lords").Entries()) Bring(realm, who.value.AsTable(), alliances);
        for (Row* guild : alliances)
            if (guild->Int("memberAmt") == 0) everybody.Delete(*guild);
    });
}

}  // namespace dev

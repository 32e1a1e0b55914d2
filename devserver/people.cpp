#include "devserver/people.h"

#include "base/files.h"
#include "devserver/economy.h"
#include "devserver/features/alliance.h"
#include "devserver/features/warseason.h"
#include "devserver/newlord.h"
#include "native/msgtag.h"
#include "script/script.h"

namespace dev {
namespace {

const std::string accounts = "new neighbour ";  // and his name: they begin as all do

script::Table Table(const char* name) {
    static const auto* text = new std::string(base::Files::ReadPath(DEVSERVER_PEOPLE).value_or(""));
    return script::Evaluate(*text, "people.lua").AsTable().Sub(name);
}

Lord* Known(Realm& realm, const std::string& account) {
    for (Lord* lord : realm.Lords())
        if (lord->account == account) return lord;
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
    lord.DeleteAll("team");
    lord.DeleteAll("teamsoldier");
    for (int64_t pos = 1; pos <= 1 + std::min<int64_t>(2, level / 8); ++pos) {
        const int64_t hero = heroes[lord.realm().Lot(std::size(heroes))];
        Give(lord, {{DROP_TYPE::Hero, hero, 1}});
        Row& leader = *lord.All("hero", {{"tmplId", hero}}).back();
        leader.Set("level", std::max<int64_t>(1, level - 2 * pos));
        const Row& team = lord.Add("team", {{"pos", pos}, {"heroId", leader.id()}});
        for (int64_t place = 1; place <= 3; ++place)
            lord.Add("teamsoldier", {{"teamId", team.id()},
                                     {"pos", place},
                                     {"tmplId", soldiers[(pos + place) % std::size(soldiers)]},
                                     {"level", 1 + level / 3},
                                     {"amount", 8 * level}});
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
    if (who.Has("alliance")) Join(lord, *alliances.at(static_cast<size_t>(who.Int("alliance") - 1)), who);
}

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

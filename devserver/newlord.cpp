#include "devserver/newlord.h"

#include <filesystem>

#include "base/files.h"
#include "devserver/economy.h"
#include "devserver/features/citybattle.h"
#include "devserver/features/warseason.h"
#include "devserver/rooms.h"
#include "rules/records/playerdatamgr.h"
#include "rules/world/mapmanager.h"
#include "script/script.h"

namespace dev {
namespace {

const std::string grownAccounts = "lord", beginning = "newlord.lua";

void Equip(Lord& lord) {
    constexpr int64_t firstHero = 311, footmen = 1101, archers = 1102;
    Give(lord, {{DROP_TYPE::Hero, firstHero, 1}});
    const Row& team = lord.Add("team", {{"pos", 1}, {"heroId", lord.Must("hero").id()}});
    lord.Add("teamsoldier", {{"teamId", team.id()}, {"pos", 1}, {"tmplId", footmen}, {"level", 1}, {"amount", 60}});
    lord.Add("teamsoldier", {{"teamId", team.id()}, {"pos", 2}, {"tmplId", archers}, {"level", 1}, {"amount", 40}});
    Row& place = lord.Must("map");
    const auto land = Maps().GetMapConfig(place.Int("mapId"));
    const base::Vec2 start = land->TileCenter(land->startpos);
    place.Set("posX", static_cast<int64_t>(start.x));
    place.Set("posY", static_cast<int64_t>(start.y));
}

constexpr int64_t ownCountry = 1;

void GoToWar(Lord& lord) {
    JoinWar(lord, ownCountry);
    Row& joiner = Joiner(lord);
    joiner.Set("workId", 2);
    joiner.Set("devote", 260);
    joiner.Set("totalDevote", 900);
    joiner.Set("firstEnter", 1);
    for (int64_t city : {1, 101}) OpenFief(lord, city);
}

}  // namespace

// Everything below devserver/world/: each file is a table of record tags with lists of rows. A row without dataId gets the next
// free one. They read the globals `playerId`, `account` and `now`. What everybody shares is there from the first lord on. An
// account whose name begins with "lord" owns what stands there, for looking around; all others begin with newlord.lua.
void BeginLife(Lord& lord) {
    const bool isGrown = lord.account.starts_with(grownAccounts);
    int64_t own = lord.playerId();
    if (isGrown) {  // he is at war already
        const int64_t season = OpenSeason(lord.realm(), 1);
        ShowSeason(lord, season);
        lord.Enter(Room::OfCountry(season, ownCountry));
    }
    std::vector<std::filesystem::path> files;
    for (const auto& entry : std::filesystem::directory_iterator(DEVSERVER_DATA "/world")) files.push_back(entry.path());
    std::sort(files.begin(), files.end());
    script::SetGlobal("playerId", own);
    script::SetGlobal("account", lord.account);
    script::SetGlobal("now", lord.Now());
    std::set<std::string> shared;
    for (const auto& path : files) {
        const bool isBeginning = path.filename() == beginning;
        if (isBeginning && isGrown) continue;
        std::string text = base::Files::ReadPath(path.string()).value_or("");
        for (const script::Entry& table : script::Evaluate(text, path.filename().string()).AsTable().Entries()) {
            std::string tag = table.key.Text();
            const RecordSchema* schema = GetManager<PlayerDataMgr>().Schema(tag);
            if (!schema) throw std::logic_error("the server's world names the unknown record " + tag);
            const Room::Kind kind = RoomKind(*schema);
            if (kind == Room::Lord ? !isGrown && !isBeginning : kind != Room::All && !lord.RoomOf(kind)) continue;
            if (kind != Room::Lord && !shared.contains(tag) && lord.One(tag)) continue;
            shared.insert(tag);
            for (const script::Entry& row : table.value.AsTable().Entries()) {
                Fields fields;
                for (const script::Entry& field : row.value.AsTable().Entries())
                    fields.push_back({field.key.Text(), Datum::From(field.value)});
                lord.Add(tag, fields);
            }
        }
    }
    if (isGrown)
        GoToWar(lord);
    else
        Equip(lord);
}

}  // namespace dev

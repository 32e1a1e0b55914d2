#include "devserver/newlord.h"

#include <filesystem>

#include "base/files.h"
#include "devserver/features/citybattle.h"
#include "devserver/rooms.h"
#include "rules/records/playerdatamgr.h"
#include "script/script.h"

namespace dev {
namespace {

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
// free one. They read the globals `playerId`, `account` and `now`. What everybody shares is there from the first lord on.
void BeginLife(Lord& lord) {
    int64_t own = lord.playerId();
    const bool isGrown = !lord.account.starts_with("new");
    if (isGrown) {  // he is at war already
        const int64_t season = OpenSeason(lord.realm(), 1);
        ShowSeason(lord, season);
        lord.Enter(Room::OfCountry(season, ownCountry));
    }
    std::vector<std::filesystem::path> files;
    for (const auto& entry : std::filesystem::directory_iterator(DEVSERVER_WORLD)) files.push_back(entry.path());
    std::sort(files.begin(), files.end());
    script::SetGlobal("playerId", own);
    script::SetGlobal("account", lord.account);
    script::SetGlobal("now", lord.Now());
    std::set<std::string> shared;
    for (const auto& path : files) {
        std::string text = base::Files::ReadPath(path.string()).value_or("");
        for (const script::Entry& table : script::Evaluate(text, path.filename().string()).AsTable().Entries()) {
            std::string tag = table.key.Text();
            const RecordSchema* schema = GetManager<PlayerDataMgr>().Schema(tag);
            if (!schema) throw std::logic_error("the server's world names the unknown record " + tag);
            const Room::Kind kind = RoomKind(*schema);
            if (kind != Room::All && !lord.RoomOf(kind)) continue;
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
    if (isGrown) GoToWar(lord);
}

}  // namespace dev

#include "devserver/newlord.h"

#include <filesystem>

#include "base/files.h"
#include "devserver/realm.h"
#include "devserver/rooms.h"
#include "rules/records/playerdatamgr.h"
#include "script/script.h"

namespace dev {

// Everything below devserver/world/: each file is a table of record tags with lists of rows. A row without dataId gets the next
// free one. They read the globals `playerId`, `account` and `now`. What everybody shares is there from the first lord on.
void BeginLife(Lord& lord) {
    int64_t own = lord.playerId();
    if (!lord.RoomOf(Room::Season)) {  // he plays alone in it
        lord.Enter({Room::Season, own});
        lord.Enter(Room::OfCountry(own, 1));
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
            if (RoomKind(*schema) == Room::All && !shared.contains(tag) && lord.One(tag)) continue;
            shared.insert(tag);
            for (const script::Entry& row : table.value.AsTable().Entries()) {
                Fields fields;
                for (const script::Entry& field : row.value.AsTable().Entries())
                    fields.push_back({field.key.Text(), Datum::From(field.value)});
                lord.Add(tag, fields);
            }
        }
    }
}

}  // namespace dev

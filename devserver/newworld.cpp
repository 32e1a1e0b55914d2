#include "devserver/newworld.h"

#include <filesystem>

#include "base/log.h"
#include "devserver/features/payments.h"
#include "devserver/worldfile.h"
#include "devserver/realm.h"
#include "row/own.h"

namespace dev {
namespace {

namespace fs = std::filesystem;

void PutAside(const std::string& file) {
    for (const char* part : {"", "-wal", "-shm"})
        if (fs::exists(file + part)) fs::rename(file + part, file + ".unreadable" + part);
}

// Copies the world to the file `earlier`. The copy is made under a temporary name, so that `earlier` is only
// replaced by a complete copy.
void CopyWorldTo(WorldFile& worldFile, const std::string& earlier) {
    const std::string copy = earlier + ".new";
    fs::remove(copy);
    try {
        worldFile.CopyTo(copy);
    } catch (...) {
        fs::remove(copy);
        throw;
    }
    fs::rename(copy, earlier);
}

bool HasPlayers(Realm& realm) {
    return std::ranges::any_of(realm.Lords(), [](Lord* lord) { return !lord->FindOne<row::played>(); });
}

}  // namespace

void ReplaceWorld(const std::string& world, const std::string& earlier) try {
    Realm realm;
    WorldFile worldFile(realm, world);
    if (HasPlayers(realm)) CopyWorldTo(worldFile, earlier);
    worldFile.StartOver([&](Realm& next) { RememberPurchases(next, realm); });
} catch (const UnreadableWorld& error) {
    printInfo("%s", error.what());
    PutAside(world);
}

}  // namespace dev

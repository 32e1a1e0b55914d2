#include "devserver/newworld.h"

#include <filesystem>

#include "base/log.h"
#include "devserver/features/payments.h"
#include "devserver/keeper.h"
#include "devserver/realm.h"

namespace dev {
namespace {

namespace fs = std::filesystem;

void PutAside(const std::string& file) {
    for (const char* part : {"", "-wal", "-shm"})
        if (fs::exists(file + part)) fs::rename(file + part, file + ".unreadable" + part);
}

// Copies to a temporary file first, so that `earlier` is only replaced by a complete copy.
void Copy(Keeper& keeper, const std::string& earlier) {
    const std::string copy = earlier + ".new";
    fs::remove(copy);
    try {
        keeper.CopyTo(copy);
    } catch (...) {
        fs::remove(copy);
        throw;
    }
    fs::rename(copy, earlier);
}

bool HasPlayers(Realm& realm) {
    return std::ranges::any_of(realm.Lords(), [](Lord* lord) { return !lord->One("played"); });
}

}  // namespace

void BeginAfresh(const std::string& world, const std::string& earlier) try {
    Realm realm;
    Keeper keeper(realm, world);
    if (HasPlayers(realm)) Copy(keeper, earlier);
    keeper.StartOver([&](Realm& next) { RememberPurchases(next, realm); });
} catch (const NoWorld& error) {
    printInfo("%s", error.what());
    PutAside(world);
}

}  // namespace dev

// The server was updated before the client and sends types that the client's tables don't contain yet.
#include "app/controls/scenestack.h"
#include "support/onlinegame.h"

namespace {

struct NewerServer : OnlineGame {};

}  // namespace

TEST_F(NewerServer, RecordsOfUnknownTypesCauseNoErrors) {
    const std::pair<const char*, dev::Fields> unknown[] = {
        {"soldier", {{"tmplId", 1999}, {"level", 1}}},
        {"teamsoldier", {{"tmplId", 1999}, {"teamId", 2}, {"pos", 5}, {"level", 1}, {"amount", 10}}},
        {"homesoldier", {{"tmplId", 1999}, {"level", 1}, {"amount", 10}}},
        {"hero", {{"tmplId", 999}, {"level", 1}}},
        {"item", {{"tmplId", 9999}, {"stack", 1}}},
        {"equip", {{"tmplId", 9999999}}},
        {"homebuilding", {{"tmplId", 9999}, {"level", 1}}},
        {"building", {{"tmplId", 9999999}, {"status", 1}}},
        {"heroSoul", {{"tmplId", 999}, {"stack", 5}}},
        {"task", {{"tmplId", 99999}}},
    };
    for (const char* screen :
         {"city.uicity", "worldmap.mapscene", "hero.uiherolist", "soldier.uisoldierlist", "team.uiteam"}) {
        AppStatic->enterScene(screen);
        ASSERT_TRUE(RunUntil([&] { return Shows(screen) && !scenestack.IsChanging(); })) << screen;
        for (const auto& [tag, fields] : unknown) {
            dev::Row& row = World().Add(tag, fields);
            SyncWorld();
            Step(0.5);
            World().Delete(row);
            SyncWorld();
            for (const std::string& error : TakeErrors())
                if (!error.starts_with("can't find picture"))  // the picture comes with the client's update
                    ADD_FAILURE() << tag << " on " << screen << ": " << error;
        }
    }
}

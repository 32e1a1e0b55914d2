// Twenty days of the whole world, with a server that is killed every day.
#include <unistd.h>

#include <filesystem>

#include "base/log.h"
#include "base/scheduler.h"
#include "devserver/features/warseason.h"
#include "devserver/people.h"
#include "devserver/rawclient.h"
#include "devserver/servertest.h"
#include "message/season.h"
#include "record/player.h"
#include "record/season.h"
#include "row/player.h"

namespace {

using namespace dev;

constexpr int64_t minute = 60, hour = 3600;

struct LongLife : ServerTest {
    const std::string file = testing::TempDir() + std::to_string(getpid()) + "longlife.realm";
    std::unique_ptr<Server> server;
    std::vector<std::unique_ptr<RawClient>> devices;

    void SetUp() override {
        ServerTest::SetUp();
        Forget(file);
        Open();
    }
    void TearDown() override {
        devices.clear();
        server = nullptr;
        Forget(file);
        ServerTest::TearDown();
    }
    static void Forget(const std::string& name) {
        for (const char* part : {"", "-wal", "-shm"}) std::filesystem::remove(name + part);
    }
    void Open() {
        server = std::make_unique<Server>(0, file);
        AddServerLords(server->realm);
        Frame();
    }
    static void Frame() { base::TheScheduler().Advance(0); }
    void Pass(int64_t seconds, int64_t step) {
        for (; seconds > 0; seconds -= step) {
            clock.Advance(static_cast<double>(std::min(seconds, step)));
            Frame();
        }
    }
    RawClient& LogIn(const std::string& account) {
        devices.push_back(std::make_unique<RawClient>(*server));
        devices.back()->LogIn(account);
        Frame();
        return *devices.back();
    }
    void GoAway() {
        for (const auto& device : devices) device->server->Leave();
        Frame();
        devices.clear();
    }

    std::map<std::string, std::string> World() const {
        std::map<std::string, std::string> rows;
        Realm& realm = server->realm;
        for (Lord* lord : realm.Lords())
            for (const Room& room : lord->rooms())
                rows[base::Format("%s in %d:%d", lord->account, int{room.kind}, room.id)];
        for (const Room::Kind kind :
             {Room::All, Room::Lord, Room::Season, Room::Country, Room::Alliance, Room::Archive, Room::Team})
            for (const int64_t id : realm.RoomsOf(kind))
                for (const Row* row : realm.RowsIn({kind, id})) {
                    std::string& fields =
                        rows[base::Format("%s %d in %d:%d", row->tag(), row->id(), int{kind}, id)];
                    for (const RecordSchema::Column& column : row->schema().columns)
                        fields += column.name + "=" + row->Get(column.name).AsValue().Text() + " ";
                }
        return rows;
    }
    static std::string Difference(const std::map<std::string, std::string>& before,
                                  const std::map<std::string, std::string>& after) {
        std::string text;
        for (const auto& [row, fields] : before)
            if (const auto same = after.find(row); same == after.end() || same->second != fields)
                text +=
                    row + ": " + fields + "\n    now " + (same == after.end() ? "gone" : same->second) + "\n";
        for (const auto& [row, fields] : after)
            if (!before.contains(row)) text += row + " is new: " + fields + "\n";
        return text.substr(0, 2000);
    }

    // Restarts the server with the files as they are on the disk now. The world must be unchanged, and
    // nothing may happen a second time.
    void KillAndRestart() {
        const auto before = World();
        const std::string disk = file + ".killed";
        for (const char* part : {"", "-wal"})
            std::filesystem::copy_file(file + part, disk + part,
                                       std::filesystem::copy_options::overwrite_existing);
        devices.clear();
        server = nullptr;
        Forget(file);
        for (const char* part : {"", "-wal"}) std::filesystem::rename(disk + part, file + part);
        server = std::make_unique<Server>(0, file);
        EXPECT_EQ(Difference(before, World()), "");
        Frame();
        AddServerLords(server->realm);
        EXPECT_EQ(Difference(before, World()), "") << "an event happened twice after the restart";
    }
};

}  // namespace

TEST_F(LongLife, PlayersLoseNothingWhenTheServerIsKilled) {
    const int errors = base::ErrorCount();
    const std::string looker = "new looker", learner = "new learner";
    // By account and season: the largest number of other lords that the player met there.
    std::map<std::string, std::map<int64_t, size_t>> company;
    const auto meet = [&](const std::string& account) {
        Lord& lord = server->FindOrCreateLord(account);
        if (Profile(lord).countryId()) {
            size_t& most = company[account][Profile(lord).warCampaignId()];
            most = std::max(most, LordsOf(lord).size() - 1);
        }
    };

    LogIn(looker).Send(request::War_SelectCountryInfo());  // only looks at the countries and leaves
    LogIn(learner).Send(request::War_SelectCountry{.playerId = 0, .countryId = 0});
    Pass(7 * minute, minute);
    EXPECT_FALSE(server->FindOrCreateLord(looker).FindOne<record::warjoiner>());
    EXPECT_EQ(server->FindOrCreateLord(learner).FindOrThrow<record::player>().warGuide(), 0)
        << "this player is in the middle of the war's tutorial";
    for (int64_t today = 1; today <= 20; ++today) {
        KillAndRestart();  // players may be logged in at that moment
        // Each day the login is later, so that the players are there when the first season ends.
        constexpr int64_t later = 5100;
        Pass(noon + today * secondsPerDay + today * later % (12 * hour) - server->realm.Now(), hour);
        LogIn(learner);
        RawClient& late = LogIn(looker);
        if (today == 3) {  // the first season admits nobody any more
            late.Send(request::War_SelectCountryInfo());
            late.Send(request::War_SelectCountry{.playerId = 0, .countryId = 0});
        }
        Pass(10 * minute, minute);
        for (const std::string& account : {looker, learner}) meet(account);
        if (today % 2) GoAway();
    }
    for (const std::string& account : {looker, learner}) {
        EXPECT_GE(company[account].size(), 2u) << account;
        for (const auto& [season, others] : company[account])
            EXPECT_GE(others, 9u) << account << " has too few companions in season " << season;
    }
    EXPECT_GT(company[looker].begin()->first, company[learner].begin()->first);
    EXPECT_EQ(base::ErrorCount(), errors);
}

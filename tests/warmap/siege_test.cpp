// A city is taken by taps; another lord of the season hears of it.
#include "app/controls/message/messagedelegate.h"
#include "devserver/features/warseason.h"
#include "warmap.h"

TEST_F(WarMap, ACityIsTakenByTapsAndBothLordsSeeIt) {
    constexpr int64_t village = 113;
    dev::Lord& other = server.LordOf("new neighbour");
    dev::ShowSeason(other, dev::OpenSeason(server.realm, 1));
    server.realm.Do(other, [&] { dev::JoinWar(other, 2); });
    dev::Listener hears(other);
    other.listener = &hears;
    hears.TakeChanges();

    GoOnAt(TodayAt(12));  // at night there is a truce
    Enter();
    MarchTo(village);
    int64_t soldiers = 0;
    for (const RecordPtr& slot : AllRecords("teamsoldier")) soldiers += slot->Int("amount");
    for (int second = 0; second < 1500 && War().City(village)->Int("countryId") != 1; ++second) {
        ++server.realm.timeOffset;
        Step(0.05);
    }
    EXPECT_EQ(War().City(village)->Int("countryId"), 1);
    Shot("siege_taken");
    for (const RecordPtr& slot : AllRecords("teamsoldier")) soldiers -= slot->Int("amount");
    EXPECT_GT(soldiers, 0) << "a siege costs soldiers";
    EXPECT_EQ(other.Must("warcity", {{"cityId", village}}).Int("countryId"), 1);
    EXPECT_FALSE(hears.outgoing.empty());
    other.listener = nullptr;
}

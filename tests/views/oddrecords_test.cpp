// A server that is newer than the client may send heroes, skills, items, places and levels that the client's
// tables lack. They aren't shown, but the connection must survive.
#include <regex>

#include "app/models/screens.h"
#include "base/files.h"
#include "base/log.h"
#include "engine/picture.h"
#include "rules/records/playerdatamgr.h"
#include "rules/records/records.h"
#include "views/odddata.h"

namespace {

struct OddRecords : OddData {
    std::string harm;  // errors that would close the connection

    void SetUp() override {
        OddData::SetUp();
        base::SetErrorHook([this](const std::string& text, base::Harm does) {
            if (does != base::Harm::None) harm += text.substr(0, text.find('\n')) + "\n";
        });
    }
    // Sets all fields whose names match, in all records.
    static void Put(const char* names, int64_t value) {
        auto& data = GetManager<PlayerDataMgr>();
        for (const std::string& tag : data.Tags())
            for (const RecordPtr& record : data.GetPlayerDataAll(tag))
                for (const RecordSchema::Column& column : record->schema().columns)
                    if (!column.isText && std::regex_match(column.name, std::regex(names)))
                        record->Set(column.name, value);
        Step(0.1);
    }
    void OpenAll() {
        for (const auto& [name, arguments] : ViewExamples()) {
            if (arguments == "-") continue;
            base::RunGuarded("view", [&] { Play(name, arguments); });
            EXPECT_EQ(std::exchange(harm, ""), "") << name << " " << arguments;
        }
        TakeErrors();  // ignores errors about pictures without a name
    }
};

}  // namespace

TEST_F(OddRecords, UnknownIdsDoNoHarm) {
    Put(".*[tT]mplId\\d?|.*[pP]aram", 987654);
    OpenAll();
}

TEST_F(OddRecords, UnknownLevelsAndStarsDoNoHarm) {
    Put(".*([lL]evel|Lv|[sS]tar)\\d?", 999);
    OpenAll();
}

TEST_F(OddRecords, UnknownKindsAndPlacesDoNoHarm) {
    Put(".*[tT]ype|buildId|cityId|mapId|status|authority|fColor|fEmblem|icon", 987654);
    OpenAll();
}

TEST_F(OddRecords, UnknownScreensAndPicturesDoNoHarm) {
    Screens().popUp("activity.uifestival", {});
    const std::string folder = base::TheFiles().WritablePath();
    base::Files::WritePath(folder + "icon/festival.png", "a form that nobody reads yet");
    base::TheFiles().AddSearchPath(folder, true);
    bool isOver = false;
    engine::ThePictures().LoadInBackground("icon/festival.png", [&](bool isLoaded) { isOver = !isLoaded; });
    EXPECT_TRUE(RunUntil([&] { return isOver; }));
    EXPECT_EQ(harm, "");
    EXPECT_EQ(TakeErrors().size(), 1U);  // an error about the picture
}

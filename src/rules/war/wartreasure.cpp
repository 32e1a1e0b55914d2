#include "rules/war/wartreasure.h"

#include "record/warmap.h"
#include "rules/clock/servertime.h"
#include "rules/clock/timetexts.h"
#include "rules/tables/localization.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/guidewarmgr.h"

WarTreasure WarTreasure::Of() {
    WarTreasure treasure{OneRecord("wartreasure", {{"warPlayerId", PlayerId()}})};
    if (!treasure.record) return treasure;
    int64_t opened = treasure.record->Int("smallNum");
    script::Table lessons = LogicGlobalDef.List("War_Guide_Mapping_FirstBoxCityId");
    treasure.boxes = War().GetWarTreasureConfig().Int("maxgetbox");
    treasure.current = opened < treasure.boxes ? opened + 1 : opened;
    treasure.inTutorial = PlayerRecord()->Int("warGuide") == TutorialState::Running &&
                          treasure.record->Int("status") == 0 && opened < lessons.Length();
    treasure.city = treasure.inTutorial ? lessons[opened + 1].Int() : treasure.record->Int("cityId");
    return treasure;
}

bool WarTreasure::HasArmy() const {
    return OneRecord(inTutorial ? "warguidearmy" : "wararmy",
                     {{"armyPlayerId", PlayerId()}, {"cityId", city}, {"moveEndTime", 0}}) != nullptr;
}

bool WarTreasure::CanOpen() const {
    RecordPtr joiner = CampaignMapMgr::Joiner();
    auto where = CampaignMapMgr::City(city);
    bool isOwn = joiner && where && where->countryId() == joiner->Int("countryId");
    return !IsSmallBoxTaken() && (inTutorial || isOwn) && HasArmy();
}

DropList WarTreasure::Contents(const char* tag) const {
    DropList drops;
    for (const RecordPtr& item : AllRecords(tag, {{"wartreasureId", record->dataId()}}))
        drops.emplace_back(item->Int("dropType"), item->Int("dropParam"), item->Number("dropValue"));
    return drops;
}

int64_t WarTreasure::NextBoxTime() const {
    const int64_t time = record->Int("treasureEndTime");
    return IsAwaitingNextBox() && IsInFuture(time) ? time : 0;
}

std::string WarTreasure::NextBoxText() const {
    const int64_t time = NextBoxTime();
    if (!time) return GetDesc("下一个宝箱还没有出现");
    return GetDesc("下一个宝箱将在{1}后出现",
                   DescTime("hhmmss", SecondsUntil(time), {.skipZero = true, .maxUnits = 2}));
}

#include "rules/war/wartreasure.h"

#include "config/season.h"
#include "record/player.h"
#include "record/season.h"
#include "record/warmap.h"
#include "rules/clock/servertime.h"
#include "rules/clock/timetexts.h"
#include "rules/tables/localization.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/guidewarmgr.h"

WarTreasure WarTreasure::Of() {
    WarTreasure treasure{OneRecord<record::wartreasure>({.warPlayerId = PlayerId()})};
    if (!treasure.record) return treasure;
    int64_t opened = treasure.record->smallNum();
    script::Table lessons = LogicGlobalDef.List("War_Guide_Mapping_FirstBoxCityId");
    treasure.boxes = War().GetWarTreasureConfig().maxgetbox();
    treasure.current = opened < treasure.boxes ? opened + 1 : opened;
    treasure.inTutorial = PlayerRecord()->warGuide() == TutorialState::Running &&
                          treasure.record->status() == 0 && opened < lessons.Length();
    treasure.city = treasure.inTutorial ? lessons[opened + 1].Int() : treasure.record->cityId();
    return treasure;
}

bool WarTreasure::IsSmallBoxTaken() const { return record->smallIsGet() > 0; }
bool WarTreasure::IsBigBoxTaken() const { return record->bigHasGet() > 0; }
bool WarTreasure::HasWished() const { return record->hasWish() > 0; }

bool WarTreasure::HasArmy() const {
    const record::wararmy::Fields here{.armyPlayerId = PlayerId(), .cityId = city, .moveEndTime = 0};
    return inTutorial ? OneRecord<record::warguidearmy>(here) != nullptr
                      : OneRecord<record::wararmy>(here) != nullptr;
}

bool WarTreasure::CanOpen() const {
    auto joiner = CampaignMapMgr::Joiner();
    auto where = CampaignMapMgr::City(city);
    bool isOwn = joiner && where && where->countryId() == joiner->countryId();
    return !IsSmallBoxTaken() && (inTutorial || isOwn) && HasArmy();
}

DropList WarTreasure::Contents(const char* tag) const {
    DropList drops;
    const record::smallTreasure::Fields own{.wartreasureId = record->dataId()};
    for (const auto& item : AsKind<record::smallTreasure>(AllRecords(tag, own)))
        drops.emplace_back(item->dropType(), item->dropParam(), item->dropValue());
    return drops;
}

int64_t WarTreasure::NextBoxTime() const {
    const int64_t time = record->treasureEndTime();
    return IsAwaitingNextBox() && IsInFuture(time) ? time : 0;
}

std::string WarTreasure::NextBoxText() const {
    const int64_t time = NextBoxTime();
    if (!time) return GetDesc("下一个宝箱还没有出现");
    return GetDesc("下一个宝箱将在{1}后出现",
                   DescTime("hhmmss", SecondsUntil(time), {.skipZero = true, .maxUnits = 2}));
}

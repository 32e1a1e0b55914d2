#include "app/views/war/battle/heldbattle.h"

#include "app/controls/popup.h"
#include "app/controls/recordwait.h"
#include "app/controls/viewstack.h"
#include "app/views/base/features.h"
#include "native/network.h"
#include "record/battles.h"
#include "record/warmap.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/warrecords.h"

PtrTo<record::warcitybattle> FindCityBattle(const PtrTo<record::warcitybattle>& held, int64_t cityId) {
    return held ? GetRecord<record::warcitybattle>(held->dataId())
                : OneRecord<record::warcitybattle>({.cityId = cityId});
}

void ShowBattleResult(const engine::Node& screen, const RecordPtr& battle, int64_t defender) {
    const auto show = screen.WeakCallback([battle, defender] {
        if (const ViewPtr open = FindSceneView("war.uiwarresult")) CloseSecondaryView(*open);
        OpenFeature("war.uiwarresult", battle, [] { ViewStack.openBottom(); }, defender);
    });
    // The result of a gate's battle is only shown if the city has kept its owner, so there is no new owner to
    // wait for.
    const bool isGates = battle->tag() == "warcitygatebattle";
    const auto isResultKnown = [isGates, id = battle->Int("cityId")] {
        const auto city = War().City(id);
        const auto isNext = [id](const char* tag) { return OneRecord(tag, {{"cityId", id}}) != nullptr; };
        return isGates || !city || city->status() == CityStage::Peace || isNext("warcitybattle") ||
               isNext("warcitygatebattle");
    };
    // The battle's end also brings rewards and ranks, so this runs after the messages that have arrived.
    NetWork::getInstance()->RunAfterMessages(
        [isResultKnown, show] { AwaitRecords(isResultKnown, show, WaitMode::PlayerWaits); });
}

#include "app/views/war/battle/heldbattle.h"

#include "app/controls/popup.h"
#include "app/controls/viewstack.h"
#include "app/views/base/features.h"

RecordPtr CityBattle(const RecordPtr& held, int64_t cityId) {
    return held ? GetRecord("warcitybattle", held->dataId())
                : OneRecord("warcitybattle", {{"cityId", cityId}});
}

void ShowBattleResult(RecordPtr& held, int64_t defender) {
    if (const ViewPtr open = FindSceneView("war.uiwarresult")) CloseSecondaryView(*open);
    OpenFeature("war.uiwarresult", std::exchange(held, nullptr), [] { ViewStack.openBottom(); }, defender);
}

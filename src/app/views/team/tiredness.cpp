#include "app/views/team/tiredness.h"

#include "app/controls/askserver.h"
#include "app/controls/feedback.h"
#include "app/views/base/purchase.h"
#include "engine/engine.h"
#include "engine/scene.h"
#include "message/warmap.h"
#include "record/army.h"
#include "rules/clock/servertime.h"
#include "rules/tables/localization.h"
#include "rules/tables/logicglobaldef.h"

void ClearTiredness(engine::Node& owner, const PtrTo<record::team>& team) {
    ConfirmItem(
        LogicGlobalDef.Int("War_TiredReduceItem"),
        {.describe = [](int amount) { return GetDesc("使用后减少{1}点疲劳", amount * PointsPerRestItem()); },
         .amount = [team] { return static_cast<int>(RestItemsFor(*team)); },
         .ok = owner.WeakCallback([&owner, team](int amount) {
             if (amount <= 0) return;
             if (team->tiredTime() <= ServerTime()) return FloatMsg("疲劳值已经清空", true);
             AskServer(owner,
                       request::War_TeamTiredClear{
                           .playerId = PlayerId(), .teamId = team->dataId(), .amount = amount},
                       [] { FloatMsg("使用成功", true); });
         })});
}

#include "app/views/barrack/decomposing.h"

#include "app/controls/askserver.h"
#include "app/controls/usedup.h"
#include "app/models/channel/gamedata.h"
#include "config/equipment.h"
#include "rules/economy/itemmanager.h"

void DecomposeItems(const request::Home_BarrackDecompose& request, Kept<void()> done) {
    ExpectRecordChange("item");
    AskServer(request, [=] {
        for (const auto& [item, amount] : request.badges)
            GatherGameData(SmTp_PURCHASE_TOOLS, 0, Items().GetItemTemplate(item).name(), amount, 0);
        if (done) done();
    });
}

#include "app/views/barrack/decomposing.h"

#include "app/controls/askserver.h"
#include "app/controls/usedup.h"
#include "app/models/channel/gamedata.h"
#include "native/tags/lands.h"
#include "rules/economy/itemmanager.h"

void DecomposeItems(const std::vector<ItemAmount>& items, Kept<void()> done) {
    MessageDelegate::Values values{static_cast<int64_t>(items.size())};
    for (const ItemAmount& item : items) {
        values.push_back(item.tmplId);
        values.push_back(item.amount);
    }
    ExpectRecordChange("item");
    AskServer(MSG_TAG::Home_BarrackDecompose, values, [=] {
        for (const ItemAmount& item : items)
            GatherGameData(SmTp_PURCHASE_TOOLS, 0, Items().GetItemTemplate(item.tmplId).Text("name"),
                           item.amount, 0);
        if (done) done();
    });
}

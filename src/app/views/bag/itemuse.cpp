#include "app/views/bag/itemuse.h"

#include "app/controls/askserver.h"
#include "app/controls/feedback.h"
#include "app/controls/recordwait.h"
#include "app/models/askforpayment.h"
#include "app/models/channel/gamedata.h"
#include "app/views/activity/uiactivitycardjingdong.h"
#include "app/views/base/features.h"
#include "config/equipment.h"
#include "engine/engine.h"
#include "message/smithy.h"
#include "record/goods.h"
#include "rules/economy/droptypes.h"
#include "rules/economy/itemmanager.h"
#include "rules/tables/localization.h"

namespace {

constexpr const char* choiceView = "worldmap.ui.uitreasurechoose";

void ShowGains(const config::item& tmpl, int64_t choice, const Kept<bool()>& isOpen) {
    script::Table chosen = choice ? tmpl.dropList().Sub(choice) : nullptr;
    if (chosen) return void(OpenFeature("activity.uiactivityget", script::Table::List({chosen})));
    AwaitRecords(
        isOpen,
        [] {
            auto drops = AllRecords<record::tempdrop>();
            OpenFeature("bag.uibagget", script::Table::List({drops.begin(), drops.end()}));
        },
        WaitMode::PlayerWaits);
}

void SendUseRequest(const PtrTo<record::item>& item, int64_t amount, std::optional<int64_t> choice = {}) {
    const int64_t tmplId = item->tmplId();
    if (!AskForPayment({DROP_TYPE::Item, tmplId, static_cast<double>(amount)})) return;
    const config::item tmpl = Items().GetItemTemplate(tmplId);
    AskServer(request::Item_UseItem{.itemId = item->dataId(), .amount = amount, .choice = choice},
              [=, isOpen = ChangedSinceNow("tempdrop")] {
                  ShowGains(tmpl, choice.value_or(0), isOpen);
                  GatherGameData(SmTp_PURCHASE_TOOLS, 0, tmpl.name(), amount, 0);
              });
}

void UseOne(const PtrTo<record::item>& item, int64_t choice = 0) { SendUseRequest(item, 1, choice); }

void UseOrChoose(const PtrTo<record::item>& item) {
    config::item tmpl = Items().GetItemTemplate(item->tmplId());
    int64_t kind = tmpl.subtype();
    bool several = item->stack() > 1;
    if (several && kind == ItemManager::ItemType_General)
        OpenFeature("bag.itemusemany", item, 10);
    else if (several && kind == ItemManager::ItemType_Const)
        OpenFeature("bag.itemusemany", item);
    else if (kind == ItemManager::ItemType_Choose)
        OpenFeature(choiceView, tmpl.dropList(),
                    Callback([item](CallArgs args) { UseOne(item, args[0].Int()); }), tmpl.name());
    else
        UseOne(item);
}

}  // namespace

bool CanUseItem(const PtrTo<record::item>& item) {
    config::item tmpl = Items().GetItemTemplate(item->tmplId());
    return tmpl && tmpl.type() == ItemManager::Tp_Treasure;
}

void UseItem(const PtrTo<record::item>& item) {
    if (!IsCostItem(item->tmplId())) return UseOrChoose(item);
    Confirm({.text = GetDesc("集齐四个碎片可以兑换奖励，是否确定使用？"),
             .ok = [item] { UseOrChoose(item); },
             .okTitle = "确定",
             .cancelTitle = "取消"});
}

void UseItems(const PtrTo<record::item>& item, int64_t amount) { SendUseRequest(item, amount); }

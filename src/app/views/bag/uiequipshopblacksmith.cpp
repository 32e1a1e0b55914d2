#include "app/views/bag/uiequipshopblacksmith.h"

#include "app/controls/binding.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/markup.h"
#include "app/controls/tab.h"
#include "app/controls/timeutil.h"
#include "app/views/bag/uibagget.h"
#include "app/views/base/features.h"
#include "record/goods.h"
#include "record/player.h"
#include "rules/clock/servertime.h"
#include "rules/economy/droptypes.h"
#include "rules/economy/forgemanager.h"
#include "rules/tables/localization.h"
#include "script/bind.h"

namespace {

bool HasNews() {
    if (Forge().GetCurSmithLevel() < 1) return false;
    for (const auto& piece : AllRecords<record::equip>())
        if (piece->forgeEndtime() > 0 && !IsInFuture(piece->forgeEndtime())) return true;
    return Forge().getCurrentUp().active;
}

const ViewDot equipShopBlacksmithDot{"bag.uiequipshopblacksmith", {"equip", "player"}, HasNews};
const ViewClass equipShopBlacksmithView{
    "bag.uiequipshopblacksmith", {.layout = "ui/treasure/treasure_make.csb"}, Make<UIEquipShopBlacksmith>};

}  // namespace

void UIEquipShopBlacksmith::onCreate(CallArgs) {
    int64_t number = 0;
    for (ForgeSlot& place : slot) place.Setup(++number, [this](int64_t piece) { requestedPiece_ = piece; });
    btInfo->OnClick([] { OpenFeature("bag.uiequipmakeup"); });
    Refresh();
    ShowBonus();
}

void UIEquipShopBlacksmith::Refresh() {
    const KeepCurrent kept(*this, [this] { Refresh(); });
    ShowForged();
    std::map<int64_t, PtrTo<record::equip>> forged;
    for (const auto& piece : AllRecords<record::equip>())
        if (piece->forgeEndtime() > 0) forged[piece->forgePos()] = piece;
    int64_t open = PlayerRecord()->forgepos(), number = 0;
    bool hasNext = false;
    for (ForgeSlot& place : slot) {
        ++number;
        place.Show(number <= open, forged[number]);
        const bool isFree = number <= open && !forged[number];
        place.SetGoldenButton(isFree && !hasNext);
        hasNext = hasNext || isFree;
    }
}

void UIEquipShopBlacksmith::ShowForged() {
    int64_t id = std::exchange(requestedPiece_, 0);
    auto piece = id ? GetRecord<record::equip>(id) : nullptr;
    if (!piece) return;
    auto tapped = script::Function::Native([piece](script::Args args) {
        OpenHint(args[0].GetOrThrow<engine::Node>(), HintSide::Left, "hero.uihintheroequip", piece, 0, true);
        return script::Value();
    });
    OpenFeatureWith("bag.uibagget",
                    Gains{.drops = {Drop(DROP_TYPE::Item, piece->tmplId(), 1)}, .onClick = tapped});
}

void UIEquipShopBlacksmith::ShowBonus() {
    const KeepCurrent kept(*this, [this] { ShowBonus(); });
    ForgeManager::CurrentBonus now = Forge().getCurrentUp();
    ndBonus->SetVisible(now.active);
    ndNoBonus->SetVisible(!now.active);
    if (!now.active) return;
    SetLocalString(*lbBonus, ApplyDesc(GetDesc(now.row.name())));
    SetTimeCountDown(*lbBonusTime, {}, now.endTime);
}

void UIEquipShopBlacksmith::lightMakeButton() {
    for (ForgeSlot& place : slot) place.HighlightMakeButton();
}

const script::Methods* UIEquipShopBlacksmith::ScriptMethods() const {
    static const script::Methods methods{
        {{"lightMakeButton", script::Method<&UIEquipShopBlacksmith::lightMakeButton>}},
        ViewBase::ScriptMethods()};
    return &methods;
}

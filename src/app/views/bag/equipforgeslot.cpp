#include "app/views/bag/equipforgeslot.h"

#include "app/controls/askserver.h"
#include "app/controls/feedback.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/portraitutil.h"
#include "app/controls/timeutil.h"
#include "app/controls/usedup.h"
#include "app/models/askforpayment.h"
#include "app/views/base/currencywidgets.h"
#include "app/views/base/features.h"
#include "app/views/base/purchase.h"
#include "engine/engine.h"
#include "engine/palette.h"
#include "message/smithy.h"
#include "record/goods.h"
#include "record/player.h"
#include "rules/clock/servertime.h"
#include "rules/economy/currencymanager.h"
#include "rules/economy/droptypes.h"
#include "rules/economy/forgemanager.h"
#include "rules/tables/localization.h"

namespace {

constexpr engine::Color white{255, 255, 255};

bool AskForGold(int64_t amount) {
    return AskForPayment({DROP_TYPE::Currency, CURRENCY_TYPE::RMB, static_cast<double>(amount)});
}

}  // namespace

void ForgeSlot::Setup(int64_t number, std::function<void(int64_t)> asked) {
    onRequest_ = std::move(asked);
    btMake->OnClick([number] { OpenFeature("bag.uiequipmake", number); });
    btGet->OnClick([this] { SendRequest<request::Equip_Build_Get>(); });
    btSpeed->OnClick([this] {
        if (AskForGold(ForgeManager::GetSpeedUpGold(piece_->forgeEndtime() - ServerTime())))
            SendRequest<request::Equip_Build_Speed>();
    });
    btOpen->OnClick([this] { BuySlot(); });
}

void ForgeSlot::Show(bool open, const PtrTo<record::equip>& piece) {
    piece_ = open ? piece : nullptr;
    bool finished = piece_ && !IsInFuture(piece_->forgeEndtime());
    ndForging->SetVisible(piece_ && !finished);
    ndFinished->SetVisible(finished);
    ndEmpty->SetVisible(open && !piece_);
    ndLocked->SetVisible(!open);
    StopTimeCountDown(*lbTime);
    if (piece_ && !finished) ShowForgingProgress();
    if (!open) ShowOpeningPrice();
}

void ForgeSlot::SetGoldenButton(bool isNext) {
    constexpr const char *next = "art/button.png", *other = "art/button2.png";
    if (const std::string drawn = btMake->PictureName(); drawn != next && drawn != other)
        return;  // keep a custom picture from the layout
    btMake->SetPicture(isNext ? next : other);
    btMake->TitleText().SetTextColor(engine::PaletteColor(isNext ? "ink" : "white"));
    btMake->TitleText().SetOutline(engine::PaletteColor("ink"), isNext ? 0 : 2);
}

void ForgeSlot::ShowForgingProgress() {
    SetSkeletonAnima(*ndForge, "skeleton/ui/equipforge", "Effect");
    SetTimeCountDown(*lbTime, {}, piece_->forgeEndtime(), nullptr, [this](int64_t left) { ShowPrice(left); });
}

void ForgeSlot::ShowPrice(int64_t secondsLeft) {
    int64_t price = ForgeManager::GetSpeedUpGold(secondsLeft);
    lbFree->SetVisible(price == 0);
    ndSpeedGold->SetVisible(price != 0);
    SetCurrency(CURRENCY_TYPE::RMB, static_cast<double>(price), {&*ndSpeedIcon, &*lbSpeedGold});
}

void ForgeSlot::ShowOpeningPrice() {
    lbOpenGold->SetTextColor(white);
    auto price = static_cast<double>(ForgeManager::GetOpenPosGold(PlayerRecord()->forgepos()));
    SetCurrency(CURRENCY_TYPE::RMB, price, {&*ndOpenIcon, &*lbOpenGold}, true);
}

template <class Request>
void ForgeSlot::SendRequest() {
    if (!piece_ || MsgDelegate.IsWaiting(Request::messageTag)) return;
    onRequest_(piece_->dataId());
    ExpectRecordChange("equip");  // the next piece can't be collected before this one is shown
    AskServer(Root(), Request{.equipId = piece_->dataId()}, nullptr, [this] { onRequest_(0); });
}

void ForgeSlot::BuySlot() {
    int64_t price = ForgeManager::GetOpenPosGold(PlayerRecord()->forgepos());
    if (!AskForGold(price)) return;
    std::string question =
        GetDesc("是否要花费{1}{2}开启新打造位？", price, Currencies().GetCurrencyName(CURRENCY_TYPE::RMB));
    AlertBuy(question, CURRENCY_TYPE::RMB, static_cast<double>(price),
             [] { AskServer(request::Equip_Build_OpenForgePos(), [] { FloatMsg("开槽成功", true); }); });
}

void ForgeSlot::HighlightMakeButton() {
    if (!ndEmpty->IsVisible() || light_) return;
    light_ = SetSimpleSkeleton(*btMake, "skeleton/ui/makeequip");
    light_->SetPosition(btMake->GetSize().width / 2, btMake->GetSize().height / 2);
    light_->Play("animation", true);
}

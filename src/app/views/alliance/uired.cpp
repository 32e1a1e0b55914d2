#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/feedback.h"
#include "app/controls/hastytap.h"
#include "app/controls/popup.h"
#include "app/controls/portraitutil.h"
#include "app/controls/rowplaces.h"
#include "app/controls/usedup.h"
#include "app/views/base/currencywidgets.h"
#include "engine/button.h"
#include "message/social.h"
#include "record/alliance.h"
#include "record/goods.h"
#include "rules/economy/currencymanager.h"
#include "rules/tables/logicglobaldef.h"

using namespace engine;

namespace {

// Sends a red packet, which uses up an item.
class UIRed final : public ViewBase {
    Member<Text> lbReceived{*this, "lbReceived"}, lbCoin{*this, "lbCoin"}, lbHeld{*this, "lbHeld"};
    Member<Node> ndCoin{*this, "ndCoin"}, ndRed{*this, "ndRed"};
    Member<Button> btSend{*this, "btSend"};

    void onCreate(CallArgs) override {
        const auto totals = OneRecord<record::countryPlayer>({.plyId = PlayerId()});
        const auto item = OneRecord<record::item>({.tmplId = LogicGlobalDef.Int("Country_RedItemTmplId")});
        const int64_t held = item ? item->stack() : 0;
        SetLocalString(*lbReceived, totals ? totals->totleAmt() : 0);
        SetCurrency(CURRENCY_TYPE::RMB, totals ? totals->totleCoin() : 0, {&*ndCoin, &*lbCoin});
        CenterWithParent({&*lbReceived, &*ndCoin, &*lbCoin});
        SetLocalString(*lbHeld, held);
        SetIcon(*ndRed, "other/red");
        btSend->OnClick([this, held] {
            if (IsHastyTap()) return;
            if (held == 0) return FloatMsg("红包不足", false);
            ExpectRecordChange("item");
            AskServer(*this, request::Country_RedCreate{.playerId = PlayerId()},
                      [this] { CloseSecondaryView(*this); });
        });
    }
};

const ViewClass redView{"alliance.uired", {.layout = "ui/alliance/red.csb", .popup = true}, Make<UIRed>};

}  // namespace

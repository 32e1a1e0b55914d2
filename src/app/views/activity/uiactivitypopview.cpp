#include "app/controls/popup.h"
#include "app/controls/screenturn.h"
#include "app/views/base/features.h"
#include "engine/button.h"

using namespace engine;

namespace {

// Recommends the month card or the growth plan to a player who has reached a new level.
class UIActivityPayView final : public ViewBase {
    Member<Node> panelMonthCard{*this, "panelMonthCard"}, panelGrowUp{*this, "panelGrowUp"};
    Member<Button> btnGoto{*this, "btnGoto"};

    void onCreate(CallArgs args) override {  // 1 for the month card, otherwise the growth plan
        HoldScreen(*this);
        bool card = args[0].Int() == 1;
        panelMonthCard->SetVisible(card);
        panelGrowUp->SetVisible(!card);
        btnGoto->OnClick([this, card] {
            OpenFeature("activity.uiactivitymain", card ? "card" : "growup");
            CloseSecondaryView(*this);
        });
    }
};

const ViewClass activityPayView{"activity.uiactivitypopview",
                                {.layout = "ui/activity/activity_pay.csb", .popup = true},
                                Make<UIActivityPayView>};

}  // namespace

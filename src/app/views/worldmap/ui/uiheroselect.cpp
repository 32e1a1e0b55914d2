#include "app/controls/binding.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/popup.h"
#include "app/controls/portraitutil.h"
#include "app/views/base/buyactpoint.h"
#include "app/views/base/features.h"
#include "app/views/worldmap/ui/buildingpicture.h"
#include "base/log.h"
#include "config/lands.h"
#include "config/shops.h"
#include "engine/button.h"
#include "record/world.h"
#include "rules/economy/actpointmgr.h"
#include "rules/economy/currencymanager.h"
#include "rules/tables/localization.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/world/buildingmanager.h"
#include "rules/world/gathering.h"
#include "rules/world/respoint.h"

using namespace engine;

namespace {

// A resource field that the player holds: its yield, and the button for gathering.
class UIHeroSelect final : public ViewBase {
    Maybe<Text> lbName{*this, "lbName"};
    Member<Text> lbYield{*this, "lbYield"}, lbGatherAmt{*this, "lbGatherAmt"}, lbToken{*this, "lbToken"},
        lbGatherCostAmt{*this, "lbGatherCostAmt"};
    Member<Node> ndBuildIcon{*this, "ndBuildIcon"}, ndYield{*this, "ndYield"},
        ndGatherType{*this, "ndGatherType"}, ndToken{*this, "ndToken"},
        ndGatherCostType{*this, "ndGatherCostType"};
    Member<Button> btnClose{*this, "btnClose"}, btnShow{*this, "btnShow"}, btBuyToken{*this, "btBuyToken"},
        btGather{*this, "btGather"}, btGatherHelp{*this, "btGatherHelp"};
    Member<Widget> hintToken{*this, "hintToken"};
    Maybe<Node> lyGather{*this, "lyGather"}, lyGatherCd{*this, "lyGatherCd"};
    int64_t id = 0;

    void onCreate(CallArgs args) override {  // args: building id
        id = args[0].Int();
        const config::landplace building = Buildings().GetBuildingTmpl(id);
        const config::field point = building ? ResPoints().GetResPointTmpl(building.param()) : nullptr;
        if (building && !point) printMismatch("can't find respoint template %d", building.param());
        if (!point) return CloseSecondaryView(*this);
        lbName->SetText(building.name());
        const int64_t currency = point.yieldType();
        ShowYield(HourlyYield(building), currency);
        UpdateComponent(*this, "tmpl", MergeInfo({building, point}));
        UpdateComponent(*this, "data", OneRecord<record::building>({.tmplId = id}));
        ShowBuildingPicture(*ndBuildIcon, id);
        BindButtons(currency);
        ShowTokens();
    }

    void ShowYield(double hourly, int64_t currency) {
        lbYield->SetVisible(hourly > 0);
        lbGatherAmt->SetVisible(hourly > 0);
        if (hourly <= 0) return;
        SetIcon(*ndYield, CurrencyIcon(currency));
        SetIcon(*ndGatherType, CurrencyIcon(currency));
        SetLocalString(*lbYield, hourly);
        SetLocalString(*lbGatherAmt, GatheringYield(currency));
    }

    void BindButtons(int64_t currency) {
        btnClose->OnClick([this] { CloseSecondaryView(*this); });
        BindFeature(*btnShow, "worldmap.ui.uimapresource");
        btGather->OnClick([this, currency] {
            OpenFeature("worldmap.ui.uimapcollection", currency);
            CloseSecondaryView(*this);
        });
        btBuyToken->OnClick([] { BuyActPoint(CURRENCY_TYPE::Token); });
        btGatherHelp->OnClick([this] {
            HintString(GetDesc("同一资源点采集次数越多，冷却时间越长"), *btGatherHelp, HintSide::Up, 320);
        });
        hintToken->OnClick([this] { HintString(GetDesc("token_desc"), *hintToken, HintSide::Up, 320); });
    }

    void ShowTokens() {
        const KeepCurrent kept(*this, [this] { ShowTokens(); });
        lyGatherCd->SetVisible(false);
        lyGather->SetVisible(true);
        if (!OneRecord<record::respoint>({.buildId = id}))
            printMismatch("occupied respoint %d no data!!!", id);
        const auto tokens = ActPoints().GetCurrentActPoint(CURRENCY_TYPE::Token);
        SetLocalString(*lbToken, tokens ? tokens->now : 0,
                       ActPoints().GetRecoverTmpl(CURRENCY_TYPE::Token).maxPoint());
        SetIcon(*ndToken, CurrencyIcon(CURRENCY_TYPE::Token));
        SetIcon(*ndGatherCostType, CurrencyIcon(CURRENCY_TYPE::Token));
        lbGatherCostAmt->SetText(std::to_string(LogicGlobalDef.Int("BuildingCurrencyGatherToken")));
    }
};

const ViewClass heroSelectView{
    "worldmap.ui.uiheroselect", {.layout = "ui/worldmap/hero_select.csb", .popup = true}, Make<UIHeroSelect>};

}  // namespace

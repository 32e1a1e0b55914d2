#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/feedback.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/popup.h"
#include "app/controls/portraitutil.h"
#include "app/controls/timeutil.h"
#include "app/models/guide/guideplaces.h"
#include "app/views/base/buyactpoint.h"
#include "app/views/base/dropflight.h"
#include "app/views/base/features.h"
#include "engine/button.h"
#include "engine/loadingbar.h"
#include "native/tags/lands.h"
#include "rules/city/citywork.h"
#include "rules/clock/servertime.h"
#include "rules/economy/actpointmgr.h"
#include "rules/economy/costmgr.h"
#include "rules/economy/currencymanager.h"
#include "rules/economy/droptypes.h"
#include "rules/tables/localization.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/world/gathering.h"

using namespace engine;

namespace {

struct CurrencyCell : Scope {
    Member<Node> bigskeleton{*this, "bigskeleton"}, icon{*this, "icon"}, gathering{*this, "gathering"},
        icongetcost{*this, "icongetcost"};
    Member<Text> currencyBuild{*this, "currencyBuild"}, currencyBuildCity{*this, "currencyBuildCity"},
        currencyBuildOutside{*this, "currencyBuildOutside"},
        currencyBuildCountry{*this, "currencyBuildCountry"}, lbYield{*this, "lbYield"},
        lbgetcost{*this, "lbgetcost"};
    Member<Button> btget{*this, "btget"};
    double amount = 0;  // that one gathering pays

    void Show(int currency) {
        constexpr double hour = 3600;
        const Production made = Produced(currency, hour);
        SetLocalString(*currencyBuild, made.Total());
        SetLocalString(*currencyBuildCity, made.city);
        SetLocalString(*currencyBuildOutside, made.fields);
        SetLocalString(*currencyBuildCountry, made.country);
        amount = WithCityBonus(currency,
                               made.Total() * LogicGlobalDef.Number("BuildingCurrencyGatherTime") / hour);
        SetLocalString(*lbYield, amount);
        gathering->SetVisible(amount > 0);
    }
};

// For tokens the player gets at once what is made in some hours. Then gathering rests for a while.
class UIMapCollection final : public ViewBase {
    Members<CurrencyCell> ndmiddle{*this, "ndmiddle"};  // from coins on
    Member<Text> lbToken{*this, "lbToken"}, lbGatherCdTime{*this, "lbGatherCdTime"}, lbcost{*this, "lbcost"};
    Member<Node> ndToken{*this, "ndToken"}, nddAccel{*this, "nddAccel"}, ndGold{*this, "ndGold"};
    Member<LoadingBar> pgGatherCdTime{*this, "pgGatherCdTime"};
    Member<Button> btClose{*this, "btClose"}, btnShow{*this, "btnShow"}, btBuyToken{*this, "btBuyToken"},
        touchToken{*this, "touchToken"}, btAccel{*this, "btAccel"};
    int64_t price = 0;  // of ending the rest, in gold

    static constexpr int first = CURRENCY_TYPE::Coin;
    static double TokenCost() { return LogicGlobalDef.Number("BuildingCurrencyGatherToken"); }
    static int64_t RestEnd() {
        const RecordPtr player = OneRecord("player");
        return player ? player->Int("gatherCdTime") : 0;
    }

    void onCreate(CallArgs args) override {  // the currency that is pointed out
        for (int i = 1; i <= ndmiddle.Count(); ++i) {
            const int currency = first + i - 1;
            SetIcon(*ndmiddle[i].icon, CurrencyIcon(currency));
            SetIcon(*ndmiddle[i].icongetcost, CurrencyIcon(CURRENCY_TYPE::Token));
            ndmiddle[i].lbgetcost->SetText(std::to_string(static_cast<int>(TokenCost())));
            if (args[0].Int() == currency)
                SetSkeletonAnima(*ndmiddle[i].bigskeleton, "skeleton/ui/wartreasure");
            ndmiddle[i].btget->OnClick([this, currency] { Gather(currency); });
        }
        SetIcon(*ndToken, CurrencyIcon(CURRENCY_TYPE::Token));
        SetIcon(*ndGold, CurrencyIcon(CURRENCY_TYPE::RMB));
        btClose->OnClick([this] { CloseSecondaryView(*this); });
        btnShow->OnClick([this] {
            CloseSecondaryView(*this);
            OpenFeature("worldmap.ui.uimapresource");
        });
        btBuyToken->OnClick([] { BuyActPoint(CURRENCY_TYPE::Token); });
        touchToken->OnClick(
            [this] { OpenHint(*touchToken, HintSide::Up, "hint.hintplayerenergy", CURRENCY_TYPE::Token); });
        btAccel->OnClick([this] { EndRest(); });
        OfferGuidePlace(*this, "gather", [this](int64_t) { return WhereToGather(); });
        onUpdate();
    }

    // None while he would only be refused.
    GuidePlace WhereToGather() {
        const auto tokens = ActPoints().GetCurrentActPoint(CURRENCY_TYPE::Token);
        if (RestEnd() > ServerTime() || !tokens || static_cast<double>(tokens->now) < TokenCost()) return {};
        for (int i = 1; i <= ndmiddle.Count(); ++i)
            if (ndmiddle[i].amount > 0 && !IsStorageFull(first + i - 1))
                return GuidePlace{ndmiddle[i].btget->Self()};
        return {};
    }

    void onUpdate() {
        const KeepCurrent kept(*this, [this] { onUpdate(); });
        const auto tokens = ActPoints().GetCurrentActPoint(CURRENCY_TYPE::Token);
        const script::Table recovery = ActPoints().GetRecoverTmpl(CURRENCY_TYPE::Token);
        SetLocalString(*lbToken, tokens ? tokens->now : 0, recovery ? recovery.Int("maxPoint") : 0);
        const int64_t end = RestEnd();
        const bool rests = end > ServerTime();
        for (int i = 1; i <= ndmiddle.Count(); ++i) {
            ndmiddle[i].Show(first + i - 1);
            GrayNode(*ndmiddle[i].btget, rests);
        }
        nddAccel->SetVisible(rests);
        btnShow->SetVisible(!rests);
        if (rests)
            SetTimeCountDown(
                *lbGatherCdTime, "%.2mm:%.2ss", end, [this] { onUpdate(); },
                [this](int64_t left) { ShowRest(left); });
        else
            StopTimeCountDown(*lbGatherCdTime);
    }

    void ShowRest(int64_t left) {
        constexpr int64_t minute = 60;
        price = (left + minute - 1) / minute;
        lbcost->SetText(std::to_string(price));
        pgGatherCdTime->SetPercent(static_cast<float>(100 * static_cast<double>(left) /
                                                      LogicGlobalDef.Number("BuildingCurrencyGatherCd")));
    }

    void Gather(int currency) {
        if (!CostMgr::CheckCost(DROP_TYPE::Currency, CURRENCY_TYPE::Token, TokenCost(), true).ok) return;
        if (IsStorageFull(currency)) return FloatMsg("仓库已满，无法采集", false);
        if (ServerTime() < RestEnd()) return FloatMsg("采集冷却中", false);
        AskServer(*this, MSG_TAG::Building_CurrencyGather, {currency},
                  [this, currency] { ShowGathered(currency); });
    }

    void ShowGathered(int currency) {
        onUpdate();
        const CurrencyCell& cell = ndmiddle[currency - first + 1];
        if (cell.amount <= 0) return;
        FlyDrop({DROP_TYPE::Currency, currency, cell.amount}, cell.lbYield->ToWorld({}));
        FloatMsg(GetDesc("本次采集获得{1}{2}", cell.amount, Currencies().GetCurrencyName(currency)), true);
    }

    void EndRest() {
        if (price <= 0) return;
        if (!CostMgr::CheckCost(DROP_TYPE::Currency, CURRENCY_TYPE::RMB, static_cast<double>(price), true).ok)
            return;
        if (RestEnd() <= ServerTime()) {
            FloatMsg("没有在冷却", true);
            return onUpdate();
        }
        AskServer(*this, MSG_TAG::Building_CurrencyGatherAccel, {}, [this] {
            onUpdate();
            FloatMsg("消除冷却成功", true);
        });
    }
};

const ViewClass mapCollectionView{"worldmap.ui.uimapcollection",
                                  {.layout = "ui/worldmap/map_collection.csb", .popup = true},
                                  Make<UIMapCollection>};

}  // namespace

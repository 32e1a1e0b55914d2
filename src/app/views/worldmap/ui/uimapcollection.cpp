#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/feedback.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/popup.h"
#include "app/controls/portraitutil.h"
#include "app/controls/timeutil.h"
#include "app/controls/usedplaces.h"
#include "app/models/askforpayment.h"
#include "app/models/guide/guideplaces.h"
#include "app/views/base/buyactpoint.h"
#include "app/views/base/dropflight.h"
#include "app/views/base/features.h"
#include "config/shops.h"
#include "engine/button.h"
#include "engine/loadingbar.h"
#include "engine/standin.h"
#include "message/lands.h"
#include "record/player.h"
#include "rules/city/citywork.h"
#include "rules/clock/servertime.h"
#include "rules/economy/actpointmgr.h"
#include "rules/economy/currencymanager.h"
#include "rules/economy/droptypes.h"
#include "rules/tables/localization.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/world/gathering.h"

using namespace engine;

namespace {

// Tokens buy the production of some hours at once. After that, gathering has a cooldown.
class UIMapCollection final : public ViewBase {
    Members<Node> ndmiddle{*this, "ndmiddle"};  // sources of each currency, from coins on
    Member<Text> lbToken{*this, "lbToken"}, lbcost{*this, "lbcost"};
    Maybe<Node> ndToken{*this, "ndToken"}, ndGold{*this, "ndGold"};
    Member<Node> nddAccel{*this, "nddAccel"};
    Member<LoadingBar> pgGatherCdTime{*this, "pgGatherCdTime"};
    Member<Button> btClose{*this, "btClose"}, btnShow{*this, "btnShow"}, btBuyToken{*this, "btBuyToken"},
        btAccel{*this, "btAccel"};
    // Layouts explain tokens in one of two ways: with the time until the next one, or by a tap.
    Maybe<Widget> touchToken{*this, "touchToken"}, hintToken{*this, "hintToken"};
    Maybe<Node> lyGatherCdTime{*this, "lyGatherCdTime"};
    std::vector<double> amounts;  // yield of one gathering, by currency
    int64_t price = 0;  // for ending the cooldown, in gold

    // Returns a part of a currency's row. The rows may be nested, so the search begins at the layout's root.
    template <class T = Node>
    T& PartFor(int currency, const char* list) const {
        return engine::FindPart<T>(*getResourceNode(),
                                   std::string(list) + "_" + std::to_string(currency - first + 1));
    }

    static constexpr int first = CURRENCY_TYPE::Coin, kinds = 4;
    int last = first;
    static double TokenCost() { return LogicGlobalDef.Number("BuildingCurrencyGatherToken"); }
    static int64_t CooldownEnd() {
        const auto player = OneRecord<record::player>();
        return player ? player->gatherCdTime() : 0;
    }

    void onCreate(CallArgs args) override {  // args: currency to highlight
        last = first + HideUnusedAndCountUsed(ndmiddle, kinds) - 1;
        amounts.resize(static_cast<size_t>(last) + 1);
        for (int currency = first; currency <= last; ++currency) {
            auto& btget = PartFor<Button>(currency, "btget");
            SetIcon(PartFor(currency, "icongetcost"), CurrencyIcon(CURRENCY_TYPE::Token));
            SetLocalString(PartFor<Text>(currency, "lbgetcost"), TokenCost());
            if (const NodePtr light = btget.Find("bigskeleton")) {
                light->SetVisible(args[0].Int() == currency);
                SetSkeletonAnima(*light, "skeleton/ui/wartreasure");
            }
            btget.OnClick([this, currency] { Gather(currency); });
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
        hintToken->OnClick([this] { HintString(GetDesc("token_desc"), *hintToken, HintSide::Up, 320); });
        btAccel->OnClick([this] { EndCooldown(); });
        RegisterGuidePlace(*this, "gather", [this](int64_t currency) { return WhereToGather(currency); });
        onUpdate();
    }

    // Returns the button for gathering this currency. `wanted` 0: the first currency that can be gathered.
    // Returns nothing if the player can't gather now.
    GuidePlace WhereToGather(int64_t wanted) {
        const auto tokens = ActPoints().GetCurrentActPoint(CURRENCY_TYPE::Token);
        if (CooldownEnd() > ServerTime() || !tokens || static_cast<double>(tokens->now) < TokenCost())
            return {};
        for (int currency = first; currency <= last; ++currency)
            if ((!wanted || wanted == currency) && GatherableAmount(currency) > 0 && !IsStorageFull(currency))
                return GuidePlace{PartFor(currency, "btget").Self()};
        return {};
    }

    void onUpdate() {
        const KeepCurrent kept(*this, [this] { onUpdate(); });
        const auto tokens = ActPoints().GetCurrentActPoint(CURRENCY_TYPE::Token);
        const config::recovery recovery = ActPoints().GetRecoverTmpl(CURRENCY_TYPE::Token);
        SetLocalString(*lbToken, tokens ? tokens->now : 0, recovery.maxPoint());
        const int64_t end = CooldownEnd();
        const bool isCoolingDown = IsInFuture(end);
        ShowNextToken(recovery.recoverTime());
        for (int currency = first; currency <= last; ++currency) ShowCurrency(currency, isCoolingDown);
        nddAccel->SetVisible(isCoolingDown);
        btAccel->SetVisible(isCoolingDown);
        btnShow->SetVisible(!isCoolingDown);
        // The countdown for tokens can have the same name, so the text inside `nddAccel` takes precedence.
        const bool isInGroup = nddAccel->Find("lbGatherCdTime") != nullptr;
        auto& lbGatherCdTime =
            engine::FindPart<Text>(isInGroup ? *nddAccel : *getResourceNode(), "lbGatherCdTime");
        lbGatherCdTime.SetVisible(isCoolingDown);
        if (isCoolingDown)
            SetTimeCountDown(lbGatherCdTime, "%.2mm:%.2ss", end, nullptr,
                             [this](int64_t left) { ShowCooldown(left); });
        else
            StopTimeCountDown(lbGatherCdTime);
    }

    // Tokens come at fixed intervals, which go on while the player has the maximum.
    void ShowNextToken(int64_t period) {
        const auto label = lyGatherCdTime->Find<Text>("lbGatherCdTime");
        if (!label) return;
        const auto tokens = OneRecord<record::actPoint>({.currencyType = CURRENCY_TYPE::Token});
        lyGatherCdTime->SetVisible(tokens && period > 0);
        if (!lyGatherCdTime->IsVisible()) return StopTimeCountDown(*label);
        const int64_t since = tokens->freshTime();
        SetTimeCountDown(*label, {}, since + (PeriodsSince(since, period) + 1) * period);
    }

    void ShowCurrency(int currency, bool isCoolingDown) {
        constexpr double hour = 3600;
        const Production made = ProductionDuring(currency, hour);
        Node& ndgate = PartFor(currency, "ndgate");
        const std::pair<const char*, double> sources[] = {{"currencyBuild", made.Total()},
                                                          {"currencyBuildCity", made.city},
                                                          {"currencyBuildOutside", made.fields},
                                                          {"currencyBuildCountry", made.country}};
        for (const auto& [label, value] : sources)
            SetLocalString(engine::FindPart<Text>(ndmiddle[currency - first + 1], label), value);
        double& amount = amounts.at(static_cast<size_t>(currency));
        amount = WithCityBonus(currency,
                               made.Total() * LogicGlobalDef.Number("BuildingCurrencyGatherTime") / hour);
        SetLocalString(engine::FindPart<Text>(ndgate, "lbYield"), amount);
        for (const char* part : {"btget", "ndgate", "lbgetcost", "icongetcost"})
            PartFor(currency, part).SetVisible(amount > 0);
        GrayNode(PartFor(currency, "btget"), isCoolingDown);
    }
    double GatherableAmount(int currency) const { return amounts.at(static_cast<size_t>(currency)); }

    void ShowCooldown(int64_t left) {
        price = PriceToEndRest(left);
        lbcost->SetText(std::to_string(price));
        pgGatherCdTime->SetPercent(static_cast<float>(100 * static_cast<double>(left) /
                                                      LogicGlobalDef.Number("BuildingCurrencyGatherCd")));
    }

    void Gather(int currency) {
        if (!AskForPayment({DROP_TYPE::Currency, CURRENCY_TYPE::Token, TokenCost()})) return;
        if (IsStorageFull(currency)) return FloatMsg("仓库已满，无法采集", false);
        if (ServerTime() < CooldownEnd()) return FloatMsg("采集冷却中", false);
        AskServer(*this, request::Building_CurrencyGather{.currency = currency},
                  [this, currency] { ShowGathered(currency); });
    }

    void ShowGathered(int currency) {
        onUpdate();
        const double amount = GatherableAmount(currency);
        if (amount <= 0) return;
        const Node& ndgate = PartFor(currency, "ndgate");
        FlyDrop({DROP_TYPE::Currency, currency, amount},
                ndgate.ToWorld({ndgate.GetSize().width / 2, ndgate.GetSize().height / 2}));
        FloatMsg(GetDesc("本次采集获得{1}{2}", amount, Currencies().GetCurrencyName(currency)), true);
    }

    void EndCooldown() {
        if (price <= 0) return;
        if (!AskForPayment({DROP_TYPE::Currency, CURRENCY_TYPE::RMB, static_cast<double>(price)})) return;
        if (CooldownEnd() <= ServerTime()) {
            FloatMsg("没有在冷却", true);
            return onUpdate();
        }
        AskServer(*this, request::Building_CurrencyGatherAccel(), [this] {
            onUpdate();
            FloatMsg("消除冷却成功", true);
        });
    }
};

const ViewClass mapCollectionView{"worldmap.ui.uimapcollection",
                                  {.layout = "ui/worldmap/map_collection.csb", .popup = true},
                                  Make<UIMapCollection>};

}  // namespace

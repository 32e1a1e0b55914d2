#include <algorithm>

#include "app/controls/app.h"
#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/dotscript.h"
#include "app/controls/feedback.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/listening.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/portraitutil.h"
#include "app/controls/tab.h"
#include "app/controls/tableviewutil.h"
#include "app/controls/timeutil.h"
#include "app/models/askforpayment.h"
#include "app/models/guide/guidemgr.h"
#include "app/models/guide/guideplaces.h"
#include "app/views/barrack/nodeexchange.h"
#include "app/views/barrack/shopgoods.h"
#include "app/views/base/dropflight.h"
#include "app/views/base/features.h"
#include "app/views/tavern/rarehero.h"
#include "config/heroes.h"
#include "config/shops.h"
#include "engine/engine.h"
#include "engine/scene.h"
#include "message/shops.h"
#include "record/goods.h"
#include "record/guide.h"
#include "rules/clock/servertime.h"
#include "rules/economy/costmgr.h"
#include "rules/economy/currencymanager.h"
#include "rules/economy/dropmanager.h"
#include "rules/economy/goods.h"
#include "rules/economy/shopmgr.h"
#include "rules/hero/heromanager.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {

constexpr int noticeType = 2, noticeParam = 1;  // identify the record that tells whether the notice was read

PtrTo<record::shop> SoulShop() { return OneRecord<record::shop>({.tmplId = ShopType::Souls}); }

// The shop for heroes and their souls.
class UIHeroListPageSoul final : public ViewBase {
    Member<Node> panelHeroTable{*this, "panelHeroTable"}, nodeGold{*this, "nodeGold"},
        ndBottom{*this, "ndBottom"};
    Member<Widget> btnRefresh{*this, "btnRefresh"};
    Maybe<Widget> btnBook{*this, "btnBook"};
    Maybe<Node> bookDot{*this, "bookDot"};
    Member<engine::Text> refreshtime{*this, "refreshtime"}, labelGold{*this, "labelGold"};
    std::shared_ptr<ListView> grid;

    void onCreate(CallArgs) override {
        TellServer(request::Shop_Request{.shop = ShopType::Souls});
        btnRefresh->SetVisible(true);
        btnRefresh->OnClick(
            [this] { RefreshShop(ShopType::Souls, WeakCallback([this] { grid->ScrollToStart(); })); });
        grid = AddGrid(
            *panelHeroTable,
            {.viewName = "barrack.nodeexchange",
             .cellSize = {280, 118},
             .update = [](NodeExchange& cell, const script::Value& goods) { cell.UpdateShopItem(goods); },
             .touched = [this](const script::Value& goods, int,
                               NodeExchange& card) { Buy(goods["dataId"].Int(), card); },
             .appearDelay = 1.0 / 6,
             .spread = true});
        BindFeature(*btnBook, "hero.uiherosouls");
        ShowBookDot();
        RegisterGuidePlace(*this, "goods", [this](int64_t) {  // the first goods that the player can pay
            return FindRowPlace(grid, [](const script::Value& row) {
                const auto record = GetRecord<record::shopitem>(row["dataId"].Int());
                if (!record) return false;
                const ShopGoods goods(record);
                return !goods.isSoldOut && CostMgr::CanPay(goods.prices);
            });
        });
        ShowNotice();
        Refresh();
    }

    void ShowBookDot() {
        const KeepCurrent kept(*this, [this] { ShowBookDot(); });
        bookDot->SetVisible(IsHaveDot("hero.uiherosouls"));
    }
    void ShowNotice() {
        const KeepCurrent kept(*this, [this] { ShowNotice(); });
        ndBottom->SetVisible(!OneRecord<record::lsTempData>({.type = noticeType, .param = noticeParam}));
    }

    void Request() {
        AskServer(*this, request::Shop_Request{.shop = ShopType::Souls}, [this] { grid->ScrollToStart(); });
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        auto shop = SoulShop();
        for (Node* known : {&*refreshtime, &*labelGold}) known->SetVisible(shop != nullptr);
        if (!shop) return;
        ListRows rows;
        for (const auto& goods : AllRecords<record::shopitem>({.shopId = shop->dataId()})) {
            int64_t id = goods->tmplId();
            rows.push_back(script::Table::New({{"dataId", goods->dataId()},
                                               {"shopid", ShopType::Souls},
                                               {"id", id},
                                               {"buyAmount", goods->amount()},
                                               {"shopitemTmpl", Shops().GetShopItemTmplate(id)}}));
        }
        std::sort(rows.begin(), rows.end(),
                  [](const auto& a, const auto& b) { return a["id"].Int() < b["id"].Int(); });
        grid->UpdateData(std::move(rows));
        ShowNextRefresh(*refreshtime, ShopType::Souls,
                        [this] { CallLater(WeakCallback([this] { Request(); }), 1); });
        SetIcon(*nodeGold, "currency/gold");
        SetLocalString(*labelGold, ShopRefreshPrice(ShopType::Souls));
    }

    void Buy(int64_t dataId, Node& card) {
        auto record = GetRecord<record::shopitem>(dataId);
        if (!record) return;
        const ShopGoods goods(record);
        const bool isHero = goods.drop.type != DROP_TYPE::Item && goods.drop.type != DROP_TYPE::HeroSoul;
        if (isHero && !goods.isSoldOut) return BuyHero(goods);
        BuyShopGoods(*this, card, goods);
    }

    void BuyHero(const ShopGoods& goods) {
        const Cost& price = goods.prices.at(0);
        if (!AskForPayment(price)) return;
        std::string currency = GetManager<CurrencyManager>().GetCurrencyName(price.param);
        std::string name = GetManager<DropManager>().GetDropName(goods.drop);
        auto buy = [this, id = goods.record->dataId(), hero = goods.drop.param] {
            AskServer(*this, request::Shop_Buy{.goodsId = id}, [hero] {
                Size screen = TheEngine().RunningScene()->GetSize();
                FloatMsg("购买成功", true);
                ShowRareHero(Heroes().GetHeroTemplate(hero), 1, {screen.width / 2, screen.height / 2});
            });
        };
        Confirm({.text = GetDesc("是否确认花费{1}{2}购买{3}", price.value, currency, name),
                 .ok = WeakCallback(buy),
                 .okTitle = "确定",
                 .cancelTitle = "取消"});
    }
};

const ViewClass heroListPageSoulView{"hero.uiherolistpagesoul",
                                     {.layout = "ui/hero/hero_list_pagesoul.csb", .autoLayout = true},
                                     Make<UIHeroListPageSoul>};

// Whether the goods have changed since the player last looked.
const ViewDot heroListPageSoulDot{"hero.uiherolistpagesoul", {"shopitem", "shop"}, [] {
                                      GuideMgr& guides = GetManager<GuideMgr>();
                                      if (!guides.IsFuncOpen(GuideMgr::FuncDef_Tavern) ||
                                          !guides.IsFuncOpen(GuideMgr::FuncDef_HeroExchange))
                                          return false;
                                      auto shop = SoulShop();
                                      std::optional<int64_t> renewed =
                                          Shops().GetShopTypeCurRefreshTime(ShopType::Souls);
                                      return renewed && (shop ? shop->viewOpenTime() : 0) < *renewed;
                                  }};
const DotModule<"hero.uiherolistpagesoul"> heroListPageSoulModule{"UIHeroListPageSoul"};

}  // namespace

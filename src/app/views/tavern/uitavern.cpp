#include "app/controls/app.h"
#include "app/controls/binding.h"
#include "app/controls/feedback.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/popup.h"
#include "app/controls/tab.h"
#include "app/controls/timeutil.h"
#include "app/controls/usedplaces.h"
#include "app/controls/viewstack.h"
#include "app/models/checktavern.h"
#include "app/models/guide/guidemgr.h"
#include "app/models/guide/guideplaces.h"
#include "app/views/base/features.h"
#include "app/views/hero/uiherohead.h"
#include "app/views/hero/uiherolistpagehero.h"
#include "app/views/tavern/drawprice.h"
#include "config/heroes.h"
#include "engine/button.h"
#include "engine/loadingbar.h"
#include "record/goods.h"
#include "rules/economy/costmgr.h"
#include "rules/economy/droptypes.h"
#include "rules/economy/shopmgr.h"
#include "rules/economy/tavernmgr.h"
#include "rules/hero/equipment.h"
#include "rules/hero/heromanager.h"
#include "rules/hero/heroraising.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {

constexpr int soulShop = 1, soulPage = 2;
constexpr int elite = 1, legends = 3;  // numbers of exhibitions
constexpr const char* host = "511";  // icon of the hero behind the counter

struct Offer {
    int style, amount, position;
};
constexpr Offer offers[] = {
    {TavernMgr::CrystalDraw, 1, 1}, {TavernMgr::PremiumDraw, 1, 2}, {TavernMgr::PremiumDraw, 10, 2}};

// The tavern, where heroes are recruited.
class UITavern final : public ViewBase {
    struct BuyButton : Scope {
        Maybe<Node> sprDot{*this, "sprDot"};
    };
    struct Price : Scope {
        Member<Node> ndCost{*this, "ndCost"};
    };
    struct Exhibition : Scope {
        Member<Widget> btShow{*this, "btShow"};
    };
    Members<BuyButton> btBuy{*this, "btBuy"};
    Members<Price> ndCost{*this, "ndCost"};
    Members<Exhibition> tavernExhibition{*this, "tavernExhibition"};
    Member<engine::Text> vBuyAmount{*this, "vBuyAmount"}, vvBuyCritical{*this, "vvBuyCritical"};
    Maybe<LoadingBar> barCritical{*this, "barCritical"};
    Maybe<engine::Text> refreshTime{*this, "refreshTime"};
    Members<Node> recruit{*this, "recruit"};  // one elite hero, then legends
    Maybe<Node> bgHeroIcon{*this, "bgHeroIcon"}, lbFree{*this, "lbFree"};
    Member<Node> exchangeSprDot{*this, "exchangeSprDot"};
    Member<Widget> btClose{*this, "btClose"}, btExchange{*this, "btExchange"},
        btHeroDismis{*this, "btHeroDismis"};
    bool free = false;

    void onCreate(CallArgs) override {
        for (int i = 1; i <= HideUnusedAndCountUsed(btBuy, std::size(offers)); ++i)
            btBuy[i].RootAs<Widget>().OnClick([offer = offers[i - 1]] { Recruit(offer); });
        for (int slot = 1; slot <= tavernExhibition.Count(); ++slot)
            tavernExhibition[slot].btShow->OnClick(
                [slot] { OpenFeature("tavern.uitavernexhibition", slot); });
        btExchange->OnClick([] {
            if (!GetManager<GuideMgr>().IsFuncOpen(GuideMgr::FuncDef_HeroExchange))
                return FloatMsg("功能暂未开放", false);
            AppStatic->enterScene("hero.uiherolist", soulPage);
        });
        btHeroDismis->OnClick([] {
            UIHeroListPageHero::initStatus = UIHeroListPageHero::DISMISS;
            AppStatic->enterScene("hero.uiherolist");
        });
        btClose->OnClick([] { ViewStack.openBottom(); });
        const auto draw = [this](int64_t) {  // guides don't lead to paying with diamonds
            if (!HasRoomForHeroes(1)) return GuidePlace{btHeroDismis->Self()};
            const bool isPaid = DrawPrice(TavernMgr::PremiumDraw, 1).type == DROP_TYPE::Item;
            if (free || isPaid) return GuidePlace{btBuy[2].Root().Self()};
            return Tavern().CanAffordCrystalDraw() ? GuidePlace{btBuy[1].Root().Self()} : GuidePlace{};
        };
        RegisterGuidePlace(*this, "draw", draw);
        RegisterGuidePlace(*this, "wearer", [draw](int64_t any) {
            return LacksHeroForEquipment() ? draw(any) : GuidePlace{};
        });
        RegisterGuidePlace(*this, "spare", [this](int64_t) {
            return FindSpareHero() ? GuidePlace{btHeroDismis->Self()} : GuidePlace{};
        });
        if (refreshTime) ShowRefreshCountdown();
        if (bgHeroIcon) ShowHeroFigure(*bgHeroIcon, script::Table::New({{"icon", host}}));
        for (int i = 1; i <= recruit.Count(); ++i) {  // shows some of the heroes that can be recruited
            script::Table pool = Tavern().GetExhibitionTmpl(i == 1 ? elite : legends);
            ShowHeroFigure(recruit[i], Heroes().GetHeroTemplate(pool[i == 1 ? pool.Length() : i - 1].Int()));
        }
        Refresh();
    }

    static void Recruit(const Offer& offer) {
        if (FindSceneView("tavern.uitavernresult") || !CheckTavern(offer.style, offer.amount)) return;
        OpenFeature("tavern.uitavernresult", offer.style, offer.amount, offer.position);
    }

    // Counts down to the next goods of the soul shop.
    void ShowRefreshCountdown() {
        const KeepCurrent kept(*this, [this] { ShowRefreshCountdown(); });
        std::optional<int64_t> next = Shops().GetShopTypeNextRefreshTime(soulShop);
        refreshTime->SetVisible(next.has_value());
        if (next) SetTimeCountDown(*refreshTime, {}, *next);
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        exchangeSprDot->SetVisible(IsHaveDot("hero.uiherolistpagesoul"));
        for (int i = 1; i <= HideUnusedAndCountUsed(ndCost, std::size(offers)); ++i)
            ShowDrawPrice(*ndCost[i].ndCost, offers[i - 1].style, offers[i - 1].amount);
        free = IsDrawFree(TavernMgr::PremiumDraw, 1);
        ndCost[2].Root().SetVisible(!free);
        if (lbFree) lbFree->SetVisible(free);
        if (btBuy[2].sprDot) btBuy[2].sprDot->SetVisible(free);
        SetLocalString(*vBuyAmount, Tavern().CrystalDrawsLeft());
        auto tavern = OneRecord<record::tavern>();
        const int64_t drawn = tavern ? tavern->criticalCount() & 255 : 0;
        SetLocalString(*vvBuyCritical, TavernMgr::drawsToCritical - drawn);
        barCritical->SetPercent(100 * static_cast<float>(drawn) /
                                static_cast<float>(TavernMgr::drawsToCritical));
    }
};

const ViewClass tavernView{
    "tavern.uitavern", {.layout = "ui/tavern/tavern_main.csb", .autoLayout = true}, Make<UITavern>};

}  // namespace

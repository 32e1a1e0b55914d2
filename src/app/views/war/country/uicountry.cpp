#include "app/controls/app.h"
#include "app/controls/colorutil.h"
#include "app/controls/dotscript.h"
#include "app/controls/feedback.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/layoutlook.h"
#include "app/controls/portraitutil.h"
#include "app/controls/rowplaces.h"
#include "app/controls/tab.h"
#include "app/controls/usedplaces.h"
#include "app/controls/viewstack.h"
#include "app/models/campaignmap/campaigncourse.h"
#include "app/models/guide/guidemgr.h"
#include "app/views/base/features.h"
#include "app/views/base/rewardbar.h"
#include "app/views/war/country/officedots.h"
#include "config/season.h"
#include "record/player.h"
#include "record/season.h"
#include "rules/city/citymgr.h"
#include "rules/economy/currencytypes.h"
#include "rules/economy/shopmgr.h"
#include "rules/tables/localization.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/countryresourcemgr.h"
#include "rules/war/guidewarmgr.h"
#include "rules/war/unionmgr.h"

using namespace engine;

namespace {

enum Page { Mine = 1, Titles, Communication, Shop, Chariots, Ranking, Posts, WarShop, Exchequer, WarTeams };

bool HasChariots() {
    auto joiner = CampaignMapMgr::Joiner();
    return joiner && joiner->workId() >= LogicGlobalDef.Int("War_ChariotWarTitleLeveLimit");
}

bool HasWarTeams() {
    auto profile = CampaignMapMgr::Profile();
    config::warlevel level = profile ? War().GetWarCampaignlvTmplByWarlevel(profile->warLevel()) : nullptr;
    if (!level) level = War().GetWarCampaignLevelTmpl();
    if (level && level.Has("unionOpen")) return level.unionOpen() == 1;
    return (level ? level.id() : 1) >= LogicGlobalDef.Int("WarCamUnion_OpenWarLevel");
}

bool IsOpen(int page) {
    switch (page) {
        case Communication: return City().LevelOfFunc(CityMgr::BuildingFunc_Embassy) > 0;
        case Shop: return IsFuncOpen(GuideMgr::FuncDef_CountryShop);
        case WarShop: return IsFuncOpen(GuideMgr::FuncDef_CountryWarShop);
        case Chariots: return HasChariots();
        case Posts: return PlayerRecord()->warGuide() != TutorialState::Running;
        default: return true;
    }
}

std::string WhyClosed(int page) {
    switch (page) {
        case Communication: return GetDesc("需要1级大使馆");
        case Chariots:
            return GetDesc("需要爵位{1}开启",
                           War().GetCountryWorkName(LogicGlobalDef.Int("War_ChariotWarTitleLeveLimit")));
        case Posts: return GetDesc("请先完成【国王的任务】，才可开启官职系统");
        default: return GetDesc("需要任务开启");
    }
}

constexpr const char* pageViews[] = {"war.country.uicountrymine",          "war.country.uicountrywork",
                                     "war.country.uicountrycommunication", "war.country.uicountryshop",
                                     "war.country.uicountrycar",           "war.country.uicountryrank",
                                     "war.country.uicountryoffice",        "war.country.uicountrywarshop",
                                     "war.country.uicountryexchequer",     "war.country.uicountryunion"};
const char* ViewOf(int page) { return pageViews[page - 1]; }

bool HasNews(int page) {
    if (page == Mine || !IsOpen(page)) return false;
    if (page == Communication) return Campaign().IsCommunicateDot();
    if (page == WarTeams) return WarUnion().IsDot();
    if (page == Posts) return IsHaveDot(ViewOf(page)) || IsDotKing() || IsDotServant();
    return IsHaveDot(ViewOf(page));
}

// The main panel of the player's country. Locked pages tell why they are locked.
class UICountry final : public ViewBase, public RewardBar {
    Members<Button> btTab{*this, "btTab"}, btAddGold{*this, "btAddGold"};
    Member<Node> ndTabView{*this, "ndTabView"}, lyCurrency{*this, "lyCurrency"},
        lyWarShopCurrency{*this, "lyWarShopCurrency"};
    Member<Button> btClose{*this, "btClose"};
    Tab tab;
    ViewPtr page;

    void onCreate(CallArgs args) override {  // args: tab
        btTab[Exchequer].SetVisible(Treasury().isOpening());
        for (Button& button : btTab) {
            tab.AddTabButton(button, [this](int number) { return Choose(number); });
            button.ScriptSet("bt", button.Self());  // guides read this field
        }
        ShowLocks();
        ArrangeTabs();
        selectTab(static_cast<int>(args[0].Int(Mine)));
        for (Button& button : btAddGold) BindFeature(button, "activity.uipurchase");
        btClose->OnClick([] { ViewStack.openBottom(); });
        ShowDots();
    }

    void ArrangeTabs() {
        constexpr float apart = 71;
        RowNodes buttons;
        for (int slot : {1, 3, 9, 8, 4, 7, 10, 2, 5, 6})
            if (btTab.Has(slot)) buttons.push_back(&btTab[slot]);
        StackButtons(buttons, apart);
    }

    void ShowLocks() {
        const KeepCurrent kept(*this, [this] { ShowLocks(); });
        btTab[WarTeams].SetVisible(HasWarTeams());
        for (int number = 1; number <= HideUnusedAndCountUsed(btTab, std::size(pageViews)); ++number)
            if (number != tab.GetIdx()) GrayNode(btTab[number], !IsOpen(number));
    }
    void ShowDots() {
        const KeepCurrent kept(*this, [this] { ShowDots(); });
        for (int number = 1; number <= HideUnusedAndCountUsed(btTab, std::size(pageViews)); ++number)
            ShowDot(btTab[number], HasNews(number));
    }

    bool Choose(int number) {
        if (!IsOpen(number)) {
            FloatMsg(WhyClosed(number), false);
            return false;
        }
        if (page) page->RemoveFromParent();
        page = nullptr;
        lyWarShopCurrency->SetVisible(number == WarShop);
        lyCurrency->SetVisible(number != WarShop);
        PutInto(*ndTabView, page = AppStatic->createView(ViewOf(number), ShopType::Country));
        return true;
    }

    bool selectTab(int number) {  // returns whether that tab is open now
        tab.Select(number >= 1 && number <= HideUnusedAndCountUsed(btTab, std::size(pageViews)) ? number
                                                                                                : Mine);
        return tab.GetIdx() == number;
    }

    void selectTitleAndLightUp() {
        selectTab(Titles);
        if (tab.GetIdx() != Titles || !page) return;
        NodePtr raise = page->BoundNode("btUpgrade");
        if (!raise || !raise->IsVisible() || IsGray(*raise)) return;
        auto light = New<Node>();
        light->SetPosition(raise->GetSize().width / 2, raise->GetSize().height / 2);
        raise->AddChild(light);
        SetSkeletonAnima(*light, "skeleton/ui/countrytitle");
    }

    // Returns the screen position to which a currency from the war shop flies.
    std::optional<Vec2> GetResDestPos(int64_t type) const override {
        const char* key = CURRENCY_NAME(type);
        if (!key || !lyWarShopCurrency->IsVisible()) return {};
        for (const NodePtr& cell : lyWarShopCurrency->Children())
            if (cell->IsNamed(key) || cell->StoredName().ends_with(std::string("@currency") + key))
                return FindPart(*cell, "cyType").ToWorld({});
        return {};
    }

    const script::Methods* ScriptMethods() const override {
        using Me = UICountry;
        static const script::Methods methods{
            {{"selectTab", script::Method<&Me::selectTab>},
             {"selectTitleAndLightUp", script::Method<&Me::selectTitleAndLightUp>}},
            ViewBase::ScriptMethods()};
        return &methods;
    }
};

const ViewClass countryView{
    "war.country.uicountry", {.layout = "ui/country/country.csb", .autoLayout = true}, Make<UICountry>};

// Vacant posts other than the king's only have a dot inside the panel.
const ViewDot countryDot{"war.country.uicountry", [] {
                             if (!CampaignMapMgr::CountryId()) return false;
                             for (int page : {Communication, Titles, Chariots, Shop, WarShop, WarTeams})
                                 if (HasNews(page)) return true;
                             return IsHaveDot(ViewOf(Posts));
                         }};
const DotModule<"war.country.uicountry"> countryModule{"UICountry", "IsDot"};

}  // namespace

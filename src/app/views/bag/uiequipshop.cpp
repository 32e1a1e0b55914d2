#include "app/views/bag/uiequipshop.h"

#include "app/controls/colorutil.h"
#include "app/controls/feedback.h"
#include "app/controls/layoutlook.h"
#include "app/controls/listening.h"
#include "app/controls/portraitutil.h"
#include "app/controls/scriptmodule.h"
#include "app/controls/tabtags.h"
#include "app/controls/viewstack.h"
#include "app/views/bag/uiequipshopblacksmith.h"
#include "app/views/hero/uiherohead.h"
#include "config/heroes.h"
#include "record/goods.h"
#include "rules/clock/servertime.h"
#include "rules/economy/forgemanager.h"
#include "rules/hero/heromanager.h"
#include "rules/tables/localization.h"
#include "rules/tables/logicglobaldef.h"
#include "script/bind.h"

using namespace engine;

namespace {

using PageNames = std::vector<std::string>;
const PageNames forgePages{"bag.uiequipshopblacksmith", "bag.uiequipdepose", "bag.uiequipshopsuit",
                           "bag.uiequipshopupgrade"};
const PageNames treasurePages{"bag.uitreasureengraved", "bag.uiequipshopartifact", "bag.uiequipshoprunic",
                              "bag.uiequipshopdrawing"};
constexpr int suitPage = 3, smith = 521;

void ShowPages(ViewBase& host, Tab& tab, const Members<Button>& buttons, Node& place, const PageNames& names,
               int wanted, bool isAsked) {
    const auto apart = std::make_shared<ViewPtr>();  // the open page if the layout has no tab for it
    for (Button& button : buttons)
        tab.AddTabButton(button, [apart] {
            if (const ViewPtr page = std::exchange(*apart, nullptr)) page->RemoveFromParent();
        });
    tab.startAutoTabView(host, place, names);
    if (isAsked && wanted > buttons.Count() && wanted <= std::ssize(names))
        PutInto(place, *apart = AppStatic->createView(names[static_cast<size_t>(wanted - 1)]));
    else
        tab.Select(std::max(wanted, 1));
}

void SetLocked(Widget& button, const char* neededLevel) {
    GrayNode(button, true);
    button.OnClick(
        [neededLevel] { FloatMsg(GetDesc("需铁匠铺{1}级开启", LogicGlobalDef.Int(neededLevel)), false); });
}

bool IsForging() {
    return std::ranges::any_of(AllRecords<record::equip>(),
                               [](const auto& piece) { return piece->forgeEndtime() > ServerTime(); });
}

const ViewDot equipShopDot{"bag.uiequipshop", forgePages};
const ScriptModule equipShopModule{
    "UIEquipShop",
    {{"IsHaveDot", script::Method<[] { return IsHaveDot("bag.uiequipshop"); }>},
     {"ListenTag", script::Method<[] { return CombineListenTags(forgePages); }>}}};
const ViewClass equipShopView{
    "bag.uiequipshop", {.layout = "ui/treasure/treasure.csb", .autoLayout = true}, Make<UIEquipShop>};

}  // namespace

void UIEquipShop::onCreate(CallArgs args) {  // side (1: forge, 2: treasures), page
    int side = static_cast<int>(args[0].Int(1)), page = static_cast<int>(args[1].Int(1));
    bool suitsOpen = Forge().GetCurSmithLevel() >= LogicGlobalDef.Int("EquipRand_BlackSmithLv");
    ShowPages(*this, forge_, btForge, *lyForgePage, forgePages, page == suitPage && !suitsOpen ? 1 : page,
              side != 2);
    ShowPages(*this, treasure_, btTreasure, *lyTreasurePage, treasurePages, page, side == 2);
    ShowLocks(btTreasure.Count() > 0);
    btClose->OnClick([] { ViewStack.openBottom(); });
    for (Side& button : btSide)
        sides_.AddTabButton(
            button.RootAs<Button>(),
            [this](int number) {
                ColorTabName(*btSide[number].lbSide, true);
                for (Node* panel : {&*lyForge, &*lyForgePage}) panel->SetVisible(number == 1);
                for (Node* panel : {&*lyTreasure, &*lyTreasurePage}) panel->SetVisible(number == 2);
            },
            [this](int number) { ColorTabName(*btSide[number].lbSide, false); });
    sides_.Select(side == 2 && btSide[2].Root().IsVisible() ? 2 : 1);
    ShowHeroFigure(*ndSmith, Heroes().GetHeroTemplate(smith));
    SetFrequenceCall(*ndSmith, 3, [this] {
        if (IsForging()) SwingHammer();
    });
}

void UIEquipShop::SwingHammer() {
    const std::string figure = ShownSkeletonPath(*ndSmith);
    SetSkeletonAnima(*ndSmith, figure, "greet",
                     WeakCallback([this, figure] { SetSkeletonAnima(*ndSmith, figure, "idle"); }));
}

// Shows which pages are locked because the smithy's level is too low. Runs only when the workshop is opened.
void UIEquipShop::ShowLocks(bool hasTreasures) {
    int64_t level = Forge().GetCurSmithLevel();
    bool suits = level >= LogicGlobalDef.Int("EquipRand_BlackSmithLv");
    bool treasures = level >= LogicGlobalDef.Int("EquipRand_BlackChartSmithLv");
    bool hasSuits = btForge.Has(suitPage);
    btForge[suitPage].SetVisible(hasSuits && suits);
    btSuitLocked->SetVisible(hasSuits && !suits);
    btSide[2].Root().SetVisible(hasTreasures && treasures);
    btTreasureLocked->SetVisible(hasTreasures && !treasures);
    SetLocked(*btSuitLocked, "EquipRand_BlackSmithLv");
    SetLocked(*btTreasureLocked, "EquipRand_BlackChartSmithLv");
}

void UIEquipShop::lightMakeButton() {
    if (auto* page = dynamic_cast<UIEquipShopBlacksmith*>(forge_.TabView().get())) page->lightMakeButton();
}

const script::Methods* UIEquipShop::ScriptMethods() const {
    static const script::Methods methods{{{"lightMakeButton", script::Method<&UIEquipShop::lightMakeButton>}},
                                         ViewBase::ScriptMethods()};
    return &methods;
}

// Gives scripts in the game data the forge side's current page as "m_tabView". The treasure side's page isn't
// available to them.
script::Value UIEquipShop::ScriptGet(std::string_view name) {
    return name == "m_tabView" ? script::Value(forge_.TabView()) : ViewBase::ScriptGet(name);
}

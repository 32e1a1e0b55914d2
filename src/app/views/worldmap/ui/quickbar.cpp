#include "app/views/worldmap/ui/quickbar.h"

#include "app/controls/app.h"
#include "app/controls/colorutil.h"
#include "app/controls/deliveredart.h"
#include "app/controls/feedback.h"
#include "app/controls/fillwords.h"
#include "app/controls/listening.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/portraitutil.h"
#include "app/controls/rooms.h"
#include "app/controls/tab.h"
#include "app/models/alliancenews.h"
#include "app/models/campaignmap/warentry.h"
#include "app/models/combat/combatmanager.h"
#include "app/models/guide/guidemgr.h"
#include "app/models/guide/guideplaces.h"
#include "app/views/city/cityviews.h"
#include "base/format.h"
#include "config/city.h"
#include "message/country.h"
#include "record/army.h"
#include "record/warmap.h"
#include "rules/army/soldiermanager.h"
#include "rules/army/soldierprices.h"
#include "rules/army/teammgr.h"
#include "rules/city/citymgr.h"
#include "rules/city/citywork.h"
#include "rules/economy/itemmanager.h"
#include "rules/economy/tavernmgr.h"
#include "rules/hero/equipment.h"
#include "rules/hero/heromanager.h"
#include "rules/hero/heroraising.h"
#include "rules/tables/localization.h"
#include "rules/tasks/strengthening.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/wartreasure.h"
#include "rules/world/guards.h"
#include "rules/world/mapmanager.h"

using namespace engine;

namespace {

constexpr int country = 0;  // marks the country's button; the others have a building's function
constexpr const char* countryPanel = "war.country.uicountry";
constexpr float step = 90;

struct Shortcut {
    int function;
    const char *label, *icon;
    int opensWith = 0;  // the game feature that must be open; 0: the building must exist
    bool isAlwaysOpen = false;
};
const Shortcut shortcuts[] = {  // from left to right
    {country, "国家", "mark/crown", GuideMgr::FuncDef_Transport},
    {CityMgr::BuildingFunc_Tavern, "酒馆", "city/icon_tavern", GuideMgr::FuncDef_Tavern},
    {CityMgr::BuildingFunc_Barrack, "学院", "city/icon_camp", GuideMgr::FuncDef_Barrack},
    {CityMgr::BuildingFunc_Hero, "英雄", "city/icon_heroes", 0, true},
    {CityMgr::BuildingFunc_Soldier, "士兵", "city/icon_barracks", 0, true},
    {CityMgr::BuildingFunc_Blacksmith, "宝物", "city/icon_smithy"},
    {CityMgr::BuildingFunc_Team, "部队", "city/icon_drill", 0, true},
    {CityMgr::BuildingFunc_Storage, "背包", "city/icon_storage"}};

bool HasTarget(const Shortcut& way) { return way.opensWith || City().BuildingOfFunc(way.function); }
bool IsOpen(const Shortcut& way) {
    if (way.opensWith) return IsFuncOpen(way.opensWith);
    return HasTarget(way) && (way.isAlwaysOpen || City().LevelOfFunc(way.function) > 0);
}
bool HasDot(const Shortcut& way) {
    return way.function == country ? IsHaveDot(countryPanel) : HasTarget(way) && IsDotOn(way.function);
}

void Open(const Shortcut& way) {
    if (IsOpen(way)) return CityViews().OpenFuncView(way.function);
    if (way.opensWith) return FloatMsg("功能暂未开启", false);
    FloatMsg(GetDesc("{1}尚未建造", City().BuildingOfFunc(way.function).name()), false);
}

}  // namespace

bool IsDotOn(int function) {
    switch (function) {
        case CityMgr::BuildingFunc_Tavern:
            return IsFuncOpen(GuideMgr::FuncDef_Tavern) && GetManager<TavernMgr>().HaveFreeTimes();
        case CityMgr::BuildingFunc_Barrack:
            return IsFuncOpen(GuideMgr::FuncDef_Barrack) && IsHaveDot("barrack.barrackdraw");
        case CityMgr::BuildingFunc_Hero:
            return Heroes().HaveHeroCanUpStar() || Heroes().HaveHeroCanUpSkill() ||
                   Heroes().HaveHeroCanTrain() || IsHaveDot("hero.uiherolist");
        case CityMgr::BuildingFunc_Soldier:
            return Soldiers().HaveSoldierCanUpgrade() || Soldiers().HaveSoldierUnlockRare() ||
                   Soldiers().HaveSoldierCanUpgradeUniteSkill();
        case CityMgr::BuildingFunc_Hall: return City().HaveBuildingCanBuild();
        case CityMgr::BuildingFunc_Storage: return Items().HaveItemNew();
        case CityMgr::BuildingFunc_Team:
            return Teams().HaveTeamAddSoldier() || Teams().HavaSoldierCanUpgrade();
        case CityMgr::BuildingFunc_Embassy: return AllianceNews::IsHaveNews();
        case CityMgr::BuildingFunc_Blacksmith: return IsHaveDot("bag.uiequipshop");
        default: return false;
    }
}

QuickBar::QuickBar(Node& bar) : bar_(bar) {
    for (const Shortcut& way : shortcuts) {
        const ViewPtr view =
            AppStatic->createView("base.view.uiemptyview", "ui/worldmap/map_main_funcbutton.csb");
        view->getResourceNode()->SetAnchor({0, 0});
        view->SetPosition(step * static_cast<float>(buttons_.size()), 0);
        SetIcon(view->Part("iconSpr"),
                DeliveredOrDrawnIcon(base::Format("#mainmenu/func_%d.png", way.function), way.icon));
        auto& button = view->Part<Button>("btComp");
        button.SetName("func_" + std::to_string(way.function));
        if (HasTarget(way)) {
            if (auto* name = FindText(*view, "nameNode")) {
                name->SetLetterSpacing(-2);
                name->SetText(GetDesc(way.label));
            } else if (const NodePtr picture = view->BoundNode("nameSpr"))
                SetIcon(*picture, base::Format("#mainmenu/text_%d.png", way.function));
            button.OnClick([this, &way] { way.function == country ? OpenCountry() : Open(way); });
        }
        bar.AddChild(view);
        buttons_.push_back(view);
    }
    constexpr double afterArrival = 3;
    CallLater([] { PreloadRooms({"hero.uiherolist", "soldier.uisoldierlist", "team.uiteam"}); },
              afterArrival);
    RegisterGuidePlace(bar, "learning", [this](int64_t) {
        return CanAnyHeroLearn() ? GuidePlace{ButtonOf(CityMgr::BuildingFunc_Hero).Self()} : GuidePlace{};
    });
    RegisterGuidePlace(bar, "spare", [this](int64_t) {
        if (!IsFuncOpen(GuideMgr::FuncDef_HeroSacrifice)) return GuidePlace{};
        if (FindSpareHero()) return GuidePlace{ButtonOf(CityMgr::BuildingFunc_Hero).Self()};
        return Tavern().CanAffordCrystalDraw() ? GuidePlace{ButtonOf(CityMgr::BuildingFunc_Tavern).Self()}
                                               : GuidePlace{};
    });
    RegisterGuidePlace(bar, "wearer", [this](int64_t) {
        if (!LacksHeroForEquipment()) return GuidePlace{ButtonOf(CityMgr::BuildingFunc_Hero).Self()};
        return Tavern().CanAffordCrystalDraw() ? GuidePlace{ButtonOf(CityMgr::BuildingFunc_Tavern).Self()}
                                               : GuidePlace{};
    });
    RegisterGuidePlace(bar, "revival", [this](int64_t) {
        return FindImprovementTarget(Improvement::CallBack) ? PlaceOf({Improvement::CallBack}) : GuidePlace{};
    });
    RegisterGuidePlace(bar, "leader", [this](int64_t) {
        return FindImprovementTarget(Improvement::ReplaceHero) ? PlaceOf({Improvement::ReplaceHero})
                                                               : GuidePlace{};
    });
    const auto fight = [](int64_t place) {
        return UpcomingFight{FirstPlaceToTake(place), *Combats().wasBeaten, Guides().LackedCurrency()};
    };
    const auto remedy = [=, this](int64_t place) { return PlaceOf(ImprovementFor(fight(place))); };
    const auto rally = [=, this](int64_t place) {
        const Improvement improvement = WayToGetSoldiers(fight(place));
        // If the player can only wait for the training of soldiers, points to a gift that helps in the fight,
        // such as the first day's sword.
        const NodePtr map = improvement.way == Improvement::AwaitTraining ? TopView(true) : nullptr;
        const GuidePlace gift =
            map ? FindGuidePlace(*map, script::Table::List({"gift", place})) : GuidePlace{};
        return gift ? gift : PlaceOf(improvement);
    };
    RegisterGuidePlace(bar, "remedy", remedy);
    RegisterGuidePlace(bar, "store", [](int64_t currency) {
        const NodePtr map = HasYieldToCollect(currency) ? TopView(true) : nullptr;
        return map ? GuidePlace{FindVisibleNode(*map, "btnEnterCity")} : GuidePlace{};
    });
    RegisterGuidePlace(bar, "rally", [=](int64_t place) {
        if (NeedsSoldiersFor(FirstPlaceToTake(place))) return rally(place);
        return War().IsTutorialCity(place) && IsHopeless(place) ? remedy(place) : GuidePlace{};
    });
    RegisterGuidePlace(bar, "levy",
                       [=](int64_t) { return TeamManager::AreAllTeamsEmpty() ? rally(0) : GuidePlace{}; });
    // Points to new soldiers if the player needs them to fetch the war treasure. If another country holds the
    // treasure's city, the city must be won back first.
    RegisterGuidePlace(bar, "escort", [=](int64_t) {
        const WarTreasure box = WarTreasure::Of();
        const auto city = box && !box.inTutorial ? War().City(box.city) : nullptr;
        const bool isLost = city && city->countryId() != CampaignMapMgr::CountryId();
        return (isLost ? NeedsSoldiersFor(0) : TeamManager::AreAllTeamsEmpty()) ? rally(0) : GuidePlace{};
    });
    // If all guards that drop this currency are too strong for the player, points to a way to get stronger.
    RegisterGuidePlace(bar, "growth", [=](int64_t currency) {
        const int64_t weakest = WeakestPlaceWithDrop(Maps().GetMapID(), currency);
        if (!IsHardToTake(weakest)) return GuidePlace{};
        return Teams().MissingSoldierType() ? rally(weakest) : remedy(weakest);
    });
}

// Opens the country's panel. On the war map the player has a country already, until the season ends.
// Elsewhere this must be checked first.
void QuickBar::OpenCountry() {
    if (!IsFuncOpen(GuideMgr::FuncDef_Transport)) return FloatMsg("需要开启世界地图", false);
    if (isOnWarMap_ && CampaignMapMgr::CountryId()) return void(AppStatic->enterScene(countryPanel));
    CheckHaveCountry(bar_, [this] {
        // Any reply will do: the request only records the visit.
        const auto open = [] { AppStatic->enterScene(countryPanel); };
        AskServerQuietly(bar_, request::War_VisitCountryOnce{}, open, [open](const std::string&) { open(); });
    });
}

Node& QuickBar::ButtonOf(int function) const {
    const auto way = std::ranges::find(shortcuts, function, &Shortcut::function);
    return buttons_.at(static_cast<size_t>(way - std::begin(shortcuts)))->Part("btComp");
}

GuidePlace QuickBar::PlaceOf(const Improvement& improvement) const {
    constexpr int64_t troop = 20;
    switch (improvement.way) {
        case Improvement::None: return {};
        case Improvement::EquipHero:
        case Improvement::TeachHero: return {ButtonOf(CityMgr::BuildingFunc_Hero).Self()};
        case Improvement::RaiseType:
        case Improvement::Recruit: return {ButtonOf(CityMgr::BuildingFunc_Soldier).Self()};
        case Improvement::EarnCurrency: {
            const auto type = Soldiers().GetSoldierDataByTmplId(improvement.targetId);
            GuidePlace source = UnaffordablePlace(TrainingPrice(improvement.targetId, type->level(), troop));
            source.show = [] {};
            return source;
        }
        case Improvement::Promote: {
            const auto type = Soldiers().GetSoldierDataByTmplId(improvement.targetId);
            return UnaffordablePlace(
                ReadCosts(Soldiers().GetSoldierUpLvTmpl(improvement.targetId, type->level())));
        }
        case Improvement::AwaitTraining:
            return {.show = [] {}};  // the player can only wait, so the hand points at nothing
        default: return {ButtonOf(CityMgr::BuildingFunc_Team).Self()};
    }
}

void QuickBar::Refresh(bool isOnWarMap) {
    isOnWarMap_ = isOnWarMap;
    for (size_t i = 0; i < buttons_.size(); ++i) {
        // Greys out the whole view, since the picture may be outside of the button.
        GrayNode(*buttons_[i], !IsOpen(shortcuts[i]));
        ShowDot(*buttons_[i], HasDot(shortcuts[i]));
    }
}

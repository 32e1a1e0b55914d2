// Small panels with a building's effects: for the current and the next level, or only for the highest level.
#include "app/controls/binding.h"
#include "app/controls/deliveredart.h"
#include "app/controls/portraitutil.h"
#include "app/controls/rowplaces.h"
#include "config/city.h"
#include "config/heroes.h"
#include "packages/mvc/viewbase.h"
#include "rules/army/soldiermanager.h"
#include "rules/city/citythings.h"
#include "rules/economy/currencymanager.h"
#include "rules/economy/hourlyyields.h"
#include "rules/economy/tavernmgr.h"
#include "rules/tables/localization.h"

using engine::Node;
using engine::Text;
using script::Table;

namespace {

struct InfoPanel : ViewBase {
    Maybe<Text> buildDesc{*this, "buildDesc"}, buildAmount{*this, "buildAmount"},
        buildNextAmount{*this, "buildNextAmount"}, buildStorage{*this, "buildStorage"},
        buildNextStorage{*this, "buildNextStorage"}, attrVal{*this, "attrVal"};
    Maybe<Node> buildNew{*this, "buildNew"}, attrIcon{*this, "attrIcon"};

    using FillFunction = void (*)(InfoPanel&, const BuildingState&);
    explicit InfoPanel(FillFunction fill) : fill_(fill) {}

    void onCreate(CallArgs args) override {  // the building's template
        const BuildingState building(args[0].AsTable());
        if (buildDesc) buildDesc->SetText(building.tmpl.desc());
        for (Text* told : {&*buildAmount, &*buildStorage}) told->SetVisible(true);
        fill_(*this, building);
    }
    // Shows the values for the current and the next level.
    template <class T>
    void ShowNowAndNext(T now, T next) {
        SetLocalString(*buildAmount, now);
        SetLocalString(*buildNextAmount, next);
    }

  private:
    FillFunction fill_;
};

template <InfoPanel::FillFunction Fill>
ViewPtr Panel() {
    return engine::New<InfoPanel>(Fill);
}

// Shows a producer's hourly yield and its storage, or those of the first level if it isn't built yet.
void Ore(InfoPanel& panel, const BuildingState& building) {
    const auto levels = City().GetOreTmpl(building.tmpl.tmplId());
    const config::producer now = levels.Sub(building.level), next = levels.Sub(building.level + 1);
    panel.buildNextAmount->SetVisible(now && next);
    panel.buildNextStorage->SetVisible(now && next);
    const config::producer& shown = now ? now : next;
    if (!shown) return;
    SetLocalString(*panel.buildAmount, ProducerYield(shown));
    SetLocalString(*panel.buildStorage, shown.storage());
    if (!next) return;
    SetLocalString(*panel.buildNextAmount, ProducerYield(next));
    SetLocalString(*panel.buildNextStorage, next.storage());
}

void OreAtMaxLevel(InfoPanel& panel, const BuildingState& building) {
    const config::producer row = City().GetOreTmpl(building.tmpl.tmplId()).Sub(building.level);
    if (!row) return;
    SetLocalString(*panel.buildAmount, ProducerYield(row));
    SetLocalString(*panel.buildStorage, row.storage());
}

void Storage(InfoPanel& panel, const BuildingState& building) {
    const config::storehouse now = City().GetStorageTmpl(building.level),
                             next = City().GetStorageTmpl(building.level + 1);
    panel.buildNextStorage->SetVisible(now && next);
    if (now || next) SetLocalString(*panel.buildStorage, (now ? now : next).coin());
    if (next) SetLocalString(*panel.buildNextStorage, next.coin());
}

// This panel shares its layout with others, so it hides the part that it doesn't need.
void StorageAtMaxLevel(InfoPanel& panel, const BuildingState& building) {
    panel.buildAmount->SetVisible(false);
    if (const config::storehouse row = City().GetStorageTmpl(building.level))
        SetLocalString(*panel.buildStorage, row.coin());
}

void Describe(InfoPanel& panel, const BuildingState&) {
    panel.buildAmount->SetVisible(false);
    panel.buildStorage->SetVisible(false);
}

void Barrack(InfoPanel& panel, const BuildingState& building) {
    panel.ShowNowAndNext(Soldiers().GetSoldierBuildLimit(),
                         Soldiers().GetSoldierBuildLimit(building.level + 1));
    panel.buildNew->SetVisible(false);  // training places are hired, not unlocked by levels
}
void BarrackAtMaxLevel(InfoPanel& panel, const BuildingState&) {
    SetLocalString(*panel.buildAmount, Soldiers().GetSoldierBuildLimit());
}

double ChurchProtectionPercent(int64_t level) { return std::floor(City().GetChurchProtect(level) / 10); }
void Church(InfoPanel& panel, const BuildingState& building) {
    panel.ShowNowAndNext(ChurchProtectionPercent(building.level),
                         ChurchProtectionPercent(building.level + 1));
}
void ChurchAtMaxLevel(InfoPanel& panel, const BuildingState& building) {
    SetLocalString(*panel.buildAmount, ChurchProtectionPercent(building.level));
}

void Increase(InfoPanel& panel, const BuildingState& building) {
    const int currency = static_cast<int>(building.tmpl.func()) - CityMgr::BuildingFunc_CurrencyIncrease2 +
                         CURRENCY_TYPE::Coin;
    SetLocalString(*panel.buildAmount, Currencies().GetCurrencyName(currency),
                   City().GetCurrencyIncrease(currency, building.level));
    if (!panel.buildNextAmount) return;
    Text& next = *panel.buildNextAmount;
    SetLocalString(next, City().GetCurrencyIncrease(currency, building.level + 1));
    constexpr float apart = 10;
    if (!IsPlacedByParent(next))
        next.SetPosition(next.Position().x + panel.buildAmount->Box().Right() + apart - next.Box().x,
                         next.Position().y);
}

void HeadQuarter(InfoPanel& panel, const BuildingState& building) {
    SetLocalString(*panel.buildAmount, City().GetHeadQuarterAttrs(building.level + 1)["soldiers"] -
                                           City().GetHeadQuarterAttrs()["soldiers"]);
}

void SoldierSchool(InfoPanel& panel, const BuildingState& building) {
    const int func = static_cast<int>(building.tmpl.func());
    const std::vector<script::Entry> step = City().GetSoldierSchoolTmpl(func, building.level + 1).Entries();
    panel.getResourceNode()->SetVisible(!step.empty());
    if (step.empty()) return;
    SetLocalString(*panel.buildAmount,
                   GetDesc("soldierType", func - CityMgr::BuildingFunc_SoldierSchoolTp1 + 1));
    const script::Entry first = step.front();
    const std::string icon = "feat/" + first.key.Text();
    SetIcon(*panel.attrIcon, DeliveredOrDrawnIcon(icon, icon + "_b"));
    SetLocalString(*panel.attrVal, GetDesc(first.key.Text()), first.value.Number());
}

int64_t HighestHeroLevel(int64_t tavern) { return Tavern().GetTavernLvTmpl(tavern).heroLevel(); }
void Tavern(InfoPanel& panel, const BuildingState& building) {
    panel.ShowNowAndNext(HighestHeroLevel(building.level), HighestHeroLevel(building.level + 1));
}
void TavernAtMaxLevel(InfoPanel& panel, const BuildingState& building) {
    SetLocalString(*panel.buildAmount, HighestHeroLevel(building.level));
}

void Team(InfoPanel& panel, const BuildingState& building) {
    panel.ShowNowAndNext(City().GetMaxTeam(), City().GetMaxTeam(building.level + 1));
}
void TeamAtMaxLevel(InfoPanel& panel, const BuildingState&) {
    SetLocalString(*panel.buildAmount, City().GetMaxTeam());
}

const ViewClass views[]{
    {"city.building.uioreinfo", {.layout = "ui/city/city_building_ore.csb"}, Panel<Ore>},
    {"city.building.uioremaxlv", {.layout = "ui/city/city_building_maxLv.csb"}, Panel<OreAtMaxLevel>},
    {"city.building.uistorageinfo", {.layout = "ui/city/city_building_storage.csb"}, Panel<Storage>},
    {"city.building.uistroagemaxlv", {.layout = "ui/city/city_building_maxLv.csb"}, Panel<StorageAtMaxLevel>},
    {"city.building.uibarrackinfo", {.layout = "ui/city/city_building_barrack.csb"}, Panel<Barrack>},
    {"city.building.uibarrackmaxlv",
     {.layout = "ui/city/city_building_barrackmaxLv.csb"},
     Panel<BarrackAtMaxLevel>},
    {"city.building.uichurchinfo", {.layout = "ui/city/city_building_church.csb"}, Panel<Church>},
    {"city.building.uichurchmaxlv",
     {.layout = "ui/city/city_building_churchmaxLv.csb"},
     Panel<ChurchAtMaxLevel>},
    {"city.building.uicurrencyincreaseinfo", {.layout = "ui/city/city_building_outres.csb"}, Panel<Increase>},
    {"city.building.uicurrencyincreasemaxlv",
     {.layout = "ui/city/city_building_outresmaxLv.csb"},
     Panel<Increase>},
    {"city.building.uiheadquarterinfo", {.layout = "ui/city/city_building_command.csb"}, Panel<HeadQuarter>},
    {"city.building.uisoldierschoolinfo",
     {.layout = "ui/city/city_building_train.csb"},
     Panel<SoldierSchool>},
    {"city.building.uitaverninfo", {.layout = "ui/city/city_building_tarven.csb"}, Panel<Tavern>},
    {"city.building.uitavernmaxlv",
     {.layout = "ui/city/city_building_tarvenmaxLv.csb"},
     Panel<TavernAtMaxLevel>},
    {"city.building.uiteaminfo", {.layout = "ui/city/city_building_troops.csb"}, Panel<Team>},
    {"city.building.uiteammaxlv", {.layout = "ui/city/city_building_troopsmaxLv.csb"}, Panel<TeamAtMaxLevel>},
    {"city.building.uimaxlv", {.layout = "ui/city/city_building_maxLv.csb"}, Panel<Describe>},
};

}  // namespace

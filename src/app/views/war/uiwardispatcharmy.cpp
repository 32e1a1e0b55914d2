#include "app/views/war/uiwardispatcharmy.h"

#include "app/controls/app.h"
#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/feedback.h"
#include "app/controls/hastytap.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/layoutlook.h"
#include "app/controls/popup.h"
#include "app/controls/rowplaces.h"
#include "app/controls/tableviewutil.h"
#include "app/controls/windowsize.h"
#include "app/models/askforpayment.h"
#include "app/models/autoadd.h"
#include "app/models/campaignmap/truce.h"
#include "app/models/guide/guideplaces.h"
#include "app/views/base/currencywidgets.h"
#include "base/mismatch.h"
#include "config/warmap.h"
#include "engine/engine.h"
#include "engine/scene.h"
#include "record/army.h"
#include "record/player.h"
#include "record/season.h"
#include "record/warmap.h"
#include "rules/army/teamchanges.h"
#include "rules/army/teammgr.h"
#include "rules/economy/costmgr.h"
#include "rules/economy/currencymanager.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/cityattack.h"
#include "rules/war/guidewarmgr.h"
#include "rules/war/marches.h"
#include "rules/war/officemgr.h"
#include "rules/war/warrecords.h"

using namespace engine;

void UIWarDispatchArmy::Start(int64_t city, Orders orders) {
    cityId = city;
    orders_ = std::move(orders);
    if (!War().City(city) || !War().Joiner() || !War().GetCityConfig(city))
        throw base::Mismatch("there is no war city %d", city);
    for (const auto& team : Teams().GetAllTeams()) teamAry.push_back({team});
    AddRows();
    warning_ = Warning();
    btClose->OnClick([this] { CloseSecondaryView(*this); });
    btAutoAdd->OnClick([this] { FillUpTeams(); });
    btDispatch->OnClick([this] { Dispatch(); });
    btTrans->OnClick([this] { Teleport(); });
    RegisterGuidePlace(*this, "refill", [this](int64_t) {
        PtrsTo<record::team> teams = TeamsOutOfBattle();
        std::erase_if(teams, [](const auto& team) { return !CanReceiveSoldiers(team); });
        return Teams().PlanAutoAdd(teams).fills.empty() ? GuidePlace{} : GuidePlace{btAutoAdd->Self()};
    });
    RegisterGuidePlace(*this, "ready", [this](int64_t) {  // an idle team, as long as none is chosen
        for (size_t i = 0; i < rows_.size() && ChosenTeams().empty(); ++i)
            if (!teamAry[i].isGray && !MarchPlan::Of(*teamAry[i].data, cityId, War().CountryId()).moveEndTime)
                return GuidePlace{rows_[i]->TouchArea()};
        return GuidePlace{};
    });
    RegisterGuidePlace(*this, "travel", [this](int64_t) {  // only if a chosen team isn't in the city yet
        const bool isQuick = ndTrans->IsVisible() && btTrans->IsBright();
        return CountTravellingTeams() > 0 ? GuidePlace{(isQuick ? btTrans : btDispatch)->Self()}
                                          : GuidePlace{};
    });
    Refresh();
}

void UIWarDispatchArmy::AddRows() {
    for (size_t i = 0; i < teamAry.size(); ++i) {
        auto row = AppStatic->createViewAs<UIWarDispatchTeamNode>("war.uiwardispatchteamnode",
                                                                  WeakCallback([this] { Refresh(); }));
        FindOrAddCenterNode(*ndTeamList).AddChild(row);
        const float width = getCustomCellSize(*ndTeamList, row->GetSize()).width;
        row->SetPosition((static_cast<float>(i) - static_cast<float>(teamAry.size() - 1) / 2) * width, 0);
        rows_.push_back(row);
        Node& window = *getResourceNode();
        constexpr float edges = 60, buttons = 1100;
        ResizeWindow(window,
                     {std::max(buttons, width * static_cast<float>(i + 1) + edges), window.GetSize().height});
    }
}

UIWarDispatchArmy::TeamIds UIWarDispatchArmy::ChosenTeams() const {
    TeamIds ids;
    for (const DispatchTeam& team : teamAry)
        if (team.sel.value_or(false) && !team.isGray) ids.push_back(team.data->dataId());
    return ids;
}

void UIWarDispatchArmy::Refresh() {
    const KeepCurrent kept(*this, [this] { Refresh(); });
    const auto joiner = War().Joiner();
    // The player's war has ended meanwhile.
    if (!joiner || !War().City(cityId)) return CloseSecondaryView(*this);
    const int64_t country = joiner->countryId();
    for (size_t i = 0; i < rows_.size(); ++i) rows_[i]->onUpdate(teamAry[i], cityId, country);
    lbCost->SetVisible(false);
    GrayNode(*btDispatch, ChosenTeams().empty());
    // Hides the button for marching to the city where the country assembles: teams are teleported there,
    // unless the city has fallen.
    ndDispatch->SetVisible(!Offices().isAssembleCity(cityId) || !CanTeleport());
    ShowMarch(country);
    ShowTeleport();
    CenterButtons();
}

// Shows the time until the last chosen team arrives.
void UIWarDispatchArmy::ShowMarch(int64_t country) {
    const KeepCurrent kept(*this, [this, country] { ShowMarch(country); });
    int64_t longest = 0;
    for (const DispatchTeam& team : teamAry)
        if (team.sel.value_or(false) && !team.isGray)
            longest = std::max(longest, MarchPlan::Of(*team.data, cityId, country).RemainingSeconds());
    ndMarch->SetVisible(longest > 0);
    lbMarch->SetText(MarchTime(longest));
}

// ---- teleport: free to the city where the country assembles, paid to the country's own big cities

bool UIWarDispatchArmy::CanTeleport() const {
    return (War().IsWarBigCity(cityId) || Offices().isAssembleCity(cityId)) &&
           War().City(cityId)->countryId() == War().Joiner()->countryId();
}

int64_t UIWarDispatchArmy::CountTravellingTeams() const {
    return std::ranges::count_if(teamAry, [this](const DispatchTeam& team) {
        return team.sel.value_or(false) && !team.isGray &&
               !MarchPlan::Of(*team.data, cityId, War().CountryId()).isThere;
    });
}

Cost UIWarDispatchArmy::TeleportPrice() const {
    Cost price = PriceToTeleport(*War().City(cityId));
    price.value *= static_cast<double>(ChosenTeams().size());
    return price;
}

void UIWarDispatchArmy::ShowTeleport() {
    ndTrans->SetVisible(CanTeleport());
    if (!ndTrans->IsVisible()) return;
    const auto [type, currency, price] = TeleportPrice();
    SetCurrency(currency, price, {.icon = &*ndTransCostTp, .value = &*lbTransCostVal});
    const bool isFree = Offices().isAssembleCity(cityId);
    lbSilver->SetVisible(!isFree);
    SetLocalString(*lbSilver, Currencies().GetCurrency(currency));
    GrayNode(*btTrans, !isFree && (ChosenTeams().empty() || !CostMgr::CheckCost(type, currency, price).ok));
}

void UIWarDispatchArmy::Teleport() {
    const TeamIds teams = ChosenTeams();
    if (teams.empty() || !CanTeleport()) return;
    const Cost price = TeleportPrice();
    if (!AskForPayment(price)) return;
    auto go = WeakCallback([this, teams] {
        if (orders_.teleport) orders_.teleport(teams);
    });
    if (price.param != CURRENCY_TYPE::RMB || price.value <= 0) return go();
    Confirm({.text = GetDesc("确认花费{1}钻石传送到这个据点吗", price.value), .ok = go, .okTitle = "瞬 移"});
}

// ---- dispatch

// Warns beginners if another country's walled city is too strong for them.
std::string UIWarDispatchArmy::Warning() const {
    const auto city = War().City(cityId);
    const auto player = OneRecord<record::player>();
    if (!War().Profile() || !player || city->countryId() == War().CountryId()) return {};
    const config::warcity row = War().GetWarMapTmpl(cityId);
    if (row.durable() <= 0) return {};
    const int64_t level = player->level();
    const bool isInside = city->status() == CityStage::Inside;
    if (level < 8 && row.level() == 2) return GetDesc(isInside ? "派遣1" : "派遣2");
    if (level < 11 && row.level() == 3) return GetDesc(isInside ? "派遣3" : "派遣4");
    return {};
}

bool UIWarDispatchArmy::IsTruce() const {
    const auto player = OneRecord<record::player>();
    return War().Profile() && player && player->warGuide() != TutorialState::Running &&
           IsAtTruce(*War().City(cityId), War().CountryId());
}

void UIWarDispatchArmy::Dispatch() {
    const TeamIds teams = ChosenTeams();
    if (teams.empty() || IsHastyTap()) return;
    if (IsTruce()) return TellTruceHours("休战期禁止出征", "War_BattleDoubleTiredTime");
    auto go = WeakCallback([this, teams] {
        if (orders_.dispatch) orders_.dispatch(teams);
    });
    if (warning_.empty()) return go();
    Confirm({.text = warning_, .ok = go, .okTitle = "确定", .cancelTitle = "取消"});
}

PtrsTo<record::team> UIWarDispatchArmy::TeamsOutOfBattle() const {
    PtrsTo<record::team> teams;
    for (const DispatchTeam& team : teamAry)
        if (const auto army = WarArmyOf(*team.data); !army || army->status() >= 0) teams.push_back(team.data);
    return teams;
}

void UIWarDispatchArmy::FillUpTeams() {
    const PtrsTo<record::team> teams = TeamsOutOfBattle();
    if (teams.size() < teamAry.size()) FloatMsg("部分部队正在城战中，无法补兵", false);
    if (!teams.empty())
        DoTeamAutoAdd(teams, WeakCallback([this] {
                          for (const auto& row : rows_) row->CheckSoldierAnimation();
                      }));
}

void UIWarDispatchArmy::CenterButtons() {
    constexpr float apart = 282;
    const RowNodes line{&*btClose, &*btAutoAdd, &*ndDispatch, &*ndTrans};
    unsigned control = CLOSE;
    for (Node* node : line) {
        if (!(orders_.controls & control)) node->SetVisible(false);
        control <<= 1;
    }
    CenterVisibleNodes(line, {}, apart);
}

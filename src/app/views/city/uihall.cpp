#include "app/controls/app.h"
#include "app/controls/hintbase.h"
#include "app/controls/listening.h"
#include "app/controls/popup.h"
#include "app/controls/screenturn.h"
#include "app/models/guide/guideplaces.h"
#include "app/views/base/features.h"
#include "rules/city/citywork.h"
#include "rules/economy/costmgr.h"

using namespace engine;

namespace {

// Lists the city's buildings, or only those with a place in the layout. A tap builds or upgrades a building,
// or shows what is missing. The popup closes after work has started.
class UIHall final : public ViewBase {
    static constexpr float middleBegins = 415, middleEnds = 455;
    Maybe<Node> ndBuildings{*this, "ndBuildings"};
    Members<Node> ndBuilding{*this, "ndBuilding"};  // by building id
    int64_t slot = 0;  // slot of the work queue from which the popup was opened, or 0
    int working = 0;
    std::map<int64_t, ViewPtr> cells;

    void onCreate(CallArgs args) override {  // queue slot
        slot = args[0].Int();
        working = City().GetWorkingAmount();
        for (int id : BuildingIds()) DelayCallQueue(WeakCallback([this, id] { AddCell(id); }));
        HoldScreen(*this);  // guides have to wait until the whole list exists and can be scrolled
        DelayCallQueue(WeakCallback([this] {
            RegisterGuidePlace(*this, "raisable", [this](int64_t) { return BuildingToUpgrade(); });
            RegisterGuidePlace(*this, "unbuilt", [this](int64_t kind) { return PlaceToBuild(kind); });
            ReleaseScreen(*this);
        }));
        ListenPlayerDataChange(*this, {"homebuilding"}, [this] {
            if (City().GetWorkingAmount() > std::exchange(working, City().GetWorkingAmount()))
                CloseSecondaryView(*this);
        });
    }

    // The buildings' ids from the top row to the bottom row, each from left to right.
    std::vector<int> BuildingIds() const {
        std::vector<int> ids;
        const bool hasBoard = ndBuilding.Count() > 0;
        for (const script::Entry& entry : City().GetBuildingTmpls().Entries())
            if (const int id = static_cast<int>(entry.key.Int()); !hasBoard || ndBuilding.Has(id))
                ids.push_back(id);
        std::ranges::sort(ids, {}, [&](int id) {
            if (!hasBoard) return std::tuple(0.f, 0.f, id);
            const Node& place = ndBuilding[id];
            return std::tuple(-place.Parent()->Position().y, place.Position().x, id);
        });
        return ids;
    }

    // The building that guides recommend to upgrade: the hall, then the drill ground, then the cheapest one.
    // If the player can't pay for any, points to a source of what is missing for the cheapest one.
    GuidePlace BuildingToUpgrade() {
        const auto costsOf = [](int64_t id) {  // empty if it can't be upgraded
            const BuildingState building = BuildingStateOf(id);
            const bool mayRise =
                building.NextLevelRow() && !building.upgradeTime && UnmetCondition(building, false).empty();
            return mayRise ? UpgradeCosts(building) : CostList{};
        };
        const auto rank = [&](const auto& cell) {
            const CostList costs = costsOf(cell.first);
            const bool isDear = !CostMgr::CanPay(costs);
            const int64_t func = City().GetBuildingTmpl(cell.first).func();
            const int order = isDear || func == CityMgr::BuildingFunc_Hall ? 0
                              : func == CityMgr::BuildingFunc_Team         ? 1
                                                                           : 2;
            return std::tuple(costs.empty(), isDear, order, costs.empty() ? 0 : costs.front().value);
        };
        const auto best = std::ranges::min_element(cells, {}, rank);
        const CostList costs = best == cells.end() ? CostList{} : costsOf(best->first);
        if (costs.empty()) return {};
        return CostMgr::CanPay(costs) ? ScrolledPlace(best->second) : UnaffordablePlace(costs);
    }
    GuidePlace PlaceToBuild(int64_t kind) {
        const auto plot = std::ranges::find_if(cells, [kind](const auto& cell) {
            const BuildingState building = BuildingStateOf(cell.first);
            return building.tmpl.tmplId() == kind && building.level == 0 && !building.upgradeTime &&
                   UnmetCondition(building, false).empty();
        });
        return plot == cells.end() ? GuidePlace{} : ScrolledPlace(plot->second);
    }

    void AddCell(int id) {
        ViewPtr cell = AppStatic->createView(
            "city.uitinyhallbuild", id,
            WeakCallback([this, id](CallArgs args) { OpenBuilding(id, args[0].GetOrThrow<Node>()); }));
        cell->SetSize(cell->getResourceNode()->GetSize());
        cell->getResourceNode()->SetAnchor({0, 0});
        if (ndBuilding.Has(id)) {
            cell->SetAnchor({0.5f, 0.5f});
            ndBuilding[id].AddChild(cell);
            cell->SetPosition(ndBuilding[id].GetSize().width / 2, ndBuilding[id].GetSize().height / 2);
        } else {
            ndBuildings->AddChild(cell);
        }
        cells[id] = cell;
        constexpr Color left{128, 224, 255}, right{255, 206, 142}, middle{255, 144, 0};
        const float x = PositionX(id);
        const NodePtr ground = cell->BoundNode("imgBuildBg");  // without it the cell itself is the background
        (ground ? ground.get() : cell->getResourceNode())
            ->SetTint(x < middleBegins ? left
                      : x > middleEnds ? right
                                       : middle);
    }
    float PositionX(int id) {
        return ndBuilding.Has(id) ? ndBuilding[id].Position().x : cells[id]->Position().x;
    }

    void OpenBuilding(int id, Node& cell) {
        BuildingState building = BuildingStateOf(id);
        if (building.NextLevelRow() && UnmetCondition(building, false).empty()) {
            OpenFeature("city.uihallbuilding", building.tmpl, slot);
            return;
        }
        auto hint = AppStatic->createViewAs<HintBase>("city.hinthallbuilding", id,
                                                      WeakCallback([this] { CloseSecondaryView(*this); }));
        hint->ShowBeside(cell, PositionX(id) < middleBegins ? HintSide::Right : HintSide::Left);
    }
};

const ViewClass hallView{"city.uihall", {.layout = "ui/city/city_hall_1.csb", .popup = true}, Make<UIHall>};

}  // namespace

#include "app/controls/binding.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/layoutlook.h"
#include "app/controls/tableviewutil.h"
#include "app/views/team/uiwallnode.h"
#include "rules/city/citymgr.h"

using namespace engine;

namespace {

// The teams that defend the city: three places on its wall.
class UIWallPage final : public ViewBase {
    Member<Text> labelWallInfo{*this, "labelWallInfo"};
    Maybe<Node> lyPlaces{*this, "lyPlaces"};
    std::shared_ptr<ListView> list;

    void onCreate(CallArgs) override {
        SetLocalString(*labelWallInfo, City().LevelOfFunc(CityMgr::BuildingFunc_Wall), City().GetWallDesc());
        Node& area = FindOrAddArea(lyPlaces, *getResourceNode(), {786, 440});
        list = AddList(area, {.viewName = "team.uiwallnode",
                              .cellSize = {0, 200},
                              .update = [](UIWallNode& cell, int64_t place) { cell.Show(place); }});
        Refresh();
        list->ScrollToStart();
    }
    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        list->UpdateData({1, 2, 3});
    }
};

const ViewClass wallPageView{"team.uiwallpage", {.layout = "ui/troops/troops_wall.csb"}, Make<UIWallPage>};

}  // namespace

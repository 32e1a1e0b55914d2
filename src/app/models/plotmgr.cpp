#include "app/models/plotmgr.h"

#include "app/controls/app.h"
#include "app/controls/askserver.h"
#include "app/controls/popup.h"
#include "app/models/guide/guideview.h"
#include "base/clock.h"
#include "base/log.h"
#include "config/tasks.h"
#include "engine/engine.h"
#include "native/network.h"
#include "message/raids.h"
#include "record/guide.h"
#include "record/player.h"
#include "rules/records/records.h"
#include "rules/tables/config.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/warrecords.h"
#include "base/mismatch.h"

namespace {

const ManagerClass<PlotMgr> plotMgr{"plot.plotmgr"};
const ConfigCompletion plotIds{"plots", [](int64_t id, script::Table& plot) { plot.Set("id", id); }};

constexpr int plotZ = 3, deployment = 1, holyCityLevel = 6;
enum LsTempDataType : int { WarPlot = 3, PendingPlot = 4 };

int64_t DuePlotOnWarMap(const PtrTo<record::plot>& plot) {
    if (plot->worldPlotId() > 0) return plot->worldPlotId();
    if (HolyCity() && PlayerRecord()->level() >= holyCityLevel)
        if (auto due = OneRecord<record::lsTempData>({.type = WarPlot}))
            return SearchUINode("war.uiwarminimap") ? due->value() : due->param();
    constexpr int mayRaid = 1;
    // The story ends at a castle that the player must be able to raid.
    if (War().GetRaidStatus() != mayRaid) return 0;
    if (auto due = OneRecord<record::lsTempData>({.type = PendingPlot})) {
        TellServer(request::Mgr_Raid());
        return due->value();
    }
    return 0;
}

int64_t DuePlotOnHomeMap(int64_t planned) {
    if (planned > 0) return planned;
    auto due = OneRecord<record::lsTempData>({.type = PendingPlot});
    return due ? due->param() : 0;
}

}  // namespace

config::story PlotMgr::GetPlotTmpl(int64_t plotId) {
    const auto plot = Config<config::story>(plotId);
    if (!plot) throw base::Mismatch("plot no tmpl %d", plotId);
    return plot;
}

ViewPtr PlotMgr::ForceOpenPlot(int64_t plotId, const script::Table& values) {
    if (!plotId) return nullptr;
    GetPlotTmpl(plotId);
    ViewPtr view = AppStatic->createView("plot.uiplot", plotId, values);
    engine::TheEngine().RunningScene()->AddChild(view, plotZ);
    return view;
}

// Returns the id of the story that is due in the running scene, or 0. Popups over the scene don't matter.
int64_t PlotMgr::DuePlot() {
    auto plot = OneRecord<record::plot>();
    engine::Node* scene = engine::TheEngine().RunningScene();
    if (!plot || !scene) return 0;
    for (auto child = scene->Children().rbegin(); child != scene->Children().rend(); ++child) {
        std::string name = (*child)->Name();
        int64_t due = 0;
        if (name == "city.uicity") due = DuePlotOnHomeMap(plot->cityPlotId());
        if (name == "worldmap.mapscene") due = DuePlotOnHomeMap(plot->mapPlotId());
        if (name == "campaignmap.mapscene") due = DuePlotOnWarMap(plot);
        if (name == "combat.combatscene" && (*child)->ScriptGet("m_nSceneStatus").Int() == deployment)
            due = plot->combatPlotId();
        if (due > 0) return due;
    }
    return 0;
}

void PlotMgr::MarkAsTold(int64_t plotId) {
    *told_ = plotId;
    toldUntil_ = base::TheClock().MonotonicTime() + NetWork::deadSeconds;
}

script::Value PlotMgr::TriggerPlot() {
    int64_t due = DuePlot();
    if (due != *told_ || base::TheClock().MonotonicTime() > toldUntil_) *told_ = 0;
    if (due == 0 || due == missing_ || due == *told_) return {};
    if (Config<config::story>(due)) return ForceOpenPlot(due);
    missing_ = due;  // reported once, since the story stays due
    printMismatch("plot no tmpl %d", due);
    return {};
}

int64_t PlotMgr::openPlotCount() const {
    const engine::Node* scene = engine::TheEngine().RunningScene();
    return scene ? std::ranges::count_if(scene->Children(),
                                         [](const engine::NodePtr& view) {
                                             return view->Name() == "plot.uiplot" &&
                                                    !view->Attached<IgnoredByGuides>();
                                         })
                 : 0;
}

const script::Methods* PlotMgr::ScriptMethods() const {
    using script::Method;
    static const script::Methods methods{{"GetPlotTmpl", Method<&PlotMgr::GetPlotTmpl>},
                                         {"ForceOpenPlot", Method<&PlotMgr::ForceOpenPlot>},
                                         {"TriggerPlot", Method<&PlotMgr::TriggerPlot>},
                                         {"openPlotCount", script::Field<&PlotMgr::openPlotCount>}};
    return &methods;
}

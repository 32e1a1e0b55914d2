// The story dialogues, and which of them is due.
#pragma once
#include "config/names/tasks.h"
#include "packages/mvc/viewclass.h"
#include "rules/managers.h"
#include "rules/records/perplayer.h"

class PlotMgr final : public ManagerBase {
  public:
    config::story GetPlotTmpl(int64_t plotId);  // includes the `id`; throws if there is no such story
    // Opens a story over everything else; 0 means no story. Its lines may refer to the values: "${before}".
    ViewPtr ForceOpenPlot(int64_t plotId, const script::Table& values = nullptr);
    // Opens the dialogue that is due in the current scene; nil if there is none.
    script::Value TriggerPlot();
    void MarkAsTold(int64_t plotId);  // marks a story as told, since its record may arrive a moment later
    int64_t openPlotCount() const;  // doesn't count stories that are fading out

    const script::Methods* ScriptMethods() const override;

  private:
    int64_t DuePlot();
    int64_t missing_ = 0;  // a story that was due, but has no table
    PerPlayer<int64_t> told_;
    double toldUntil_ = 0;
};

inline PlotMgr& Plots() { return GetManager<PlotMgr>(); }

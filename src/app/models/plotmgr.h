// The story dialogues: which one is due.
#pragma once
#include "packages/mvc/viewclass.h"
#include "rules/managers.h"

class PlotMgr final : public ManagerBase {
  public:
    script::Table GetPlotTmpl(int64_t plotId);  // with its `id`; throws when there is none
    // Over whatever shows; 0 is no story. Its lines may name the values: "${before}".
    ViewPtr ForceOpenPlot(int64_t plotId, const script::Table& values = nullptr);
    // The dialogue that is due on the screen's scene, or nil.
    script::Value TriggerPlot();
    void SetTold(int64_t plotId);  // its record may follow a moment later
    int64_t openPlotCount() const;  // those that fade out don't count

    const script::Methods* ScriptMethods() const override;

  private:
    int64_t DuePlot();
    int64_t missing_ = 0;  // was due, but has no table
    int64_t told_ = 0;
    double toldUntil_ = 0;
};

inline PlotMgr& Plots() { return GetManager<PlotMgr>(); }

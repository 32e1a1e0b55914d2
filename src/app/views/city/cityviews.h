// State of the city's screens that is kept across scene changes, and the screens that buildings open.
#pragma once
#include <functional>
#include <map>
#include <optional>
#include <set>

#include "rules/city/citymgr.h"

class CityViewState {
  public:
    void OpenFuncView(int64_t func);  // opens the screen of the building with that function
    bool IsCanOpenFuncView(int64_t func) { return FuncViews().contains(func); }
    void SetCitySceneOptBuilding(std::optional<int64_t> tag, std::function<void()> close);
    void SetTouchUsed(std::optional<bool> used) { touchUsed_ = used; }
    std::optional<bool> IsTouchUsed() const { return touchUsed_; }
    void SetHorseMoved(int64_t carriage, bool moved);
    bool IsHorseMoved(int64_t carriage) const { return horsesMoved_.contains(carriage); }
    struct Camera {
        double scX, scY, x, y;
        operator script::Value() const {
            return script::Table::New({{"scX", scX}, {"scY", scY}, {"x", x}, {"y", y}});
        }
    };
    std::optional<Camera> lastBgInfo;

  private:
    const std::map<int64_t, std::function<void()>>& FuncViews();

    std::optional<int64_t> optionTag_;
    std::function<void()> closeOption_;
    std::optional<bool> touchUsed_;
    std::set<int64_t> horsesMoved_;
};
CityViewState& CityViews();

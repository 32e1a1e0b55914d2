// Things that can be collected in a city: the yield of a resource
// city, a jewel, or the country's treasure box.
#pragma once
#include "config/names/season.h"
#include "engine/text.h"
#include "packages/mvc/viewbase.h"
#include "record/names/season.h"
#include "rules/records/records.h"

class CityPrizes {
  public:
    CityPrizes(engine::Node& holder, engine::Text& yieldTime) : holder_(holder), yieldTime_(yieldTime) {}
    void Refresh(int64_t city);
    void Clear();

  private:
    ViewPtr FindOrAddView(ViewPtr& view, const char* layout);
    void ShowYield(int64_t city);
    void HideYieldTime();
    void ShowJewel(const record::cityjewel& jewel, const config::cityjewel& kind);
    void ShowBox();
    void TakeJewel(int64_t jewel) const;
    void OpenBox() const;

    engine::Node& holder_;
    engine::Text& yieldTime_;  // on the city's name plate
    ViewPtr yield_, jewel_, box_;
    int64_t city_ = 0;
};

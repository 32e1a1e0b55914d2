// What lies in a city to be taken: the yield of a resource city, a jewel, or the country's treasure box.
#pragma once
#include "packages/mvc/viewbase.h"
#include "rules/records/records.h"

class CityPrizes {
  public:
    explicit CityPrizes(engine::Node& holder) : holder_(holder) {}
    void Refresh(int64_t city);
    void Clear();
    void ShowTimes(bool on);  // from afar only the prize shows

  private:
    ViewPtr Need(ViewPtr& view, const char* layout);
    void ShowYield(int64_t city);
    void ShowJewel(const Record& jewel, const script::Table& kind);
    void ShowBox();
    void TakeJewel(int64_t jewel) const;
    void OpenBox() const;

    engine::Node& holder_;
    ViewPtr yield_, jewel_, box_;
    int64_t city_ = 0;
    bool times_ = true;
};

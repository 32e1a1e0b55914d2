// Stars of a piece of equipment: lit ones up to its current number, grey ones up to its maximum.
#pragma once
#include "packages/mvc/scope.h"

class EquipStars {
  public:
    explicit EquipStars(Scope& scope)
        : row_(scope, "lyStar"), other_(scope, "equipStar"), lit_(scope, "star"), grey_(scope, "starGray") {}
    void Show(int64_t stars, int64_t maximum) {
        for (const auto* row : {&row_, &other_}) (*row)->SetVisible(maximum > 0);
        for (int i = 1; i <= lit_.Count(); ++i) lit_[i].SetVisible(i <= stars);
        for (int i = 1; i <= grey_.Count(); ++i) grey_[i].SetVisible(i > stars && i <= maximum);
    }

  private:
    Maybe<engine::Node> row_, other_;  // two names that layouts use for the row
    Members<engine::Node> lit_, grey_;
};

// What the player lacks for the current task. The hand leads to a source of it (`ways.sources`,
// data/guide/ways.lua), and back to the task afterwards.
#pragma once
#include <optional>

#include "rules/economy/cost.h"

class GuideLack {
  public:
    void Note(const Cost& lack) { lack_ = lack; }
    void Forget() { lack_.reset(); }
    script::Table GuideToSource();  // the guide to the source; an empty handle if nothing is lacking
    const std::optional<Cost>& cost() const { return lack_; }
    bool IsSameKind(const Cost& lack) const {
        return lack_ && lack_->type == lack.type && lack_->param == lack.param;
    }

  private:
    std::optional<Cost> lack_;
};

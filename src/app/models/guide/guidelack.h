// What the player's task asks for and he doesn't have. The hand leads to where it comes from (`ways.sources`, data/guide/ways.lua), and back to
// the task once he has it.
#pragma once
#include <optional>

#include "rules/economy/cost.h"

class GuideLack {
  public:
    void Note(const Cost& lack) { lack_ = lack; }
    void Forget() { lack_.reset(); }
    script::Table Source();  // the guide there; none while he lacks nothing
    const std::optional<Cost>& cost() const { return lack_; }
    bool Is(const Cost& lack) const {
        return lack_ && lack_->type == lack.type && lack_->param == lack.param;
    }

  private:
    std::optional<Cost> lack_;
};

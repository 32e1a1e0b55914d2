// The lord's levels, and what a rise of them brings: a report to the channel and now and then an offer.
#pragma once
#include <optional>
#include <string>

#include "packages/mvc/managers.h"

class PlayerMgr final : public ManagerBase {
  public:
    void init() override;

    script::Value GetLevelMaxExp(int64_t level);  // from there to the next level; nil for the last one
    int MaxLevel() const { return levelTmpls.Length(); }
    script::Table levelTmpls;

    enum Offer : int { None, MonthlyCard, GrowPlan };
    void PopCardView(int64_t oldLevel, int64_t newLevel);  // arms an offer
    Offer ArmedOffer() const { return offer_; }
    // Shows the armed offer when a map is on screen; the popup, or nil.
    script::Value PopActivityTypeView();

    const script::Methods* ScriptMethods() const override;
    script::Value ScriptGet(std::string_view name) override;

  private:
    void PlayerChanged();

    std::optional<int64_t> level_;
    std::string name_;
    Offer offer_ = None;
};

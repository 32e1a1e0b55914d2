// Levels and name of the player's lord.
#pragma once
#include "rules/managers.h"

class PlayerMgr final : public ManagerBase {
  public:
    void init() override;

    // Experience needed to reach the next level; nil for the last level.
    script::Value GetLevelMaxExp(int64_t level);
    // Name to display; "Lord" in the player's language until they have chosen a name.
    std::string OwnName() const;
    static double RenamePrice();  // in gold; 0 for the first time
    int MaxLevel() const { return levelTmpls.Length(); }
    script::Table levelTmpls;

    const script::Methods* ScriptMethods() const override;
};

// The lord's levels.
#pragma once
#include "rules/managers.h"

class PlayerMgr final : public ManagerBase {
  public:
    void init() override;

    script::Value GetLevelMaxExp(int64_t level);  // from there to the next level; nil for the last one
    std::string OwnName() const;  // as the player reads it: "Lord" until he has chosen one
    int MaxLevel() const { return levelTmpls.Length(); }
    script::Table levelTmpls;

    const script::Methods* ScriptMethods() const override;
};

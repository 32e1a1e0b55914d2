// The player's souls of one hero. Enough souls summon the hero.
#pragma once
#include "engine/loadingbar.h"
#include "engine/text.h"
#include "packages/mvc/viewbase.h"

class UIHeroHead;

class UIHeroSoulNode final : public ViewBase {
  public:
    void Update(const script::Value& hero);  // `hero`: {tmplId, soulAmount}; nil: refreshes the same hero

    const script::Methods* ScriptMethods() const override;

  private:
    void onCreate(CallArgs) override;
    void Combine();
    double OwnedSouls() const;
    double NeededSouls() const { return hero_["soulAmount"].Number(); }
    bool HasEnoughSouls() const { return NeededSouls() > 0 && OwnedSouls() >= NeededSouls(); }

    Member<engine::Node> ndHero{*this, "ndHero"}, lyHeroSoul{*this, "lyHeroSoul"};
    Member<engine::Widget> btExchange{*this, "btExchange"};
    Member<engine::Text> labelSoul{*this, "labelSoul"};
    Member<engine::LoadingBar> barSoul{*this, "barSoul"};

    script::Value hero_;
    std::shared_ptr<UIHeroHead> head_;
};

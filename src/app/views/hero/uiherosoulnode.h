// The souls of a hero that the player holds; enough of them become the hero.
#pragma once
#include "engine/loadingbar.h"
#include "engine/text.h"
#include "packages/mvc/viewbase.h"

class UIHeroHead;

class UIHeroSoulNode final : public ViewBase {
  public:
    void Update(const script::Value& hero);  // with tmplId and soulAmount; nil: the same one again

    const script::Methods* ScriptMethods() const override;

  private:
    void onCreate(CallArgs) override;
    void Combine();
    double Held() const;
    double Needed() const { return hero_["soulAmount"].Number(); }
    bool IsEnough() const { return Needed() > 0 && Held() >= Needed(); }

    Member<engine::Node> ndHero{*this, "ndHero"}, lyHeroSoul{*this, "lyHeroSoul"};
    Member<engine::Widget> btExchange{*this, "btExchange"};
    Member<engine::Text> labelSoul{*this, "labelSoul"};
    Member<engine::LoadingBar> barSoul{*this, "barSoul"};

    script::Value hero_;
    std::shared_ptr<UIHeroHead> head_;
};

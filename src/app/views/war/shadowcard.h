// One of the player's shadows: where it is and what is left of it. A tap removes it.
#pragma once
#include "app/views/hero/uiherohead.h"
#include "engine/loadingbar.h"
#include "rules/war/cityshadows.h"

class ShadowCard final : public ViewBase {
  public:
    void Show(const CityShadows::Shadow& shadow);

  private:
    Member<engine::Text> lbLocate{*this, "lbLocate"}, lbHp{*this, "lbHp"};
    Member<engine::Node> ndHero{*this, "ndHero"}, lyHp{*this, "lyHp"};
    Member<engine::LoadingBar> pgHp{*this, "pgHp"};
    std::shared_ptr<UIHeroHead> head_;
};

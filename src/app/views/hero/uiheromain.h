// The main part of the hero detail screen: portrait, name, stars and talents of one hero from a list, and
// the page with the upgrades.
#pragma once
#include "app/views/hero/herotalent.h"
#include "app/views/hero/increaseeffects.h"
#include "app/views/hero/uiherocommon.h"

class UIHeroMain final : public ViewBase {
  public:
  private:
    // args: key or dataId of the first hero, function that returns the list. Both are optional.
    void onCreate(CallArgs args) override;
    void ReadHeroList();
    void ShowHero();
    void ShowPortrait();
    void ShowTalents();
    void OpenPendingChoice();
    void PlayIncreaseEffects();

    Member<engine::Text> heroLevel{*this, "heroLevel"}, heroName{*this, "heroName"},
        heroStarNum{*this, "heroStarNum"};
    Member<engine::Node> heroIcon{*this, "heroIcon"}, heroQuality{*this, "heroQuality"},
        heroStar{*this, "heroStar"}, nostar{*this, "nostar"}, heroType{*this, "heroType"},
        tabViewNode{*this, "tabViewNode"};
    Members<HeroTalent> talent{*this, "talent"};
    Member<engine::Widget> btTalentRand{*this, "btTalentRand"}, btSwapLeft{*this, "btSwapLeft"},
        btSwapRight{*this, "btSwapRight"};

    std::shared_ptr<UIHeroCommon> page_;
    script::Function list_;
    std::vector<script::Value> heroes_;
    std::string key_;
    int index_ = 0;
    HeroInfo hero_;
    IncreaseEffects increaseEffects_;
};

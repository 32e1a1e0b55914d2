// The dialog that upgrades a skill by one level. Common base for learned skills and for
// the hero's exclusive skill.
#pragma once
#include "app/views/hero/heroinfo.h"
#include "config/skills.h"
#include "engine/richtext.h"
#include "engine/text.h"
#include "native/netmsg.h"
#include "packages/mvc/viewbase.h"
#include "rules/economy/cost.h"

class SkillUpgradeView : public ViewBase {
  protected:
    struct Step {
        CostList costs;
        int64_t heroLevel;  // required level of the hero; 0: any
    };
    void SetSkill(const script::Value& hero, const config::skill& skill);
    virtual int64_t Level() const = 0;
    virtual std::optional<Step> NextStep() const = 0;  // no value at the highest level
    virtual TqrNetMsg UpgradeRequest() const = 0;
    void onUpdate();

    Member<engine::Widget> btForget{*this, "btForget"}, btUpgrade{*this, "btUpgrade"};
    HeroInfo hero_;
    config::skill skill_;

  private:
    void ShowMatchingHero();
    void ShowNextLevel(int64_t level, double extra);
    void Upgrade();

    Member<engine::Node> skQuality{*this, "skQuality"}, nodeIcon{*this, "nodeIcon"},
        imgSpecial{*this, "imgSpecial"}, imgMatch{*this, "imgMatch"}, lbMaxLevel{*this, "lbMaxLevel"},
        ndNext{*this, "ndNext"}, ndCost{*this, "ndCost"};
    Members<engine::Node> schoolNode{*this, "schoolNode"};
    Member<engine::Text> skName{*this, "skName"}, lbMatched{*this, "lbMatched"},
        lbUnmatched{*this, "lbUnmatched"}, lbLevel{*this, "lbLevel"}, lbExLevel{*this, "lbExLevel"},
        lbNextLevel{*this, "lbNextLevel"}, lbNextExLevel{*this, "lbNextExLevel"}, lbError1{*this, "lbError1"},
        lbError2{*this, "lbError2"};
    Member<engine::RichText> skDesc{*this, "skDesc"}, nextDesc{*this, "nextDesc"};
};

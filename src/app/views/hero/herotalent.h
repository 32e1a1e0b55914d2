// A badge with one of a hero's talents: icon, name and level. A tap explains the talent. Its nodes
// belong to the screen's layout.
#pragma once
#include "engine/image.h"
#include "engine/text.h"
#include "packages/mvc/scope.h"

class HeroTalent : public Scope {
  public:
    static constexpr int64_t random = 0;
    // `talent`: a skill's id, `random`, or no value for a slot that is still locked.
    void setTalent(std::optional<int64_t> talent, int level = 1);
    void ShowRandomMark(bool isRandom) { randDesc->SetVisible(isRandom); }  // marks a randomly chosen talent

  private:
    void ExplainTalent();

    Member<engine::Node> skIcon{*this, "skIcon"};
    Member<engine::Text> skName{*this, "skName"};
    Maybe<engine::Image> talentBg{*this, "talentBg"};
    Maybe<engine::Text> skLevel{*this, "skLevel"};
    Maybe<engine::Node> randDesc{*this, "randDesc"};

    std::optional<int64_t> talent_;
    int level_ = 1;
    std::optional<float> nameX_;
};

// A badge with one of a hero's talents: icon, name and level; a tap explains it. The layout of a screen holds its nodes.
#pragma once
#include "engine/image.h"
#include "engine/text.h"
#include "packages/mvc/scope.h"

class HeroTalent : public Scope {
  public:
    static constexpr int64_t random = 0;
    // A skill's id, `random`, or nothing for a place that isn't open yet.
    void setTalent(std::optional<int64_t> talent, int level = 1);
    void MarkRandom(bool isRandom) { randDesc->SetVisible(isRandom); }  // how he came by it

  private:
    void Explain();

    Member<engine::Node> skIcon{*this, "skIcon"};
    Member<engine::Text> skName{*this, "skName"};
    Maybe<engine::Image> talentBg{*this, "talentBg"};
    Maybe<engine::Text> skLevel{*this, "skLevel"};
    Maybe<engine::Node> randDesc{*this, "randDesc"};

    std::optional<int64_t> talent_;
    int level_ = 1;
    std::optional<float> nameX_;
};

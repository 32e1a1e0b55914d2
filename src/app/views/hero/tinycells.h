// Cells of the grids in which heroes or skill books are selected.
#pragma once
#include "config/equipment.h"
#include "engine/text.h"
#include "packages/mvc/viewbase.h"
#include "record/names/goods.h"
#include "rules/records/records.h"

class UIHeroHead;

class UITinyHero final : public ViewBase {
  public:
    void Update(const script::Value& hero, bool chosen, bool gray, bool inTeam);

  private:
    void onCreate(CallArgs) override;
    std::shared_ptr<UIHeroHead> head_;
};

struct SkillBook {
    config::item tmpl;
    PtrTo<record::item> item;
    bool canLearn;
};

class UITinySkill final : public ViewBase {
  public:
    void Update(const SkillBook& book, bool highlighted);

  private:
    Member<engine::Node> nodeItem{*this, "nodeItem"}, nodeIcon{*this, "nodeIcon"},
        imgQuality{*this, "imgQuality"}, sprHighlight{*this, "sprHighlight"};
    Member<engine::Text> labelAmount{*this, "labelAmount"};
};

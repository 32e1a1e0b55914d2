#include "app/views/hero/tinycells.h"

#include "app/controls/colorutil.h"
#include "app/views/base/itemwidgets.h"
#include "app/views/hero/uiherohead.h"
#include "record/goods.h"
#include "rules/economy/itemmanager.h"

void UITinyHero::onCreate(CallArgs) { head_ = AddHeroHead(*this, 0.8f, 0.4f); }

void UITinyHero::Update(const script::Value& hero, bool chosen, bool gray, bool inTeam) {
    GrayNode(*head_->heroLayout, gray);
    head_->Update(hero, {.checked = chosen});
    head_->imgInTeam->SetVisible(inTeam);
}

void UITinySkill::Update(const SkillBook& book, bool highlighted) {
    SetItemInfo(book.tmpl.id(), std::to_string(book.item->stack()),
                {.icon = &*nodeIcon, .amount = &*labelAmount, .quality = &*imgQuality});
    sprHighlight->SetVisible(highlighted);
    GrayNode(*nodeItem, !book.canLearn);
}

namespace {
const ViewClass tinyHero{"hero.uitinyhero", {}, Make<UITinyHero>};
const ViewClass tinySkill{"hero.uitinyskill", {.layout = "ui/hero/skill_tiny.csb"}, Make<UITinySkill>};
}  // namespace

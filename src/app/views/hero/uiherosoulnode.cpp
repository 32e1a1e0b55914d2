#include "app/views/hero/uiherosoulnode.h"

#include "app/controls/app.h"
#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/feedback.h"
#include "app/controls/hastytap.h"
#include "app/controls/usedup.h"
#include "app/views/hero/uiherohead.h"
#include "app/views/tavern/rarehero.h"
#include "config/heroes.h"
#include "message/heroes.h"
#include "record/army.h"
#include "rules/hero/heromanager.h"
#include "script/bind.h"

using namespace engine;

void UIHeroSoulNode::onCreate(CallArgs) {
    head_ = AddHeroHead(*ndHero);
    btExchange->SetSwallowTouches(true);
    btExchange->OnClick([this] { Combine(); });
}

double UIHeroSoulNode::OwnedSouls() const {
    auto souls = OneRecord<record::heroSoul>({.tmplId = hero_["tmplId"].Int()});
    return souls ? souls->stack() : 0;
}

void UIHeroSoulNode::Update(const script::Value& hero) {
    if (hero) hero_ = hero;
    if (!hero_) return;
    head_->Update(hero_);
    SetLocalString(*labelSoul, OwnedSouls(), NeededSouls());
    barSoul->SetPercent(static_cast<float>(NeededSouls() > 0 ? 100 * OwnedSouls() / NeededSouls() : 0));
    btExchange->SetVisible(HasEnoughSouls());
    lyHeroSoul->SetVisible(!HasEnoughSouls());
}

const script::Methods* UIHeroSoulNode::ScriptMethods() const {
    static const script::Methods methods{{{"Update", script::Method<&UIHeroSoulNode::Update>}},
                                         ViewBase::ScriptMethods()};
    return &methods;
}

void UIHeroSoulNode::Combine() {
    if (!HasEnoughSouls() || IsHastyTap()) return;
    int64_t tmplId = hero_["tmplId"].Int();
    ExpectRecordChange("heroSoul");
    AskServer(*this, request::Hero_SoulCombine{.tmplId = tmplId}, [this, tmplId] {
        FloatMsg("兑换成功", true);
        ShowRareHero(Heroes().GetHeroTemplate(tmplId), 1, ToWorld({}));
    });
}

namespace {
const ViewClass heroSoulNodeView{
    "hero.uiherosoulnode", {.layout = "ui/troops/troops_hero_node_n.csb"}, Make<UIHeroSoulNode>};
}

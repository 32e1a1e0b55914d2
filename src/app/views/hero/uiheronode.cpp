#include "app/views/hero/uiheronode.h"

#include "app/controls/app.h"
#include "app/controls/colorutil.h"
#include "app/controls/layoutlook.h"
#include "app/controls/portraitutil.h"
#include "app/views/hero/uiherohead.h"
#include "app/views/hero/uiherosacrifice.h"
#include "engine/action.h"

using namespace engine;

void UIHeroNode::onCreate(CallArgs) {
    cards_ = New<Node>();
    cards_->SetCascadeOpacity(true);
    effect_ = New<Node>();
    AddChild(cards_);
    AddChild(effect_);
    head_ = AddHeroHead(*cards_, 1, 0.55f);
    returns_ = AppStatic->createViewAs<UIHeroSacrifice>("hero.uiherosacrifice");
    returns_->SetScale(ChooseCardScale(*returns_->getResourceNode(), 1, 0.55f));
    cards_->AddChild(returns_);
}

void UIHeroNode::Update(const RecordPtr& hero, bool selected, bool gray) {
    cards_->StopActions();
    cards_->SetScale(1);
    cards_->SetOpacity(255);
    SetSkeletonAnima(*effect_, "");
    head_->Update(hero, {.busy = true, .inTeam = true, .dot = true});
    GrayNode(*head_->heroLayout, gray);
    head_->SetVisible(!selected);
    returns_->SetVisible(selected);
    if (selected) returns_->Update(hero);
}

void UIHeroNode::PlayDismissEffect() {
    constexpr double step = 2 / 15.0;
    cards_->Run(Sequence({ScaleTo(step, 1.1f), Parallel({ScaleTo(step, 0), FadeOut(step)}), Call([this] {
                              SetSkeletonAnima(*effect_, "skeleton/ui/herodel", "animation",
                                               [this] { SetSkeletonAnima(*effect_, ""); });
                          })}));
}

namespace {
const ViewClass heroNodeView{"hero.uiheronode", {}, Make<UIHeroNode>};
}

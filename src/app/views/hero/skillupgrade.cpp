#include "app/views/hero/skillupgrade.h"

#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/feedback.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/layoutlook.h"
#include "app/controls/popup.h"
#include "app/controls/qualityutil.h"
#include "app/controls/rowplaces.h"
#include "app/models/askforpayment.h"
#include "app/views/base/modelinits.h"
#include "app/views/hero/skillslot.h"
#include "battle/skilltmpl.h"
#include "rules/city/citymgr.h"
#include "rules/economy/costmgr.h"
#include "rules/hero/heromanager.h"
#include "rules/tables/localization.h"

using namespace engine;

void SkillUpgradeView::SetSkill(const script::Value& hero, const config::skill& skill) {
    hero_ = HeroInfo(hero);
    skill_ = skill;
    for (RichText* text : {&*skDesc, &*nextDesc}) EnsureWrapWidth(*text, 450);
    btUpgrade->OnClick([this] { Upgrade(); });
    onUpdate();
}

void SkillUpgradeView::onUpdate() {
    const KeepCurrent kept(*this, [this] { onUpdate(); });
    int64_t level = Level();
    double extra = hero_.ExtraSkillLevels(skill_.id());
    skName->SetText(skill_.name());
    SetTextQuality(*skName, skill_.quality());
    SetQuality(*skQuality, skill_.quality());
    for (Node& school : schoolNode) ShowSkillIcons(*nodeIcon, school, skill_);
    ShowMatchingHero();
    lbLevel->SetText(GetDesc("当前等级: Lv{1}", level));
    lbExLevel->SetVisible(extra > 0);
    lbExLevel->SetText(GetDesc("+{1}", extra));
    PlaceAfter(*lbExLevel, *lbLevel, textGap);
    skDesc->SetText(SkillDescription(skill_, static_cast<double>(level) + extra));
    ShowNextLevel(level, extra);
}

void SkillUpgradeView::ShowMatchingHero() {
    HeroManager::Match match =
        Heroes().GetHeroSkillHasMatch(skill_.id(), hero_.tmplId(), hero_.star(), hero_.id());
    SetLocalString(*lbMatched, match.name);
    SetLocalString(*lbUnmatched, match.name);
    bool hasPartner = !match.name.empty();
    lbMatched->SetVisible(hasPartner && match.matched);
    imgMatch->SetVisible(hasPartner && match.matched);
    lbUnmatched->SetVisible(hasPartner && !match.matched);
    PlaceAfter(*imgMatch, *lbMatched, textGap);
    imgSpecial->SetVisible(match.type == battle::SKILL_TYPE::PASSIVE);
    PlaceAfter(*imgSpecial, *skName, textGap);
    for (Node& school : schoolNode) AvoidOverlap(school, imgSpecial->IsVisible() ? *imgSpecial : *skName);
}

void SkillUpgradeView::ShowNextLevel(int64_t level, double extra) {
    std::optional<Step> step = NextStep();
    bool isLimitReached = step && City().GetSkillLevelLimit() < level + 1;
    bool needsHeroLevel = step && !isLimitReached && hero_.level() < step->heroLevel;
    lbMaxLevel->SetVisible(!step);
    ndNext->SetVisible(step.has_value());
    nextDesc->SetVisible(step.has_value());
    btUpgrade->SetVisible(step && !isLimitReached);
    ndCost->SetVisible(step && !isLimitReached && !needsHeroLevel);
    lbError1->SetVisible(needsHeroLevel);
    lbError2->SetVisible(isLimitReached);
    if (!step) return;
    SetLocalString(*lbError1, step->heroLevel);
    lbNextLevel->SetText(GetDesc("下一等级: Lv{1}", level + 1));
    lbNextExLevel->SetVisible(extra > 0);
    lbNextExLevel->SetText(GetDesc("+{1}", extra));
    PlaceAfter(*lbNextExLevel, *lbNextLevel, textGap);
    nextDesc->SetText(SkillDescription(skill_, static_cast<double>(level) + 1 + extra));
    CostList shown = step->costs;
    std::erase_if(shown, [](const Cost& cost) { return cost.value <= 0; });
    ShowCostRow(*ndCost, shown);
    GrayNode(*btUpgrade, needsHeroLevel || !CostMgr::CanPay(shown));
}

void SkillUpgradeView::Upgrade() {
    std::optional<Step> step = NextStep();
    if (!step || !AskForPayment(step->costs)) return;
    if (hero_.level() < step->heroLevel) return FloatMsg("英雄等级不足", false);
    AskServer(*this, UpgradeRequest());
}

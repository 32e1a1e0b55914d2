#include "app/views/soldier/troopcard.h"

#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/portraitutil.h"
#include "app/controls/readable.h"
#include "app/views/base/soldierwidgets.h"
#include "config/skills.h"
#include "record/army.h"
#include "rules/army/soldiermanager.h"
#include "rules/city/citymgr.h"
#include "rules/economy/amounttext.h"

using namespace engine;

void TroopCard::Update(const script::Value& slot, double capacity, const Options& options) {
    slot_ = slot;
    capacity_ = capacity;
    if (slot.IsNil()) return;
    int64_t tmplId = slot["tmplId"].Int(), level = slot["level"].Int();
    auto tmpl = Soldiers().GetSoldierTemplate(tmplId);
    auto type = Soldiers().GetSoldierDataByTmplId(tmplId);
    int64_t typeLevel = type ? type->level() : 0;
    SetIcon(*nodeIcon, "head/" + tmpl.resid());
    cardBg.ShowOnly(tmpl.grade(1));

    for (Text* text : {&*labelAmount, &*labelLevel, &*lbSubLevel}) KeepReadable(*text);
    const script::Value& hero = options.hero;
    double extra = hero.IsNil() ? 0
                                : Soldiers().GetSoldierExLevel(tmplId, typeLevel, hero["tmplId"].Int(),
                                                               static_cast<int>(hero["star"].Int()),
                                                               hero["dataId"].Int());
    SetSoldierExLevelTag(tmplId, level + static_cast<int64_t>(extra), extra, {&*labelLevel, &*lbSubLevel});
    int stars = static_cast<int>(slot["star"].Int(options.defaultStar));
    stars_.Show(*bgContainer, nodeStar, stars);
    ShowAmount(options.amount.value_or(slot["amount"].Number() - slot["deadAmt"].Number()), options.isEdited);
    if (options.hidesHints) {
        exclamation->SetVisible(false);
        nodeLvUp->SetVisible(false);
    } else {
        ShowHints(level, typeLevel);
    }
    ShowMatchWithHero(tmpl, level, stars, hero);
}

void TroopCard::ShowAmount(double amount, bool isEdited) {
    if (isEdited)
        SetLocalString(*labelAmount, amount);
    else
        SetLocalString(*labelAmount, SoldierAmountText(amount));
    double percent = amount <= 0 ? 0 : amount >= capacity_ ? 100 : amount / capacity_ * 100;
    loadingBar->SetPercent(static_cast<float>(percent));
    sprMax->SetVisible(percent == 100);
    bool isLost = amount == 0 && !isEdited;
    GrayNode(*bgContainer, isLost, true, isLost);
}

void TroopCard::ShowHints(int64_t level, int64_t typeLevel) {
    exclamation->SetVisible(City().GetChurchSoldierLv() < level);
    nodeLvUp->SetVisible(level < typeLevel);
    SetSkeletonAnima(*nodeLvUp, "skeleton/ui/lvuparrow");
    constexpr float arrow = 27;
    KeepReadable(*nodeLvUp, arrow);
}

void TroopCard::ShowMatchWithHero(const config::soldiertype& tmpl, int64_t level, int stars,
                                  const script::Value& hero) {
    const config::skill talent = Soldiers().GetMatchingTalent(hero, tmpl, level, stars);
    imgSkillMatch->SetVisible(static_cast<bool>(talent));
    if (talent) SetIcon(*ndSkillIcon, "skill/" + talent.icon() + "b");
}

bool TroopCard::LacksSoldiers() const { return !slot_.IsNil() && slot_["amount"].Number() < capacity_; }

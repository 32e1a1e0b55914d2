#include "app/views/arena/fightbuffs.h"

#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/layoutlook.h"
#include "app/controls/markup.h"
#include "app/controls/portraitutil.h"
#include "config/arena.h"
#include "config/skills.h"
#include "rules/army/skillmanager.h"
#include "rules/tables/localization.h"
#include "rules/war/arenamgr.h"

using namespace engine;

FightBuffs::FightBuffs(Scope& view)
    : fightBuff_(view, "fightBuff"),
      lbBuffCost_(view, "lbBuffCost"),
      lbBuffTitle_(view, "lbBuffTitle"),
      lbBuffEmpty_(view, "lbBuffEmpty"),
      lbBuffEffect_(view, "lbBuffEffect") {}

void FightBuffs::Reset(std::function<void()> onChange) {
    onChange_ = std::move(onChange);
    picked_.clear();
    const script::Table& offers = Arena().getFightBuffTmpl();
    for (int i = 1; i <= fightBuff_.Count(); ++i) {
        const config::arenabuff offer = offers.Sub(i);
        fightBuff_[i].Root().SetVisible(static_cast<bool>(offer));
        if (!offer) continue;
        const config::skill skill = Skills().GetSkillTmpl(offer.skillId());
        Offer& place = fightBuff_[i];
        if (!place.icon) place.icon = FindOrAddArea(place.ndIcon, place.Root(), {}).Self();
        if (skill) SetIcon(*place.icon, "skill/" + skill.icon());
        place.RootAs<Widget>().OnClick([this, i] { ToggleBuff(i); });
    }
    Refresh(0);
}

void FightBuffs::ToggleBuff(int place) {
    const bool isPicked = picked_.insert(place).second;
    if (!isPicked) picked_.erase(place);
    Refresh(isPicked ? place : 0);
}

void FightBuffs::Refresh(int lastPicked) {
    if (lastPicked) {
        const config::arenabuff offer = Arena().getFightBuffTmpl().Sub(lastPicked);
        const config::skill skill = Skills().GetSkillTmpl(offer.skillId());
        lbBuffEffect_->SetText(skill ? ApplyDesc(GetDesc(skill.desc()), {{"lv", offer.skillLv()}}) : "");
        SetLocalString(*lbBuffCost_, offer.costvalue());
    }
    for (Node* part : std::initializer_list<Node*>{&*lbBuffTitle_, &*lbBuffCost_, &*lbBuffEffect_})
        part->SetVisible(lastPicked != 0);
    lbBuffEmpty_->SetVisible(lastPicked == 0);
    for (int i = 1; i <= fightBuff_.Count(); ++i) GrayNode(fightBuff_[i].Root(), !picked_.contains(i));
    onChange_();
}

std::vector<int64_t> FightBuffs::PickedBuffs() const {
    std::vector<int64_t> ids;
    for (int place : picked_) ids.push_back(Arena().getFightBuffTmpl().Sub(place).id());
    return ids;
}

double FightBuffs::CrystalPrice() const {
    double sum = 0;
    for (int place : picked_) sum += Arena().getFightBuffTmpl().Sub(place).costvalue();
    return sum;
}

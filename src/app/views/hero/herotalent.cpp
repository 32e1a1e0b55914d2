#include "app/views/hero/herotalent.h"

#include "app/controls/app.h"
#include "app/controls/colorutil.h"
#include "app/controls/hintbase.h"
#include "app/controls/portraitutil.h"
#include "app/controls/rowplaces.h"
#include "base/log.h"
#include "config/skills.h"
#include "engine/picture.h"
#include "rules/army/skillmanager.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {
// Returns the path of a badge's background, which is among the shared pictures or among those of the heroes.
std::string BadgeBackground(const std::string& name) {
    const std::string heroes = "hero/" + name;
    const bool isShared = ThePictures().HasFrame("common/" + name) || !ThePictures().HasFrame(heroes);
    return isShared ? "common/" + name : heroes;
}
}  // namespace

void HeroTalent::setTalent(std::optional<int64_t> talent, int level) {
    talent_ = talent;
    level_ = level;
    ShowRandomMark(false);
    if (auto* widget = dynamic_cast<Widget*>(&Root())) widget->OnClick([this] { ExplainTalent(); });
    if (talentBg) {
        talentBg->SetPicture(BadgeBackground(talent ? "talentbg.png" : "talentbg_lock.png"));
        GrayNode(*talentBg, false);
    }
    skName->SetVisible(talent.has_value());
    if (skLevel) skLevel->SetVisible(talent && level > 1);
    if (!talent) {
        SetIcon(*skIcon, "");
        return;
    }
    const config::skill skill = *talent == random ? nullptr : Skills().GetSkillTmpl(*talent);
    if (!skill && *talent != random) printMismatch("can't find hero talent skill %d", *talent);
    skName->SetText(*talent == random ? GetDesc("随机") : skill.name());
    SetIcon(*skIcon, "skill/" + skill.icon("0") + "b");
    if (!nameX_) nameX_ = skName->Position().x;
    constexpr float blank = 4;
    float shift = 0;
    if (skLevel && level > 1) {
        skLevel->SetText(GetDesc("romannum" + std::to_string(level)));
        shift = (skLevel->GetSize().width + blank) / 2;
    }
    skName->SetPosition(*nameX_ - shift, skName->Position().y);
    if (shift > 0) PlaceAfter(*skLevel, *skName, blank);
}

void HeroTalent::ExplainTalent() {
    if (!talent_) return;
    if (*talent_ == random) return HintString(GetDesc("该天赋会从以下天赋中随机选择"), Root(), HintSide::Up);
    const config::skill skill = Skills().GetSkillTmpl(*talent_);
    if (!skill) return;
    AppStatic->createViewAs<HintBase>("hint.hintherotalent", skill, level_)->ShowBeside(Root(), HintSide::Up);
}

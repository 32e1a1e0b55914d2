#include "app/views/hero/uiherocommon.h"

#include "app/controls/binding.h"
#include "app/controls/feedback.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/layoutlook.h"
#include "app/controls/qualityutil.h"
#include "app/controls/rowplaces.h"
#include "app/controls/usedplaces.h"
#include "app/models/guide/guideplaces.h"
#include "app/views/base/animationutil.h"
#include "app/views/base/features.h"
#include "app/views/hero/uiherocommonnode.h"
#include "config/heroes.h"
#include "config/skills.h"
#include "engine/engine.h"
#include "record/army.h"
#include "record/goods.h"
#include "record/player.h"
#include "rules/army/skillmanager.h"
#include "rules/city/citymgr.h"
#include "rules/economy/costmgr.h"
#include "rules/economy/itemmanager.h"
#include "rules/hero/heromanager.h"
#include "rules/hero/heroraising.h"
#include "rules/tables/localization.h"

using namespace engine;

void UIHeroCommon::onCreate(CallArgs args) {
    previewLevel_ = args[0].AsFunction();
    stars_ = HeroStar(StarsIn(*heroStar, "heroStar"), UsesNewDesign(*heroStar));
    popView->SetVisible(false);
    btnOpenView->OnClick([this] { ToggleExpItems(); });
    btUpgradeStar->OnClick([this] {
        if (hero_) OpenFeature("hero.uiheroupgradestar", hero_.RecordWithTemplate());
    });
    heroExpBar->OnClick([this] {
        if (hero_) OpenHint(*heroExpBar, HintSide::Up, "hint.hintheroexp", hero_.RecordWithTemplate());
    });
    static constexpr const char* attributes[] = {"攻击", "防御", "魔法", "带兵"};
    for (int i = 1; i <= HideUnusedAndCountUsed(heroAttr, heroGrowth.size()); ++i)
        heroAttr[i].RootAs<Widget>().OnClick([this, i] {
            OpenHint(heroAttr[i].Root(), HintSide::Left, "hint.hintheroattrdetail", attributes[i - 1]);
        });
    for (int pos = 1; pos <= heroSkill.Count(); ++pos)
        heroSkill[pos].RootAs<Widget>().OnClick([this, pos] { OpenSkill(pos); });
    heroExSkill[1].RootAs<Widget>().OnClick([this] { OpenExclusiveSkill(); });
    for (int type = 1; type <= equips.Count(); ++type) {
        equips[type].ExposeFields();
        equips[type].RootAs<Widget>().OnClick([this, type] { OpenEquipment(type); });
    }
    RegisterGuidePlace(*this, "books", [this](int64_t) {  // only if the hero can gain experience
        const bool canLearn = hero_ && hero_.level() < PlayerRecord()->level() && HasExperienceItems();
        return canLearn ? GuidePlace{btnOpenView->Self()} : GuidePlace{};
    });
    // Returns a slot for which the bag contains equipment. With `isEmpty`, only empty slots count.
    const auto placeFor = [this](int types, bool isEmpty) {
        for (int type = 1; type <= types; ++type)
            if (equips[type].bagEquip() && !(isEmpty && equips[type].heroEquip()))
                return GuidePlace{equips[type].Root().Self()};
        return GuidePlace{};
    };
    RegisterGuidePlace(*this, "spare", [=, this](int64_t) { return placeFor(equips.Count(), false); });
    RegisterGuidePlace(*this, "equipment", [=](int64_t) { return placeFor(treasureType - 1, true); });
}

void UIHeroCommon::onUpdate(const HeroInfo& hero) {
    hero_ = hero;
    if (newPopView_) newPopView_->OnUpdae(hero_);
    Refresh();
}

Node* UIHeroCommon::StarNode(int star) const {
    return heroStar->Find("heroStar" + std::to_string(star)).get();
}

void UIHeroCommon::Refresh() {
    const KeepCurrent kept(*this, [this] { Refresh(); });
    if (!hero_) return;
    heroName->SetText(hero_.tmpl().name());
    SetTextQuality(*heroName, hero_.quality());
    ShowExperience(hero_.quality(), hero_.level(), hero_.exp());
    script::Value most = Heroes().GetMaxStar(hero_.quality());
    stars_.setMaxStar(static_cast<int>(most.Int(10)));
    stars_.setStar(hero_.star());
    ShowAttributes();
    ShowSkills();
    ShowExclusiveSkill();
    ShowEquipment();
    auto owned = hero_.OwnedRecord();
    const config::herostar star = Heroes().GetStarUpgradeTmpl(hero_.quality(), hero_.star());
    btUpgradeStar->SetVisible(owned && star.amount() > 0);
    sprDotUpStar->SetVisible(owned && Heroes().CanHeroUpgradeStar(owned));
}

void UIHeroCommon::ShowExperience(int64_t quality, int64_t level, int64_t exp) {
    SetLocalString(*heroLevel, level);
    script::Value whole = Heroes().GetLevelMaxExp(quality, level);
    if (whole.IsNil())
        heroExp->SetText(GetDesc("已达到满级"));
    else
        SetLocalString(*heroExp, exp, whole);
    heroExpBar->SetPercent(
        whole.IsNil() ? 100 : static_cast<float>(100 * static_cast<double>(exp) / whole.Number()));
}

void UIHeroCommon::ShowAttributes() {
    AttributeMap attributes = hero_.Attributes(hero_.star(), hero_.level());
    const bool isSame = std::exchange(attributesOf_, hero_.id()) == hero_.id();
    for (int i = 1; i <= HideUnusedAndCountUsed(heroAttr, heroGrowth.size()); ++i) {
        AttributeRow& shown = heroAttr[i];
        const auto value =
            static_cast<int64_t>(attributes[heroGrowth.at(static_cast<size_t>(i - 1)).attribute]);
        const int64_t before = std::exchange(shown.value, value);
        SetLocalString(*shown.attrVal, value);
        SetLocalString(*shown.attrGrow, GrowthText(hero_.tmpl(), hero_.star(), i));
        PlaceAfter(*shown.attrGrow, *shown.attrVal, 20);
        if (isSame && before != value)
            AnimateNumber(*shown.attrVal, static_cast<double>(before), static_cast<double>(value));
    }
}

void UIHeroCommon::ShowSkills() {
    int64_t limit = City().GetSkillLevelLimit();
    auto owned = hero_.OwnedRecord();
    for (int pos = 1; pos <= heroSkill.Count(); ++pos) {
        SkillSlot& slot = heroSkill[pos];
        const config::skillplace opens = Heroes().GetSkillPosOpenTmpl(hero_.quality(), pos);
        slot.Root().SetVisible(opens && !(hero_.quality() == 2 && pos > 2));
        if (!opens) continue;
        if (slot.lbOpenDesc) SetLocalString(*slot.lbOpenDesc, opens.star());
        auto learned = hero_.SkillAt(pos);
        if (!hero_.IsSlotOpen(pos)) {
            slot.ShowClosed(true);
        } else if (!learned) {
            slot.ShowLearnable(Items().HaveSkillBook() ? GetDesc("可学习") : "");
        } else {
            const config::skill skill = Skills().GetSkillTmpl(learned->tmplId());
            int64_t level = learned->level();
            slot.Show(skill, level, hero_.ExtraSkillLevels(learned->tmplId()));
            const config::skilllevel row = Heroes().GetSkillUpgradeTmpl(skill.quality(), level);
            slot.ShowDot(row && hero_.level() >= row.heroLv() && level < limit &&
                         Heroes().CheckSkillUpgradeCost(skill, level));
        }
    }
}

void UIHeroCommon::ShowExclusiveSkill() {
    SkillSlot& slot = heroExSkill[1];
    int64_t id = hero_.ExSkill();
    const config::skill skill = id > 0 ? Skills().GetSkillTmpl(id) : nullptr;
    slot.ShowClosed(!skill);
    if (!skill) return;
    int64_t level = hero_.ExSkillLv();
    slot.Show(skill, level, hero_.ExtraSkillLevels(id));
    const config::exclusiveskilllevel row = Heroes().GetExSkillUpgradeTmpl(skill.quality(), level);
    slot.ShowDot(hero_.OwnedRecord() && row && level < City().GetSkillLevelLimit() &&
                 CostMgr::CanPay(ReadCosts(row.cost())));
}

void UIHeroCommon::ShowEquipment() {
    auto worn = WornEquipment(hero_.id());
    for (int type = 1; type <= equips.Count(); ++type) {
        if (hero_.OwnedRecord())
            equips[type].Show(type, worn[type]);
        else
            equips[type].ShowClosed();
    }
}

// ---- handlers of the controls

void UIHeroCommon::ToggleExpItems() {
    if (!hero_.OwnedRecord()) return;
    if (popView->IsVisible()) return popView->SetVisible(false);
    if (Heroes().GetLevelMaxExp(hero_.quality(), hero_.level()).IsNil())
        return FloatMsg("该英雄已满级", false);
    if (!newPopView_) {
        auto previewExp = Callback(WeakCallback(
            [this](CallArgs args) { ShowExperience(args[0].Int(), args[1].Int(), args[2].Int()); }));
        newPopView_ =
            AppStatic->createViewAs<UIHeroCommonNode>("hero.uiherocommonnode", previewExp, previewLevel_,
                                                      WeakCallback([this] { popView->SetVisible(false); }));
        PutInto(*popView, newPopView_);
    }
    newPopView_->OnUpdae(hero_);
    popView->SetVisible(true);
}

void UIHeroCommon::OpenSkill(int pos) {
    const config::skillplace opens = hero_ ? Heroes().GetSkillPosOpenTmpl(hero_.quality(), pos) : nullptr;
    if (!opens || !hero_.OwnedRecord()) return;
    if (!hero_.IsSlotOpen(pos)) return FloatMsg(GetDesc("英雄达到{1}星后可开启", opens.star()), false);
    if (auto learned = hero_.SkillAt(pos)) {
        script::Value skill = MergeInfo({learned, Skills().GetSkillTmpl(learned->tmplId())});
        OpenFeature("hero.uiheroskillupgrade", hero_.RecordWithTemplate(), pos, skill);
    } else if (Items().HaveSkillBook()) {
        OpenFeature("hero.uiheroskilllearn", hero_.id(), pos);
    } else {
        FloatMsg("没有可学习的技能书，可在【国家商店】中兑换", false);
    }
}

void UIHeroCommon::OpenExclusiveSkill() {
    const config::skill skill =
        hero_ && hero_.ExSkill() > 0 ? Skills().GetSkillTmpl(hero_.ExSkill()) : nullptr;
    if (!skill) return;
    if (hero_.OwnedRecord())
        OpenFeature("hero.uiheroexskillupgrade", hero_.RecordWithTemplate(), skill);
    else
        OpenHint(heroExSkill[1].Root(), HintSide::Up, "hint.hintherotalent", skill, 1);
}

void UIHeroCommon::OpenEquipment(int type) {
    if (!hero_) return;
    EquipSlot& slot = equips[type];
    const auto& worn = slot.heroEquip();
    if (!worn && !slot.bagEquip()) return FloatMsg("暂无该部位宝物，可以通过【宝物】按钮打造获得", false);
    if (!worn) return ChooseEquipment(hero_, type, nullptr);
    if (type == treasureType)
        OpenHint(slot.Root(), HintSide::Left, "bag.uihintheroartifact", worn, hero_.RecordWithTemplate());
    else
        OpenHint(slot.Root(), HintSide::Left, "hero.uihintheroequip", worn, hero_.id());
}

namespace {
const ViewClass heroCommonView{"hero.uiherocommon",
                               {.layout = "ui/hero/hero_common.csb",
                                .resources = {{"spritesheets/common", "spritesheet",
                                               "spritesheets/common.plist", "spritesheets/common.pvr.ccz"}},
                                .loadDirect = true},
                               Make<UIHeroCommon>};
}

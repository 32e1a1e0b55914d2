#include "app/views/hero/uiheromain.h"

#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/feedback.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/layoutlook.h"
#include "app/controls/listening.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/pager.h"
#include "app/controls/portraitutil.h"
#include "app/controls/qualityutil.h"
#include "app/views/base/features.h"
#include "app/views/hero/uiherohead.h"
#include "config/heroes.h"
#include "message/smithy.h"
#include "record/army.h"
#include "rules/hero/heromanager.h"

using namespace engine;

void UIHeroMain::onCreate(CallArgs args) {
    key_ = args[0].type() == script::Type::Number ? HeroKey(args[0].Int()) : args[0].RawText();
    list_ = args[1].AsFunction();
    auto previewLevel = WeakCallback([this](CallArgs level) { SetLocalString(*heroLevel, level[0]); });
    page_ = AppStatic->createViewAs<UIHeroCommon>("hero.uiherocommon", previewLevel);
    PutInto(*tabViewNode, page_);
    Bind("m_tabView", page_);
    btTalentRand->OnClick([this] {
        if (hero_.OwnedRecord()) OpenFeature("hero.uiherotalentrand", hero_.RecordWithTemplate());
    });
    ReadHeroList();
    SetSwapDataAction({.view = *this,
                       .left = *btSwapLeft,
                       .right = *btSwapRight,
                       .count = static_cast<int>(heroes_.size()),
                       .show =
                           [this](int index) {
                               index_ = index;
                               ShowHero();
                               CallLater(WeakCallback([this] { OpenPendingChoice(); }));
                           },
                       .start = index_,
                       .managesArrows = true,
                       .swipes = true,
                       .sliding = getResourceNode()});
}

void UIHeroMain::ReadHeroList() {
    script::Table entries = (list_ ? list_() : OwnedHeroEntries()).AsTable();
    heroes_.clear();
    index_ = 0;
    for (int i = 1; i <= entries.Length(); ++i) {
        heroes_.push_back(entries[i]);
        if (entries[i]["heroKey"].Text() == key_) index_ = i - 1;
    }
}

void UIHeroMain::ShowHero() {
    const KeepCurrent kept(*this, [this] {
        ReadHeroList();
        SetCurrentPage(*this, index_, static_cast<int>(heroes_.size()));
        ShowHero();
    });
    if (index_ >= static_cast<int>(heroes_.size())) return;
    const script::Value& entry = heroes_[index_];
    key_ = entry["heroKey"].Text();
    hero_ = HeroInfo(entry);
    if (auto owned = hero_.OwnedRecord(); owned && owned->new_() == 1)
        TellServer(request::Item_ViewItem{.tag = "hero", .dataId = hero_.id()});
    ShowPortrait();
    ShowTalents();
    btTalentRand->SetVisible(hero_.OwnedRecord() != nullptr);
    page_->onUpdate(hero_);
    PlayIncreaseEffects();
}

// Lets the player make the choice that comes with a new star. It can be left over, for example because the
// player left the game before.
void UIHeroMain::OpenPendingChoice() {
    if (hero_.OwnedRecord() && OneRecord<record::heroselectskill>({.heroId = hero_.id()}) &&
        !FindSceneView("hero.uiheroselectskill"))
        AppStatic->createView("hero.uiheroselectskill", hero_.id());
}

void UIHeroMain::ShowPortrait() {
    const config::hero& tmpl = hero_.tmpl();
    int star = hero_.star();
    SetLocalString(*heroLevel, hero_.level());
    ShowHeroFigure(*heroIcon, tmpl);
    heroName->SetText(tmpl.name());
    SetTextQuality(*heroName, hero_.quality());
    SetQuality(*heroQuality, hero_.quality());
    heroStarNum->SetText(std::to_string(star));
    heroStar->SetVisible(star > 0);
    nostar->SetVisible(star < 1);
    SetIcon(*heroType, "herotype/" + tmpl.type());
}

void UIHeroMain::ShowTalents() {
    int level = Heroes().GetTalentLv(hero_.quality(), hero_.star());
    for (int place = 1; place <= talent.Count(); ++place) {
        talent[place].setTalent(hero_.TalentAt(place), level);
        talent[place].ShowRandomMark(!hero_.OwnedRecord() && hero_.tmpl().talent().Sub(place).skillGrp() > 0);
    }
}

void UIHeroMain::PlayIncreaseEffects() {
    increaseEffects_.SetSubject(key_);
    increaseEffects_.PlayIfChanged("star", hero_.star(), page_->StarNode(hero_.star()),
                                   "particles/open_star.plist", {33, 33}, 2);
    int level = Heroes().GetTalentLv(hero_.quality(), hero_.star());
    for (int place = 1; place <= talent.Count(); ++place)
        increaseEffects_.PlayIfChanged("talent" + std::to_string(place), level,
                                       hero_.TalentAt(place) ? &talent[place].Part("skIcon") : nullptr,
                                       "particles/open_herotalent.plist");
    const Members<SkillSlot>& slots = page_->SkillSlots();
    for (int pos = 1; pos <= slots.Count(); ++pos) {
        auto learned = hero_.SkillAt(pos);
        int64_t state = learned ? learned->dataId() : hero_.IsSlotOpen(pos) ? -1 : -2;
        increaseEffects_.PlayIfChanged("skill" + std::to_string(pos), state, &*slots[pos].nodeIcon,
                                       "particles/open_heromagic.plist");
    }
}

namespace {
const ViewClass heroMainView{"hero.uiheromain", {.layout = "ui/hero/hero_main.csb"}, Make<UIHeroMain>};
}

// The training slots above the list of the player's heroes.
#include "app/controls/app.h"
#include "app/controls/colorutil.h"
#include "app/controls/feedback.h"
#include "app/controls/portraitutil.h"
#include "app/controls/timeutil.h"
#include "app/views/base/features.h"
#include "app/views/hero/uiherolistpagehero.h"
#include "config/heroes.h"
#include "record/army.h"
#include "rules/clock/servertime.h"
#include "rules/hero/heromanager.h"
#include "rules/records/sortby.h"
#include "rules/tables/localization.h"

using namespace engine;

void UIHeroListPageHero::ShowTraining() {
    trainings_ = AllRecords<record::herotrain>();
    SortBy(trainings_, &record::herotrain::endTime);
    for (int number = 1; number <= btTrain.Count(); ++number)
        ShowTrainSlot(number, number <= static_cast<int>(trainings_.size())
                                  ? trainings_.at(static_cast<size_t>(number - 1))
                                  : nullptr);
}

bool UIHeroListPageHero::IsSlotUnlocked(int number) { return number <= Heroes().GetTrainTmpl().queueAmt(); }

void UIHeroListPageHero::ShowTrainSlot(int number, const PtrTo<record::herotrain>& training) {
    TrainSlot& slot = btTrain[number];
    bool locked = !training && (!canTrain_ || !IsSlotUnlocked(number));
    bool running = training && IsInFuture(training->endTime());
    slot.imgLock->SetVisible(locked);
    slot.imgAdd->SetVisible(!training && !locked);
    slot.imgDot->SetVisible(!locked && !running);  // the slot is free, or its training has finished
    slot.lyTime->SetVisible(training != nullptr);
    slot.imgBell->SetVisible(running);
    slot.lbTime->SetVisible(running);
    slot.trainComplete->SetVisible(training && !running);
    auto hero = training ? GetRecord<record::hero>(training->heroId()) : nullptr;
    SetIcon(*slot.ndHead, hero ? "head/" + Heroes().GetHeroTemplate(hero->tmplId()).icon() : "");
    GrayNode(slot.Root(), locked);
    if (!running) return StopTimeCountDown(*slot.lbTime);
    SetTimeCountDown(
        *slot.lbTime,
        [](int64_t left) { return DescTime("hhmmss", left, {.skipZero = true, .maxUnits = 1}); },
        training->endTime());
}

void UIHeroListPageHero::TapTrainSlot(int number) {
    if (!canTrain_) return;
    if (number <= static_cast<int>(trainings_.size())) {
        AppStatic->createView("hero.uiherotrain", trainings_.at(static_cast<size_t>(number - 1))->dataId());
        return;
    }
    if (!IsSlotUnlocked(number))
        return FloatMsg(GetDesc("校场升到{1}级后可解锁", Heroes().GetHallLvByTrainQueue(number)), false);
    for (const auto& hero : AllRecords<record::hero>())
        if (!OneRecord<record::herotrain>({.heroId = hero->dataId()})) {
            AppStatic->createView("hero.uiherotrain");
            return;
        }
    FloatMsg("没有可训练的英雄", false);
}

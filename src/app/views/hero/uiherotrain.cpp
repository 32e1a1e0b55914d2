#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/feedback.h"
#include "app/controls/hastytap.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/layoutlook.h"
#include "app/controls/listening.h"
#include "app/controls/popup.h"
#include "app/controls/tableviewutil.h"
#include "app/controls/timeutil.h"
#include "app/controls/usedup.h"
#include "app/models/guide/guidemgr.h"
#include "app/models/guide/guideplaces.h"
#include "app/views/base/features.h"
#include "app/views/hero/heroinfo.h"
#include "app/views/hero/skillslot.h"
#include "app/views/hero/uiherohead.h"
#include "config/skills.h"
#include "engine/engine.h"
#include "engine/loadingbar.h"
#include "message/heroes.h"
#include "record/army.h"
#include "record/player.h"
#include "rules/army/skillmanager.h"
#include "rules/clock/servertime.h"
#include "rules/hero/heromanager.h"
#include "rules/hero/heroraising.h"
#include "rules/tables/localization.h"
#include "rules/tables/logicglobaldef.h"

using namespace engine;

namespace {

PtrTo<record::herotrain> TrainingOf(int64_t heroId) {
    return OneRecord<record::herotrain>({.heroId = heroId});
}

// A cell in the strip of heroes.
class UIHeroTrainNode final : public ViewBase {
    std::shared_ptr<UIHeroHead> head;
    void onCreate(CallArgs) override { head = AddHeroHead(*this, 0.8f, 0.4f); }

  public:
    void Update(const RecordPtr& hero, const PtrTo<record::herotrain>& training, bool selected) {
        head->Update(hero, {.checked = selected});
        GrayNode(*head, training != nullptr);
    }
};

// Starts a hero's training, shows its progress and collects the experience.
class UIHeroTrain final : public ViewBase {
    Member<Node> ndHeroIcon{*this, "ndHeroIcon"}, lyHeroInfo{*this, "lyHeroInfo"}, lyTrain{*this, "lyTrain"},
        lyTraining{*this, "lyTraining"}, lyTrained{*this, "lyTrained"}, ndHeroStrip{*this, "ndHeroStrip"};
    Member<engine::Text> lbLevel{*this, "lbLevel"}, lbExp{*this, "lbExp"}, lbSoldiers{*this, "lbSoldiers"},
        lbMaxTime{*this, "lbMaxTime"}, lbHourExp{*this, "lbHourExp"}, lbTime{*this, "lbTime"},
        lbCurExp{*this, "lbCurExp"}, lbTrainedExp{*this, "lbTrainedExp"};
    Member<LoadingBar> expBar{*this, "expBar"}, timeBar{*this, "timeBar"};
    Members<SkillSlot> heroSkill{*this, "heroSkill"}, heroExSkill{*this, "heroExSkill"};
    Member<Widget> btTrain{*this, "btTrain"}, btComplete{*this, "btComplete"}, btTakeExp{*this, "btTakeExp"},
        btCrash{*this, "btCrash"};

    PtrTo<record::herotrain> heroTrain;
    PtrTo<record::hero> hero;
    PtrsTo<record::hero> heroAry;
    std::shared_ptr<UIHeroHead> head;
    std::shared_ptr<ListView> strip;

    void onCreate(CallArgs args) override {  // args: a training's dataId, or nothing to start a training
        if (!args[0].IsNil()) heroTrain = RecordArgument<record::herotrain>(args, 0);
        if (heroTrain) hero = GetRecord<record::hero>(heroTrain->heroId());
        head = AddHeroHead(*ndHeroIcon);
        heroAry = Heroes().GetHeroList();
        if (!heroTrain)
            for (const auto& each : heroAry)
                if (!hero && !TrainingOf(each->dataId())) hero = each;
        MakeHeroStrip();
        RegisterGuidePlace(*this, "learner", [this](int64_t) { return PlaceOfHeroToTrain(); });
        RegisterGuidePlace(*this, "start", [this](int64_t) {
            return hero && CanTrain(*hero) ? FindGuidePlace(*this, "btTrain") : GuidePlace{};
        });
        RegisterGuidePlace(*this, "crash", [this](int64_t) {
            return Heroes().IsTrainCrashFree() ? GuidePlace{btCrash->Self()} : GuidePlace{};
        });
        BindButtons();
        Refresh();
        OpenSecondaryView(*this);
    }

    void MakeHeroStrip() {
        const Size cell = getCustomCellSize(*ndHeroStrip, {150, 170});
        EnsureSize(*ndHeroStrip, {std::min(1094.f, TheEngine().VisibleSize().width - 40), 156});
        strip = AddList(*ndHeroStrip, {.make = [cell]() -> NodePtr {
                                           auto holder = New<Node>();
                                           auto view = AppStatic->createView("hero.uiherotrainnode");
                                           view->SetPosition(cell.width / 2, cell.height / 2);
                                           holder->AddChild(view);
                                           return holder;
                                       },
                                       .cellSize = cell,
                                       .update =
                                           [this](Node& holder, const PtrTo<record::hero>& shown) {
                                               dynamic_cast<UIHeroTrainNode&>(*holder.Children().front())
                                                   .Update(shown, TrainingOf(shown->dataId()), shown == hero);
                                           },
                                       .touched =
                                           [this](const PtrTo<record::hero>& chosen) {
                                               if (TrainingOf(chosen->dataId()))
                                                   return FloatMsg("该英雄已经在训练中", false);
                                               hero = chosen;
                                               Refresh();
                                           },
                                       .horizontal = true});
        strip->UpdateData({heroAry.begin(), heroAry.end()});
    }

    static bool CanTrain(const record::hero& who) {
        return who.level() < PlayerRecord()->level() && !TrainingOf(who.dataId());
    }
    // Returns the hero that guides recommend for training, or nothing if the selected hero is suitable. The
    // leader of the first team is only recommended if no other hero can be trained.
    GuidePlace PlaceOfHeroToTrain() {
        if (!hero || heroTrain) return {};
        const auto isFirst = [](const Record& who) {
            return OneRecord<record::team>({.pos = 1, .heroId = who.dataId()}) != nullptr;
        };
        const auto learns = [&](const record::hero& who) { return CanTrain(who) && !isFirst(who); };
        if (learns(*hero)) return {};
        const GuidePlace other =
            FindRowPlace(strip, [&](const script::Value& row) { return learns(*row.As<record::hero>()); });
        return other || CanTrain(*hero) ? other : FindRowPlace(strip, [](const script::Value& row) {
            return CanTrain(*row.As<record::hero>());
        });
    }

    void BindButtons() {
        btTrain->OnClick([this] { Train(); });
        for (Widget* button : {&*btComplete, &*btTakeExp})
            button->OnClick([this] {
                if (!heroTrain || IsHastyTap()) return;
                ExpectRecordChange("herotrain");
                AskServer(*this, request::Hero_TrainComplete{.heroId = hero->dataId()}, [hero = hero] {
                    if (IsCappedByLordsLevel(hero)) FloatMsg("英雄等级不能超过领主等级", false);
                });
            });
        btCrash->OnClick([this] {
            if (heroTrain) AppStatic->createView("hero.uiherotraincrash", heroTrain->dataId());
        });
        for (int pos = 1; pos <= heroSkill.Count(); ++pos)
            heroSkill[pos].RootAs<Widget>().OnClick([this, pos] {
                auto learned = hero ? HeroInfo(hero).SkillAt(pos) : nullptr;
                if (learned)
                    OpenHint(heroSkill[pos].Root(), HintSide::Up, "hint.hintskill",
                             Skills().GetSkillTmpl(learned->tmplId()), learned->level());
            });
        heroExSkill[1].RootAs<Widget>().OnClick([this] {
            int64_t id = hero ? hero->exSkillTmplId() : 0;
            if (id <= 0) return;
            HeroInfo info(hero);
            OpenHint(heroExSkill[1].Root(), HintSide::Up, "hint.hintskill", Skills().GetSkillTmpl(id),
                     static_cast<double>(info.ExSkillLv()) + info.ExtraSkillLevels(id));
        });
    }

    void Train() {
        if (!hero || heroTrain) return;
        if (hero->level() >= PlayerRecord()->level()) return FloatMsg("英雄等级不能超过领主等级", false);
        ExpectRecordChange("herotrain");
        AskServer(*this, request::Hero_Train{.heroId = hero->dataId()});
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        heroTrain = hero ? TrainingOf(hero->dataId()) : nullptr;
        bool running = heroTrain && IsInFuture(heroTrain->endTime());
        lyHeroInfo->SetVisible(hero != nullptr);
        lyTrain->SetVisible(hero && !heroTrain);
        lyTraining->SetVisible(hero && running);
        lyTrained->SetVisible(hero && heroTrain && !running);
        ndHeroStrip->SetVisible(!hero || !heroTrain);
        StopTimeCountDown(*lbTime);
        if (hero) ShowInfo();
        if (!heroTrain)
            ShowOffer();
        else if (running)
            ShowProgress();
        else
            SetLocalString(*lbTrainedExp, heroTrain->exp());
        GetManager<GuideMgr>().Trigger();
    }

    void ShowInfo() {
        HeroInfo info(hero);
        head->Update(hero);
        SetLocalString(*lbLevel, info.level());
        script::Value whole = Heroes().GetLevelMaxExp(info.quality(), info.level());
        SetLocalString(*lbExp, info.exp(), whole);
        if (whole.IsNil()) lbExp->SetText(GetDesc("已达到满级"));
        expBar->SetPercent(
            whole.IsNil() ? 100 : static_cast<float>(100 * static_cast<double>(info.exp()) / whole.Number()));
        SetLocalString(*lbSoldiers, info.Attributes(info.star(), info.level())["soldiers"]);
        for (int pos = 1; pos <= heroSkill.Count(); ++pos) {
            auto learned = info.SkillAt(pos);
            if (!info.IsSlotOpen(pos))
                heroSkill[pos].ShowLocked();
            else if (!learned)
                heroSkill[pos].ShowNothing();
            else
                heroSkill[pos].Show(Skills().GetSkillTmpl(learned->tmplId()), learned->level(),
                                    info.ExtraSkillLevels(learned->tmplId()));
            GrayNode(heroSkill[pos].Root(), !learned);
        }
        int64_t exclusive = info.ExSkill();
        heroExSkill[1].ShowClosed(exclusive <= 0);
        if (exclusive > 0)
            heroExSkill[1].Show(Skills().GetSkillTmpl(exclusive), info.ExSkillLv(),
                                info.ExtraSkillLevels(exclusive));
    }

    void ShowOffer() {
        SetLocalString(*lbMaxTime,
                       DescTime("hhmmss", LogicGlobalDef.Int("HeroTrainTime"), {.skipZero = true}));
        constexpr int64_t hour = 3600;
        if (Heroes().GetTrainTmpl()) SetLocalString(*lbHourExp, ExpOfTraining(hour));
        for (int i = 0; i < static_cast<int>(heroAry.size()); ++i) strip->RefreshRow(i);
    }

    void ShowProgress() {
        const int64_t whole = LogicGlobalDef.Int("HeroTrainTime");
        SetTimeCountDown(*lbTime, {}, heroTrain->endTime(), nullptr, [this, whole](int64_t left) {
            SetLocalString(*lbCurExp, TrainingExpSoFar(*heroTrain));
            timeBar->SetPercent(100 - 100 * static_cast<float>(left) / static_cast<float>(whole));
        });
    }

    // Fields that guides read.
    script::Value ScriptGet(std::string_view name) override {
        if (name == "hero" && hero) return hero;
        if (name == "heroTrain" && heroTrain) return heroTrain;
        if (name == "heroAry") return script::Table::List({heroAry.begin(), heroAry.end()});
        return ViewBase::ScriptGet(name);
    }
};

const ViewClass heroTrainView{"hero.uiherotrain", {.layout = "ui/hero/hero_train.csb"}, Make<UIHeroTrain>};
const ViewClass heroTrainNodeView{"hero.uiherotrainnode", {}, Make<UIHeroTrainNode>};

}  // namespace

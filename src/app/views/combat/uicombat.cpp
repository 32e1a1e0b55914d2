#include "app/views/combat/uicombat.h"

#include "app/controls/app.h"
#include "app/controls/binding.h"
#include "app/controls/feedback.h"
#include "app/controls/hintbase.h"
#include "app/controls/listening.h"
#include "app/controls/localconfig.h"
#include "app/controls/portraitutil.h"
#include "app/controls/timeutil.h"
#include "app/models/combat/combatmanager.h"
#include "app/views/hero/uiherohead.h"
#include "config/heroes.h"
#include "engine/action.h"
#include "engine/placement.h"
#include "engine/timeline.h"
#include "record/player.h"
#include "rules/records/records.h"
#include "rules/tables/settings.h"

using namespace engine;

namespace {

constexpr const char* speedSetting = "combatTimeScale";
constexpr int fastest = 4, fastestFromLevel = 8;
constexpr int changeTag = 1;

}  // namespace

void UICombat::onCreate(CallArgs args) {  // the screen that contains the battle
    m_sceneCombat = args.GetOrThrow<BattleScreen>(0, "a battle's screen").get();
    SetSkeletonAnima(*ndStartAnima, "skeleton/ui/combatstart", "Effect");
    btnStart->OnClick([this] {
        if (m_sceneCombat->IsDeploying()) m_sceneCombat->StartRound();
    });
    btnGiveup->OnClick([this] { GiveUp(); });
    btnSpeed->OnClick([this] { ChangeSpeed(); });
    btnSkip->OnClick([this] { Pause(); });
    for (Node* part : {static_cast<Node*>(&*btnGiveup), static_cast<Node*>(&*btnSkip), &*startright})
        part->SetVisible(true);
    deployright->SetVisible(false);  // only for recorded battles
    for (RoundHead& head : roundResHead) head.Root().SetCascadeOpacity(true);
    if (battle::CombatField* field = Field()) {
        if (const script::Value saved = ClientConfig.GetConfig(speedSetting); saved.Number() > 0)
            field->SetTimeScale(saved.Number());
        labelRound->SetVisible(field->m_tDefArmy && field->m_tDefArmy->totalCount() > 1);
    }
    ShowSpeed();
    UpdateClock();
    SetFrequenceCall(*this, 1, [this] { UpdateClock(); });
    Update();
}

void UICombat::Update() {
    const battle::CombatField* field = Field();
    if (!field || !field->m_tAtkArmy || !field->m_tDefArmy) return;
    HintBase::CloseHint();
    lyDeployDown->SetVisible(field->m_bSyncRecord);
    nodeHero[1].Show(*field->m_tAtkArmy, field->m_rules);
    nodeHero[2].Show(*field->m_tDefArmy, field->m_rules);
    ShowTeams();
    ShowWinTimes();
}

void UICombat::ShowWinTimes() {
    const battle::CombatField& field = *Field();
    for (const bool isDefend : {false, true}) {
        Node& holder = HeroHolder(isDefend);
        FindPart(holder, "winTimesBg").SetVisible(field.m_rules == battle::RULES::BO3);
        FindPart<Text>(holder, "winTimesText")
            .SetText(std::to_string((isDefend ? field.m_tDefArmy : field.m_tAtkArmy)->GetWinTimes()));
    }
}

// ---- controls

void UICombat::GiveUp() {
    battle::CombatField* field = Field();
    const bool isIdle =
        field && field->m_nFieldStatus == battle::FIELD_STATUS::IDLE && m_sceneCombat->IsDeploying();
    if (IsEditor()) {
        if (isIdle) field->Reset();
        AppStatic->enterScene("editor.MainScene");
    } else if (isIdle) {
        field->BattleEnd(true);
    }
}

void UICombat::ChangeSpeed() {
    battle::CombatField* field = Field();
    if (!field) return;
    int next = static_cast<int>(field->m_nTimeScale) * 2;
    if (next > fastest) next = 1;
    const auto player = OneRecord<record::player>();
    if (next == fastest && (!player || player->level() < fastestFromLevel)) {
        next = 1;
        ::FloatMsg("玩家到8级可开启4倍加速", false);
    }
    field->SetTimeScale(next);
    ClientConfig.SetConfig(speedSetting, next);
    ShowSpeed();
}

void UICombat::ShowSpeed() {
    const int scale = Field() ? static_cast<int>(Field()->m_nTimeScale) : 1;
    sprSpeed->SetPicture("uicombat/btn_play_" + std::to_string(scale) + ".png");
}

void UICombat::Pause() {
    battle::CombatField* field = Field();
    if (pausePopup || !field || field->m_nFieldStatus != battle::FIELD_STATUS::COMBAT) return;
    field->Pause();
    pausePopup = AppStatic->createView("base.view.uiemptyview", "ui/combat/combat_pause.csb");
    pausePopup->Place({.centerX = Length{}, .centerY = Length{}});
    getResourceNode()->AddChild(pausePopup, 10);
    pausePopup->Part<Widget>("btnContinue").OnClick([this] {
        if (!pausePopup) return;
        if (Field()) Field()->Resume();
        std::exchange(pausePopup, nullptr)->RemoveFromParent();
    });
    pausePopup->Part<Widget>("btnRestart").OnClick([this] {
        if (Field()) Combats().RepeatFight(*Field());
    });
}

void UICombat::HideGivingUp() {
    btnGiveup->SetVisible(false);
    btnSkip->SetVisible(false);
}

void UICombat::OfferReplay(std::function<void()> start) {
    lyDeployDown->SetVisible(true);
    btnGiveup->SetVisible(true);
    deployright->SetVisible(true);
    startright->SetVisible(false);
    btnContinue->OnClick([this, start = std::move(start)] {
        lyDeployDown->SetVisible(false);
        start();
    });
}

// ---- clock

void UICombat::UpdateClock() {
    const battle::CombatField* field = Field();
    if (!field) return;
    const double left = std::max(0.0, std::ceil(field->m_fMaxTime - field->m_fCombatLogicTime));
    labelTime->SetText(FormatTime("%.2mm : %.2ss", static_cast<int64_t>(left)));
    SetLocalString(*labelRound, field->m_nCurRound);
    checkDmgStatus();
}

// ---- between rounds

bool UICombat::SwitchTo(UI_STATUS to, std::function<void()> done) {
    const bool isChanging = !std::exchange(uiAnimaComplete, true);
    if (std::exchange(status, to) == to) return false;
    if (to == UI_STATUS::COMBAT) {
        // The transition to deployment calls Update at its end. If it is still running, it is stopped and
        // Update runs now, because later it would clear what the new round already shows.
        if (isChanging) {
            StopAction(changeTag);
            Update();
        }
        Timeline::Of(*getResourceNode()).Play("tocombat");
        return true;
    }
    for (RoundHead& head : roundResHead)
        head.Root().Run(Sequence({FadeOut(TeamQueue::seconds), Hide(), FadeTo(0, 255)}));
    uiAnimaComplete = false;
    const battle::CombatField& field = *Field();
    nodeHero[1].Rearrange(*field.m_tAtkArmy, field.m_rules);
    nodeHero[2].Rearrange(*field.m_tDefArmy, field.m_rules);
    Run(Sequence({Wait(TeamQueue::seconds), Call([this, done = std::move(done)] {
                      Update();
                      uiAnimaComplete = true;
                      if (done) done();
                  })}),
        changeTag);
    return true;
}

void UICombat::RoundHead::ShowHead(const HeroFacts& hero) const {
    ShowHeroDetails(*this, hero);
    if (const NodePtr icon = BoundNode("nodeIcon")) ShowSmallPortrait(*icon, hero.tmpl);
}

void UICombat::ShowRoundResult(std::function<void()> done) {
    const battle::CombatField& field = *Field();
    const battle::CombatTeam* teams[] = {field.m_tAtkArmy->m_lastTeam.get(),
                                         field.m_tDefArmy->m_lastTeam.get()};
    for (int side : {1, 2}) {
        const battle::CombatTeam* team = teams[side - 1];
        roundResHead[side].Root().SetVisible(team != nullptr);
        if (team) roundResHead[side].Show(team->m_tHero.get(), team->isOut);
    }
    const bool atkOut = teams[0] && teams[0]->isOut, defOut = teams[1] && teams[1]->isOut;
    ndSprResult->SetVisible(atkOut != defOut);
    sprResult->SetScale(atkOut ? -1 : 1, 1);
    Timeline::Of(*getResourceNode()).PlayWithEvents("todeploy", {{"onDeployEnd", std::move(done)}});
}

namespace {
const ViewClass combatView{
    "combat.uicombat", {.layout = "ui/uicombat.csb", .autoLayout = true}, Make<UICombat>};
}

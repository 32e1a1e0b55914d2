#include "app/controls/app.h"
#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/feedback.h"
#include "app/controls/qualityutil.h"
#include "app/controls/viewstack.h"
#include "app/models/campaignmap/campaigncourse.h"
#include "app/models/guide/wartutorialsteps.h"
#include "app/views/combat/combatwatchscene.h"
#include "app/views/war/battle/heldbattle.h"
#include "app/views/war/battle/teamcards.h"
#include "config/skills.h"
#include "engine/action.h"
#include "engine/button.h"
#include "engine/loadingbar.h"
#include "message/battles.h"
#include "record/battles.h"
#include "record/warmap.h"
#include "rules/clock/servertime.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/guidewarmgr.h"

using namespace engine;

namespace {

constexpr double fadeSeconds = 0.3;

// Shows the fights of a city's battle one after the other, close to the server's pace.
class UIWarBattleWatch final : public ViewBase {
    enum class Phase { First, Load, Combat, NextTurn };

    Member<Node> ndCombatScene{*this, "ndCombatScene"}, ndMid{*this, "ndMid"}, ndLoad{*this, "ndLoad"},
        lbDefEmpty{*this, "lbDefEmpty"};
    Members<TeamCards> ndHeroList{*this, "ndHeroList"};  // attackers, defenders
    Members<engine::Text> lbTeamAmt{*this, "lbTeamAmt"};
    Member<LoadingBar> pgBar{*this, "pgBar"};
    Member<Button> btClose{*this, "btClose"};

    std::shared_ptr<CombatWatchScene> combat;
    int64_t cityId = 0, holder = 0, startTime = 0;
    PtrTo<record::warcitybattle> warCityBattle;
    FieldPtr field;
    Phase phase = Phase::First;
    bool busy = false;

    void onCreate(CallArgs args) override {  // args: city, its "warcitybattle" record
        cityId = args[0].Int();
        warCityBattle = args[1].As<record::warcitybattle>();
        if (const auto city = War().City(cityId)) holder = city->countryId();
        combat = AppStatic->createViewAs<CombatWatchScene>("combat.combatwatchscene");
        ndCombatScene->AddChild(combat);
        lbDefEmpty->SetVisible(false);
        Campaign().WatchCityBattleIn(*this, cityId);
        btClose->OnClick([this] { StopWatching(); });
        SetUpdate([this](double) { Step(); });
    }
    std::string Music() const override { return combat ? combat->Music() : ""; }

    void Step() {
        if (busy) return;
        if (phase == Phase::First) return StartFirstFight();
        if (phase == Phase::Load) return ShowLoading();
        if (phase == Phase::NextTurn) return NextTurn();
        if (combat->m_nSceneStatus == WatchedBattle::SceneStatus::RESULT)
            ShowLoser();
        else
            AdjustSpeed();
    }

    // ---- a fight

    bool LoadNextFight() {
        const script::Table camera = Combats().PopWatchCombat(cityId);
        const FieldPtr next = camera ? Combats().BuildReplay(camera) : nullptr;
        if (!next) return false;
        field = next;
        startTime = camera.Int("startTime");
        return true;
    }

    void StartCombat() {
        combat->SetCombatInfo(field);
        for (bool defends : {false, true})
            if (battle::CombatHero* hero = field->GetTeamHero(defends))
                hero->playerName = ndHeroList[defends ? 2 : 1].FrontPlayerName();
        phase = Phase::Load;
    }

    void ShowAmounts() {
        SetLocalString(lbTeamAmt[1], warCityBattle->attackAmt());
        SetLocalString(lbTeamAmt[2], warCityBattle->defenceAmt());
    }

    void StartFirstFight() {
        if (!warCityBattle || !LoadNextFight()) return;
        ShowAmounts();
        for (bool defends : {false, true}) ndHeroList[defends ? 2 : 1].Show(TeamsInLine(cityId, defends));
        StartCombat();
    }

    void ShowLoading() {
        ndLoad->SetVisible(true);
        pgBar->SetPercent(100.0f * static_cast<float>(combat->resLoaded) /
                          static_cast<float>(std::max(1, combat->resTotal)));
        if (combat->m_nSceneStatus < WatchedBattle::SceneStatus::COMBAT) return;
        ndLoad->SetVisible(false);
        busy = true;
        ndMid->Run(Sequence({FadeOut(fadeSeconds), Hide(), Call([this] {
                                 busy = false;
                                 phase = Phase::Combat;
                                 ShowTiredness();
                             })}));
    }

    void ShowTiredness() {
        for (bool defends : {false, true}) {
            const std::optional<int> icon =
                GetTiredIcon(static_cast<double>(ndHeroList[defends ? 2 : 1].tired));
            if (icon)
                combat->m_uiCombat->PushCombatIcon(script::Table::New({{"quality", 0}, {"icon", *icon}}), 1,
                                                   false, false, defends, [] {});
        }
    }

    // The fight runs at four times the speed if it is behind the server, or while the next one waits.
    void AdjustSpeed() {
        constexpr int fast = 4;
        constexpr int64_t tooLate = 8, closeAgain = 5;
        if (!combat->Field()) return;
        const int64_t shown = PlayedSeconds(*field), real = ServerTime() - startTime;
        const bool waits = Combats().IsWatchCombatExist(cityId);
        if (field->m_nTimeScale < fast) {
            if (shown + tooLate < real || waits) field->SetTimeScale(fast);
        } else if (real < shown + closeAgain && !waits) {
            field->SetTimeScale(1);
        }
    }

    void ShowLoser() {
        busy = true;
        const bool defenderLost = field->m_nResult == battle::RESULT::WIN;
        ndMid->SetVisible(true);
        ndMid->Run(Sequence({FadeIn(fadeSeconds), Call([this, defenderLost] {
                                 ndHeroList[defenderLost ? 2 : 1].MarkLoser(fadeSeconds);
                             }),
                             Wait(fadeSeconds), Call([this] {
                                 busy = false;
                                 phase = Phase::NextTurn;
                             })}));
    }

    void NextTurn() {
        if (!warCityBattle) return;
        const auto battle = OneRecord<record::warcitybattle>({.cityId = cityId});
        if (!battle) return ShowBattleResult(*this, std::exchange(warCityBattle, nullptr), holder);
        warCityBattle = battle;
        ShowAmounts();
        if (!LoadNextFight())
            return lbDefEmpty->SetVisible(battle->defenceAmt() == 0 && battle->attackAmt() > 0 &&
                                          War().IsWarBigCity(cityId));
        lbDefEmpty->SetVisible(false);
        busy = true;
        for (bool defends : {false, true})
            ndHeroList[defends ? 2 : 1].MoveCardsUp(TeamsInLine(cityId, defends), fadeSeconds);
        Run(Sequence({Wait(fadeSeconds + 0.05), Call([this] {
                          busy = false;
                          StartCombat();
                      })}));
    }

    void StopWatching() {
        if (WarTutorial().isGuide && TutorialSteps().isEnterByGuide())
            return FloatMsg("引导战斗无法退出", false);
        AskServer(*this, request::War_CityBattleWatchCombat{.begins = false}, [this] {
            if (OneRecord<record::warcitybattle>({.cityId = cityId}))
                AppStatic->enterScene("war.uiwarbattle", cityId);
            else
                ViewStack.openBottom();
        });
    }
};

const ViewClass warBattleWatchView{"war.uiwarbattlewatch",
                                   {.layout = "ui/campaign_battle/uiwarbattlewatch.csb", .autoLayout = true},
                                   Make<UIWarBattleWatch>};

}  // namespace

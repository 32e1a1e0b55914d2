#include "app/controls/colorutil.h"
#include "app/controls/feedback.h"
#include "app/controls/listening.h"
#include "app/controls/popup.h"
#include "app/controls/portraitutil.h"
#include "app/controls/screenturn.h"
#include "app/models/combat/combatmanager.h"
#include "app/views/base/animationutil.h"
#include "app/views/combat/teamlosses.h"
#include "engine/action.h"
#include "engine/button.h"

using namespace engine;

namespace {

constexpr double startSeconds = 1.5, slideInSeconds = 1, nextSeconds = 1.5;
constexpr float slideWay = 300, leftEnd = -300, rightEnd = 290;  // the ends: for layouts with separate sides

// A battle of several teams that is simulated without being shown. Lists the losses and the winner pair by
// pair. Closes if the server refuses the battle.
class UIAutoCombat final : public ViewBase {
    // Both views of a side (before and after the fight), for layouts that group them
    // by side. Other layouts have a list for each view.
    struct Side : TeamLosses {
        Member<Node> nodeVsHero{*this, "nodeVsHero"}, nodeTeam{*this, "nodeTeam"};
        Maybe<Node> ndResult{*this, "ndResult"};
        Members<Node> batresult{*this, "batresult"};
    };
    struct Row : Scope {
        Members<Side> ndTeam{*this, "ndTeam"};
        Members<TeamLosses> nodeTeam{*this, "nodeTeam"};
        Members<HeroLook> nodeVsHero{*this, "nodeVsHero"};
        Members<Node> batresult{*this, "batresult"};
        Member<Node> imgVs{*this, "imgVs"}, ndskeleton{*this, "ndskeleton"};
        bool isRevealed = false;

        bool HasSides() const { return ndTeam.Count() > 0; }
        TeamLosses& Losses(int side) const { return HasSides() ? ndTeam[side] : nodeTeam[side]; }
        Node& LossPanel(int side) const {
            return HasSides() ? *ndTeam[side].nodeTeam : nodeTeam[side].Root();
        }
        HeroLook& Hero(int side) const { return HasSides() ? ndTeam[side] : nodeVsHero[side]; }
        Node& HeroPanel(int side) const {
            return HasSides() ? *ndTeam[side].nodeVsHero : nodeVsHero[side].Root();
        }
        void ShowResult(int result) const {
            batresult.ShowOnly(result);
            if (HasSides()) ndTeam[1].ndResult->SetVisible(ndTeam[1].batresult.ShowOnly(result));
        }
    };
    Members<Row> team{*this, "team"};
    Member<Node> imgStart{*this, "imgStart"}, imgWin{*this, "imgWin"}, imgLose{*this, "imgLose"},
        ndResultskeleton{*this, "ndResultskeleton"};
    Maybe<Node> ndCelebration{*this, "ndCelebration"};
    Members<Node> imageWin{*this, "imageWin"};  // greyed after a defeat
    Member<Button> btnOver{*this, "btnOver"};

    script::Function onStart, autoStarter;
    script::Table chosenTeams;
    int announced = 1;

    // Arguments: own teams (unused), enemy teams, own teams that fight, callback
    // for the start, callback that starts the next pair.
    void onCreate(CallArgs args) override {
        HoldScreen(*this, ScreenPriority::Celebration);
        const script::Table enemies = args[1].AsTable();
        chosenTeams = args[2].AsTable();
        onStart = args[3].AsFunction();
        autoStarter = args[4].AsFunction();
        for (int i = 1; i <= team.Count(); ++i) {
            Row& row = team[i];
            row.Root().SetVisible(i <= std::min(chosenTeams.Length(), enemies.Length()));
            if (!row.Root().IsVisible()) continue;
            row.Hero(1).ShowInfo(chosenTeams.Sub(i).Sub("heroInfo"));
            row.Hero(2).ShowInfo(enemies.Sub(i).Sub("heroInfo"));
            ShowHeroes(row);
            row.ShowResult(0);
        }
        ShowPairStart(1);
        imgStart->SetVisible(true);
        for (Node* end : {&*imgWin, &*imgLose, static_cast<Node*>(&*btnOver)}) end->SetVisible(false);
        btnOver->OnClick([this] { Close(); });
        OnCleanup([] {
            const FieldPtr field = Combats().field;
            // An ended battle is kept, because its report might still have to be sent.
            if (field && !field->m_bBattleEnd) field->Reset();
        });
        Run(Sequence({Wait(startSeconds), Call([this] {
                          if (onStart)
                              onStart(chosenTeams, true, Callback(WeakCallback([this](CallArgs answer) {
                                          if (!answer[0].IsTrue()) CloseSecondaryView(*this);
                                      })));
                          SetFrequenceCall(*this, 0, [this] { FollowBattle(); });
                      })}));
    }

    // Runs every frame. Between two fights the field waits until `autoStarter` starts the next one.
    void FollowBattle() {
        const FieldPtr field = Combats().field;
        if (!field || !field->m_bCombatEnd || btnOver->IsVisible()) return;
        if (field->CheckBattleEnd()) return ShowResult(*field);
        const int due = field->m_nCurRound;
        if (due <= announced) return;
        ShowPairStart(due);
        ShowPairResult(*field, due - 1);
        Run(Sequence({Wait(nextSeconds), Call([this] {
                          if (autoStarter) autoStarter();
                      })}));
    }

    static void ShowHeroes(const Row& row) {
        for (int side : {1, 2}) {
            row.LossPanel(side).SetVisible(false);
            row.HeroPanel(side).SetVisible(true);
        }
    }

    void ShowPairStart(int pair) {
        announced = pair;
        if (pair > team.Count()) return;
        team[pair].imgVs->SetVisible(false);
        team[pair].ndskeleton->SetVisible(true);
        SetSkeletonAnima(*team[pair].ndskeleton, "skeleton/ui/combatauto");
    }

    void ShowPairResult(const battle::CombatField& field, int pair) {
        const size_t place = static_cast<size_t>(pair) - 1;
        const auto &attackers = field.m_tAtkArmy->m_tTeamList, &defenders = field.m_tDefArmy->m_tTeamList;
        if (pair > team.Count() || !team[pair].Root().IsVisible() || place >= attackers.size() ||
            place >= defenders.size())
            return;
        Row& row = team[pair];
        row.isRevealed = true;
        row.imgVs->SetVisible(false);
        row.ndskeleton->SetVisible(false);
        SetSkeletonAnima(*row.ndskeleton, "");
        const int result = place < field.m_nResults.size() ? field.m_nResults[place] : 0;
        row.ShowResult(result);
        for (int side : {1, 2}) {
            Node& hero = row.HeroPanel(side);
            const battle::TeamPtr shown = (side == 1 ? attackers : defenders)[place];
            const float way = side == 1 ? -slideWay : slideWay, end = side == 1 ? leftEnd : rightEnd;
            hero.Run(Sequence({row.HasSides() ? MoveTo(slideInSeconds, {end, hero.Position().y})
                                              : MoveBy(slideInSeconds, {way, 0}),
                               Call([&row, &hero, side, shown] {
                                   hero.SetVisible(false);
                                   row.LossPanel(side).SetVisible(true);
                                   row.Losses(side).Show(shown.get());
                               })}));
        }
    }

    void ShowResult(const battle::CombatField& field) {
        const bool won = field.m_nResult == battle::RESULT::WIN;
        btnOver->SetVisible(true);
        imgStart->SetVisible(false);
        imgWin->SetVisible(won);
        imgLose->SetVisible(!won);
        for (Node& image : imageWin) GrayNode(image, !won);
        if (won) {
            SetSkeletonAnima(*ndResultskeleton, "skeleton/ui/combatautores", "Effect");
            if (ndCelebration) Celebrate(*ndCelebration, "victory");
        }
        for (int pair = 1; pair <= team.Count(); ++pair)  // also pairs that no longer had to fight
            if (!team[pair].isRevealed) ShowPairResult(field, pair);
    }

    void Close() {
        if (Combats().field) {
            Combats().BattleEnd(nullptr);
            Combats().CombatResult(Combats().field);
        }
        CloseSecondaryView(*this);
    }
};

const ViewClass autoCombatView{
    "combat.uiautocombat", {.layout = "ui/combat/combat_arena.csb", .popup = true}, Make<UIAutoCombat>};

}  // namespace

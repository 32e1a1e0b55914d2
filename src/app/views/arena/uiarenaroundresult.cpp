#include "app/controls/app.h"
#include "app/controls/binding.h"
#include "app/controls/listening.h"
#include "app/views/arena/scoregroup.h"
#include "app/views/base/animationutil.h"
#include "engine/button.h"
#include "engine/loadingbar.h"
#include "record/modes.h"

using namespace engine;

namespace {

constexpr double growSeconds = 1;

// The result of a single fight. Both buttons lead back to the arena.
class UIArenaRoundResult final : public ViewBase {
    struct Result : Scope {
        Member<Text> lbRound{*this, "lbRound"};
    };
    Member<Node> lyWin{*this, "lyWin"}, lyLose{*this, "lyLose"}, ndMedal{*this, "ndMedal"};
    Maybe<Node> ndCelebration{*this, "ndCelebration"}, lbTitle{*this, "lbTitle"};
    Members<Node> lbNext{*this, "lbNext"};  // lost, won
    Members<Result> lyResult{*this, "lyResult"};
    Members<Text> lbReward{*this, "lbReward"};
    Member<Text> lbScore{*this, "lbScore"};
    Maybe<Text> ndMedalName{*this, "ndMedalName"};
    Member<LoadingBar> barScore{*this, "barScore"};
    Member<Button> btNext{*this, "btNext"}, btClose{*this, "btClose"};

    void onCreate(CallArgs args) override {  // whether the fight was won, the player's record before it
        const bool won = args[0].IsTrue();
        const auto before = RecordArgument<record::lsarenaplayer>(args, 1);
        lyWin->SetVisible(won);
        lyLose->SetVisible(!won);
        lyResult[1].Root().SetVisible(won);
        lyResult[2].Root().SetVisible(!won);
        lbNext[1].SetVisible(!won);
        lbNext[2].SetVisible(won);
        SetLocalString(*lyResult[won ? 1 : 2].lbRound, before->fightCount());
        lbTitle->SetVisible(!won);  // the celebration's ribbon replaces the title
        if (won) Celebrate(*ndCelebration, "victory");
        if (won) ShowGain(*before);
        for (Button* button : {&*btNext, &*btClose})
            button->OnClick([won, before] { AppStatic->enterScene("arena.arenascene", won, before); });
    }

    void ShowGain(const record::lsarenaplayer& before) {
        const ArenaMgr::Gain gain = Arena().GainOfFight(before, before.fightCount());
        SetLocalString(lbReward[1], gain.score);
        SetLocalString(lbReward[2], gain.coin);
        SetLocalString(lbReward[3], gain.wood);
        const double from = before.score();
        ShowScore(from);
        lbScore->SetVisible(false);
        barScore->SetPercent(ProgressInScoreGroup(from).Percent());
        addEnterFrame(*this, "scoreAnimation", [this, from, progress = 0.0](double elapsed) mutable {
            progress = std::min(1.0, progress + elapsed / growSeconds);
            const auto own = OneRecord<record::lsarenaplayer>();
            const double now = own ? own->score() : from;
            barScore->SetPercent(ProgressInScoreGroup(from + (now - from) * progress).Percent());
            if (progress < 1) return;
            ShowScore(now);
            lbScore->SetVisible(true);
            removeEnterFrame(*this, "scoreAnimation");
        });
    }

    void ShowScore(double score) {
        const GroupProgress progress = ProgressInScoreGroup(score);
        ShowScoreGroup(*ndMedal, ndMedalName, Arena().GetOwnerScoreGroupTmpl(score));
        SetLocalString(*lbScore, progress.have, progress.span);
    }
};

const ViewClass arenaRoundResultView{"arena.uiarenaroundresult",
                                     {.layout = "ui/arena/arena_combat_w.csb", .popup = true},
                                     Make<UIArenaRoundResult>};

}  // namespace

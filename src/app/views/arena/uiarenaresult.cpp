#include "app/controls/binding.h"
#include "app/controls/popup.h"
#include "app/views/arena/scoregroup.h"
#include "app/views/base/animationutil.h"
#include "engine/button.h"
#include "record/modes.h"

using namespace engine;

namespace {

// The result of a finished run.
class UIArenaResult final : public ViewBase {
    Members<Node> lyResult{*this, "lyResult"};  // for a run that was given up, lost, won
    Members<Text> lbReward{*this, "lbReward"};
    Member<Text> lbLose{*this, "lbLose"};
    Maybe<Text> ndMedalName{*this, "ndMedalName"};
    Member<Node> ndMedal{*this, "ndMedal"};
    Maybe<Node> ndCelebration{*this, "ndCelebration"}, lbTitle{*this, "lbTitle"};
    Member<Button> btNext{*this, "btNext"}, btClose{*this, "btClose"};

    void onCreate(CallArgs args) override {  // "win", "giveup" or "lose", the player's final record
        const std::string kind = args[0].Text();
        const auto& run = *RecordArgument<record::lsarenaplayer>(args, 1);
        const int64_t fight = run.fightCount(), won = kind == "win" ? fight : fight - 1;
        lyResult[1].SetVisible(kind == "giveup");
        lyResult[2].SetVisible(kind == "lose");
        lyResult[3].SetVisible(kind == "win");
        lbTitle->SetVisible(kind != "win");  // the celebration's ribbon replaces the title
        if (kind == "win") Celebrate(*ndCelebration, "victory");
        lbLose->SetVisible(kind != "win");
        SetLocalString(*lbLose, won);

        ArenaMgr::Gain gain = Arena().GainOfRun(run, won);
        if (kind == "lose") gain.score += Arena().DefeatPenalty(run, fight);
        SetLocalString(lbReward[1], gain.score);
        SetLocalString(lbReward[2], gain.coin);
        SetLocalString(lbReward[3], gain.wood);
        const auto own = OneRecord<record::lsarenaplayer>();
        ShowScoreGroup(*ndMedal, ndMedalName, Arena().GetOwnerScoreGroupTmpl((own ? *own : run).score()));
        btNext->OnClick([this] { CloseSecondaryView(*this); });
        btClose->OnClick([this] { CloseSecondaryView(*this); });
    }
};

const ViewClass arenaResultView{
    "arena.uiarenaresult", {.layout = "ui/arena/arena_combat.csb", .popup = true}, Make<UIArenaResult>};

}  // namespace

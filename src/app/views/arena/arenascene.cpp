#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/feedback.h"
#include "app/controls/hastytap.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/listening.h"
#include "app/controls/markup.h"
#include "app/controls/tab.h"
#include "app/controls/timeutil.h"
#include "app/controls/viewstack.h"
#include "app/models/arenafight.h"
#include "app/views/arena/arenastage.h"
#include "app/views/arena/fightbuffs.h"
#include "app/views/arena/scoregroup.h"
#include "app/views/base/buyactpoint.h"
#include "app/views/base/features.h"
#include "app/views/base/modelinits.h"
#include "config/arena.h"
#include "config/shops.h"
#include "config/skills.h"
#include "engine/action.h"
#include "engine/loadingbar.h"
#include "message/modes.h"
#include "record/modes.h"
#include "rules/army/battlefields.h"
#include "rules/army/skillmanager.h"
#include "rules/army/soldiermanager.h"
#include "rules/economy/actpointmgr.h"
#include "rules/economy/costmgr.h"
#include "rules/economy/currencymanager.h"

using namespace engine;

namespace {

constexpr int lastFight = 5;
constexpr int64_t leaders = 3;
constexpr double returnDelay = 0.5;  // seconds until the results of a fight open

// The arena's screen. Here the player starts a run (up to five fights), prepares each fight, and ends the
// run. The screen shows only what the records contain.
class ArenaScene final : public ViewBase {
    Members<Node> ndMedal{*this, "ndMedal"}, lbBtFight{*this, "lbBtFight"}, lbBtGiveup{*this, "lbBtGiveup"};
    Members<Text> ndMedalName{*this, "ndMedalName"}, lbScoreAdd{*this, "lbScoreAdd"},
        lbReward{*this, "lbReward"};
    Member<Text> lbScore{*this, "lbScore"}, lbWinTimes{*this, "lbWinTimes"}, lbTimeleft{*this, "lbTimeleft"},
        lbChallengeNum{*this, "lbChallengeNum"}, lbRound{*this, "lbRound"},
        lbRoundSmall{*this, "lbRoundSmall"}, lbOpponentName{*this, "lbOpponentName"},
        lbOpponentPower{*this, "lbOpponentPower"}, lbName{*this, "lbName"};
    Member<RichText> lbWeekBuff{*this, "lbWeekBuff"};
    Member<LoadingBar> barScore{*this, "barScore"};
    Member<Widget> lyChallengeNum{*this, "lyChallengeNum"};
    Member<Button> btRule{*this, "btRule"}, btRanking{*this, "btRanking"}, btGoldBuy{*this, "btGoldBuy"},
        btChallengeBuy{*this, "btChallengeBuy"}, btEnter{*this, "btEnter"}, btFight{*this, "btFight"},
        btGiveup{*this, "btGiveup"}, btClose{*this, "btClose"};
    Member<Node> iconChallengeNum{*this, "iconChallengeNum"}, opponentNameBg{*this, "opponentNameBg"},
        opponentPowerBg{*this, "opponentPowerBg"}, vs{*this, "vs"}, ndRwdInFight{*this, "ndRwdInFight"},
        ndOppoInFight{*this, "ndOppoInFight"}, lyReady{*this, "lyReady"}, ndReady{*this, "ndReady"},
        ndRwdOutFight{*this, "ndRwdOutFight"}, ndOppoOutFight{*this, "ndOppoOutFight"},
        lbPunish{*this, "lbPunish"}, lbPunishEmpty{*this, "lbPunishEmpty"}, ndCost{*this, "ndCost"},
        ndCostFree{*this, "ndCostFree"};

    ArenaStage stage{*this};
    FightBuffs buffs{*this};
    TeamInfoList teamList;  // the opponent's teams
    bool topRankReq = false;  // whether the leaders were requested since the last run
    double curChallengeNum = -1;

    // Arguments after a fight: whether it was won, and the player's record before it.
    void onCreate(CallArgs args) override {
        btRule->OnClick([] { OpenFeature("arena.uiarenarule"); });
        btRanking->OnClick([] { OpenFeature("arena.uiarenarank"); });
        BindFeature(*btGoldBuy, "activity.uipurchase");
        btChallengeBuy->OnClick([] { BuyActPoint(CURRENCY_TYPE::ChallengeNum); });
        lyChallengeNum->OnClick([this] {
            OpenHint(*lyChallengeNum, HintSide::Auto, "hint.hintplayerenergy", CURRENCY_TYPE::ChallengeNum);
        });
        btEnter->OnClick([this] { EnterArena(); });
        btFight->OnClick([this] { FightOpponent(); });
        btGiveup->OnClick([this] { GiveUp(); });
        btClose->OnClick([] {
            ArenaFight().battleEnd();
            ViewStack.openBottom();
        });
        SetIcon(*iconChallengeNum, CurrencyIcon(CURRENCY_TYPE::ChallengeNum), {.async = false});
        addEnterFrame(*this, "challenges", [this](double) { ShowChallenges(); });
        ShowChallenges();
        if (!args[1].IsNil())
            ShowFightOutcome(args[0].IsTrue(), RecordArgument<record::lsarenaplayer>(args, 1));
        onUpdate();
    }

    static PtrTo<record::lsarenaplayer> OwnArenaRecord() { return OneRecord<record::lsarenaplayer>(); }

    void onUpdate() {
        const KeepCurrent kept(*this, [this] { onUpdate(); });
        const auto own = OwnArenaRecord();
        const script::Table opponent = Arena().Opponent();
        const bool inRun = own && own->fightCount() > 0 && opponent && opponent.Sub("teamList");
        for (Node* node :
             std::initializer_list<Node*>{&*opponentNameBg, &*opponentPowerBg, &*btFight, &*btGiveup,
                                          &*lbRound, &*vs, &*ndRwdInFight, &*ndOppoInFight})
            node->SetVisible(inRun);
        for (Node* node :
             std::initializer_list<Node*>{&*lyReady, &*btEnter, &*ndReady, &*ndRwdOutFight, &*ndOppoOutFight})
            node->SetVisible(!inRun);
        if (!own) return;  // the server hasn't assigned the player to a bracket yet
        ShowOwn(*own);
        buffs.Reset([this] { refreshGoldAndCrystal(); });
        inRun ? ShowOngoingRun(*own, opponent) : ShowBetweenRuns(*own);
    }

    void ShowOwn(const record::lsarenaplayer& own) {
        const bool lost = own.fightResult() > 0;
        for (Members<Node>* captions : {&lbBtFight, &lbBtGiveup}) {
            (*captions)[1].SetVisible(!lost);
            (*captions)[2].SetVisible(lost);
        }
        const double score = own.score();
        ShowGroupOf(1, Arena().GetOwnerScoreGroupTmpl(score));
        const GroupProgress progress = ProgressInScoreGroup(score);
        SetLocalString(*lbScore, progress.have, progress.span);
        barScore->SetPercent(progress.Percent());
        SetLocalString(*lbWinTimes, own.winTimes());
        SetTimeCountDown(*lbTimeleft, {}, own.refreshTime());
        const int64_t buff = own.arenaBuffId();
        const config::skill skill = buff ? Skills().GetSkillTmpl(buff) : nullptr;
        lbWeekBuff->SetText(
            skill ? ApplyDesc(GetDesc(skill.desc()), {{"lv", static_cast<double>(own.arenaBuffLv())}})
                  : GetDesc("无"));
    }

    void ShowGroupOf(int side, const script::Table& group) {
        ShowMedal(ndMedal[side], group);
        if (ndMedalName.Has(side)) ndMedalName[side].SetText(ScoreGroupName(group));
    }

    void ShowChallenges() {
        const auto points = ActPoints().GetCurrentActPoint(CURRENCY_TYPE::ChallengeNum);
        if (!points || points->now == curChallengeNum) return;
        curChallengeNum = points->now;
        SetLocalString(*lbChallengeNum, points->now,
                       ActPoints().GetRecoverTmpl(CURRENCY_TYPE::ChallengeNum).maxPoint());
    }

    // ---- during a run: the opponent, and the possible gains and losses

    void ShowOngoingRun(const record::lsarenaplayer& own, const script::Table& opponent) {
        topRankReq = false;
        const int64_t fight = own.fightCount();
        const ArenaMgr::Gain gain = Arena().GainOfFight(own, fight);
        const double penalty = Arena().DefeatPenalty(own, fight);
        SetLocalString(lbScoreAdd[1], "+" + script::Value(gain.score).Text());
        SetLocalString(lbScoreAdd[2], penalty);
        ShowPenalty(penalty != 0);
        SetLocalString(lbReward[1], gain.coin);
        SetLocalString(lbReward[2], gain.wood);
        SetLocalString(*lbRound, fight);
        SetLocalString(*lbRoundSmall, fight);

        ShowGroupOf(2, Arena().GetOwnerScoreGroupTmpl(opponent.Number("score")));
        const std::string name = opponent.Text("arenaPlayerName");
        SetLocalString(*lbOpponentName, name.empty() ? GetDesc("羸弱的领主") : name + GetDesc("的镜像"),
                       opponent["arenaPlayerLevel"]);
        teamList = ReadTeams(opponent.Sub("teamList"));
        double power = 0;
        for (const script::Table& team : teamList)
            power += Soldiers().GetTeamInfoFightPower(Battles().BuildTeamInfo(team, true));
        SetLocalString(*lbOpponentPower, std::floor(power));
        std::vector<WalkingHero> enemies;
        for (const script::Table& team : teamList) enemies.push_back(ReadWalkingHero(team));
        stage.ShowBothTeams(enemies);
    }

    void ShowPenalty(bool has) {
        lbPunish->SetVisible(has);
        lbPunishEmpty->SetVisible(!has);
    }

    // ---- between runs

    void ShowBetweenRuns(const record::lsarenaplayer& own) {
        const config::arena bracket = Arena().getArenaTmpl(own.arenaTmplId());
        SetLocalString(*lbName, bracket ? GetDesc(bracket.name()) : "");
        if (!std::exchange(topRankReq, true)) AskServerInBackground(request::Arena_Rank{.amount = leaders});
        stage.ShowTopPlayers();
        ShowGroupOf(2, nullptr);
        for (int i : {1, 2}) {
            SetLocalString(lbScoreAdd[i], "？");
            SetLocalString(lbReward[i], "？");
        }
        ShowPenalty(true);
        const auto points = ActPoints().GetCurrentActPoint(CURRENCY_TYPE::ChallengeNum);
        GrayNode(*btEnter, !points || points->now <= 0);
    }

    // ---- buttons

    // Price of the next fight: the retry after a defeat, and the selected buffs.
    void refreshGoldAndCrystal() {
        const auto own = OwnArenaRecord();
        if (!own) return;
        const bool lost = own->fightResult() > 0;
        CostList costs;
        if (const double gold = Arena().getRestartCost(*own).costValue(); lost && gold > 0)
            costs.emplace_back(DROP_TYPE::Currency, CURRENCY_TYPE::RMB, gold);
        if (buffs.CrystalPrice() > 0)
            costs.emplace_back(DROP_TYPE::Currency, CURRENCY_TYPE::Crystal, buffs.CrystalPrice());
        ndCost->SetVisible(!costs.empty());
        ndCostFree->SetVisible(costs.empty() && lost);
        ShowCostRow(*ndCost, costs);
    }

    void EnterArena() {
        if (const auto own = OwnArenaRecord(); own && own->fightCount() > 0) return;
        const auto points = ActPoints().GetCurrentActPoint(CURRENCY_TYPE::ChallengeNum);
        if (!points || points->now <= 0) return BuyActPoint(CURRENCY_TYPE::ChallengeNum);
        AskServer(*this, request::Arena_FightBegan());
    }

    void FightOpponent() {
        const auto own = OwnArenaRecord();
        const bool lost = own->fightResult() > 0;
        const config::arenaretry attempt = Arena().getRestartCost(*own);
        const Cost restart(attempt.costType(), attempt.costParam(), attempt.costValue());
        if (lost && !CostMgr::CheckCost(restart.type, restart.param, restart.value).ok) {
            OpenFeature("base.view.uialertlackofmoney", restart.param);
            return;
        }
        if (!CostMgr::CheckCost(DROP_TYPE::Currency, CURRENCY_TYPE::Crystal, buffs.CrystalPrice()).ok)
            return FloatMsg(lost ? "魔晶不足，无法再战" : "魔晶不足，无法战斗", false);
        ArenaFight().battlePrepare(teamList, buffs.PickedBuffs());
    }

    void GiveUp() {
        if (IsHastyTap()) return;
        const auto before = Snapshot(*OwnArenaRecord());
        AskServer(*this, request::Arena_FightEnd(), [before] {
            OpenFeature("arena.uiarenaresult", before->fightResult() > 0 ? "lose" : "giveup", before);
        });
    }

    // ---- back from a fight

    void ShowFightOutcome(bool won, const PtrTo<record::lsarenaplayer>& before) {
        Run(Sequence({Wait(returnDelay), Call([won, before] {
                          if (won && before->fightCount() == lastFight)
                              OpenFeature("arena.uiarenaresult", "win", before);
                          const auto own = OwnArenaRecord();
                          if (!own) return;
                          const config::medal former = Arena().GetOwnerScoreGroupTmpl(before->score()),
                                              now = Arena().GetOwnerScoreGroupTmpl(own->score());
                          if (now.id() > former.id())
                              AppStatic->createView("arena.uiarenaupstar", former, now);
                      })}));
    }

    const script::Methods* ScriptMethods() const override {
        using script::Method;
        static const script::Methods methods{
            {{"onUpdate", Method<&ArenaScene::onUpdate>},
             {"refreshGoldAndCrystal", Method<&ArenaScene::refreshGoldAndCrystal>}},
            ViewBase::ScriptMethods()};
        return &methods;
    }
};

const ViewClass arenaSceneView{
    "arena.arenascene", {.layout = "ui/arena/arena.csb", .autoLayout = true}, Make<ArenaScene>};

const ViewDot arenaSceneDot{"arena.arenascene", [] { return Arena().ArenaIsHaveDot(); }};

}  // namespace

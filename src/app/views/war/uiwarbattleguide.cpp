#include "app/controls/app.h"
#include "app/controls/askserver.h"
#include "app/controls/feedback.h"
#include "app/controls/listening.h"
#include "app/controls/screenturn.h"
#include "app/controls/timeutil.h"
#include "app/controls/viewstack.h"
#include "app/models/guide/guidemgr.h"
#include "app/models/guide/guideplaces.h"
#include "app/models/steplists.h"
#include "app/views/war/battle/battleground.h"
#include "app/views/war/battle/battlesides.h"
#include "app/views/war/battle/battlewall.h"
#include "app/views/war/battle/citymarks.h"
#include "app/views/war/battle/defencelines.h"
#include "app/views/war/battle/ownteams.h"
#include "config/warmap.h"
#include "engine/engine.h"
#include "message/season.h"
#include "record/army.h"
#include "record/warmap.h"
#include "rules/army/combatteammgr.h"
#include "rules/army/teammgr.h"
#include "rules/clock/servertime.h"
#include "rules/tables/findrow.h"
#include "rules/tasks/taskmgr.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/marchplan.h"
#include "rules/war/warrecords.h"

using namespace engine;

namespace {

// The part of the war's tutorial in which the player defends the country's capital.
class UIWarBattleGuide final : public ViewBase {
    Member<Button> btClose{*this, "btClose"}, watchBtn{*this, "watchBtn"},
        btDevoteReward{*this, "btDevoteReward"};
    Member<Node> ndDevote{*this, "ndDevote"}, imgNotHolyCity{*this, "imgNotHolyCity"};
    Members<TeamPanel> team{*this, "team"};
    BattleSides sides{*this};
    CityMarks marks{*this};
    HolyMark holy{*this};
    BattleGround ground{*this};
    BattleWall wall{*this, BattleWall::onLine};
    DefenceLines lines{*this};
    std::optional<CapitalDefence> defence;
    config::capitaldefence warGuideTmpl;
    int64_t cityId = 0;
    bool isOver = false;

    void onCreate(CallArgs args) override {  // args: city
        cityId = args[0].Int();
        for (Node* hidden : {static_cast<Node*>(&*btClose), static_cast<Node*>(&*watchBtn), &*ndDevote,
                             static_cast<Node*>(&*btDevoteReward)})
            hidden->SetVisible(false);
        btClose->OnClick([] { ViewStack.openBottom(); });
        HoldScreen(*this);
        const double durable = War().GetWarMapTmpl(cityId).durable();
        ground.Open(cityId, durable > 0, lines.ndPosAtk[lines.ndPosAtk.Count()],
                    lines.ndPosDef[lines.ndPosDef.Count()]);
        lines.isDragged = [this] { return ground.Camera().m_bTouchMoved; };
        if (durable > 0) wall.Show({durable, durable, durable});

        warGuideTmpl = FirstRow(Config<config::capitaldefence>());
        defence.emplace(warGuideTmpl, War().CountryId());
        defence->onFirstWin = [this] { Steps().DoTaskTmplGoTo(warGuideTmpl.dispatchOpt()); };
        defence->onNoAttacker = [this] { AskServer(*this, request::WarGuide_End()); };
        // If no team can be sent, the hand points at the close button: the player must get new soldiers or
        // wait for teams that are away.
        RegisterGuidePlace(*this, "defence", [this](int64_t) {
            const char* next = CanSendTeam() ? "btDef" : "btClose";
            return StartTime() ? GuidePlace{} : GuidePlace{FindVisibleNode(*this, next)};
        });
        onUpdate();
        Tick();
        ListenPlayerDataChange(*this, {"warguide"}, [this] { Tick(); });
        SetFrequenceCall(*this, 1, [this] { Tick(); });
        CallLater(WeakCallback([this] {
            ReleaseScreen(*this);
            Steps().DoTaskTmplGoTo(warGuideTmpl.enterOpt());
        }));
    }

    static int64_t StartTime() {  // 0: not started yet
        const auto lesson = OneRecord<record::warguide>();
        return lesson ? lesson->time() : 0;
    }

    void Tick() {
        const int64_t start = StartTime();
        const int steps = start ? defence->Play(start, ServerTime()) : 0;
        if (steps > 1) lines.Clear();  // after a delay the teams are placed where they are by now
        if (steps || !start) onUpdate();
    }

    void onUpdate() {
        const auto city = War().City(cityId);
        if (!OneRecord<record::warguide>()) return ShowResult();
        sides.ShowDefender(city ? city->countryId() : 0, defence->Amount(true));
        sides.ShowAttackers({}, defence->Amount(false), "黑暗守军");
        marks.Show(cityId);
        holy.Show(cityId);
        imgNotHolyCity->SetVisible(!HolyCity(cityId));
        sides.ShowDefendButton(countAvailablePlayerTeam() > 0, [this] { Defend(); });
        btClose->SetVisible(!CanSendTeam() && !StartTime());  // the player can leave to get soldiers
        ShowTeams();
        lines.Update(*defence);
    }

    static int64_t countAvailablePlayerTeam() {
        return std::ranges::count_if(AllRecords<record::team>(), [](const auto& record) {
            return static_cast<bool>(CombatTeams().GetTeamInfoByData(record->dataId()));
        });
    }

    // Whether a team can be sent now. All of them can be away on the world map, for hours.
    bool CanSendTeam() const {
        return std::ranges::any_of(AllRecords<record::team>(), [this](const auto& team) {
            return MarchPlan::Of(*team, cityId, War().CountryId()).refusal.empty();
        });
    }

    void ShowTeams() {
        const auto own = StartTime() ? Teams().GetAllTeams() : PtrsTo<record::team>();
        for (int i = 1; i <= team.Count(); ++i) {
            const size_t index = static_cast<size_t>(i) - 1;
            if (index >= own.size()) {
                team[i].Clear();
                continue;
            }
            team[i].Show(*own[index], "战斗中", 0);
            StopTimeCountDown(*team[i].bgTired);
            team[i].bgTired->SetVisible(false);
        }
    }

    void Defend() {
        if (StartTime()) return FloatMsg("所有部队都在忙碌中，请稍后", false);
        AppStatic->createView("war.uiwardispatchteamguide", cityId,
                              WeakCallback([this](CallArgs) -> script::Value {
                                  AskServer(*this, request::WarGuide_Start());
                                  return {};
                              }));
    }

    void ShowResult() {
        if (std::exchange(isOver, true)) return;
        const auto leave = [options = warGuideTmpl.leaveOpt()](CallArgs) -> script::Value {
            Steps().DoTaskTmplGoTo(options);
            ViewStack.openBottom();
            return {};
        };
        AppStatic->createView("war.uiwarresultguide", cityId, Callback(leave));
    }
};

const ViewClass warBattleGuideView{"war.uiwarbattleguide",
                                   {.layout = "ui/campaign_battle/campaign_main.csb",
                                    .autoLayout = true,
                                    .music = "audio/music/worldcity.mp3",
                                    .requireMore = GroundOfBattle},
                                   Make<UIWarBattleGuide>};

}  // namespace

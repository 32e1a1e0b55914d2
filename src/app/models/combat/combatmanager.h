// Starts, shows and reports battles, and holds the current one.
//
// Teams are TeamInfo tables (rules/army/combatteammgr.h). A field that is shown advances by itself once its
// round has started. The preparation views are "combat.uisingleprepare" (scene, enemy teams, costs, start,
// done) and "combat.uimultiprepare" (MultiFight, modebattle.h).
#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "app/controls/askserver.h"
#include "base/geometry.h"
#include "rules/army/battlefields.h"
#include "rules/managers.h"
#include "rules/records/perplayer.h"

namespace push {
struct Combat_End;
struct Combat_RoundEnd;
struct Combat_Start;
struct Combat_TinyRoundResult;
struct War_PushWatchCombat;
}  // namespace push

class CombatManager final : public ManagerBase, private battle::BattleReports {
  public:
    void init() override;

    FieldPtr field;
    const script::Methods* ScriptMethods() const override;
    struct Losses {
        double soldiers = 0;
        int64_t mostOf = 0;  // the soldier type with the highest losses
    };
    // The losses in the previous attempt at the same fight, when the player tries again.
    PerPlayer<std::optional<Losses>> lostBefore;
    // The player has lost the last fight on the lands or for a city, so a guide shows what helps.
    PerPlayer<bool> wasBeaten;
    FieldPtr waitStartField;  // the fight that is being prepared; no other one can be requested
    using ClosedCallback = Kept<void(const FieldPtr&)>;
    ClosedCallback callback;  // called once, when the battle's result is closed

    // Enters the scene of a battle, which becomes the current one. `closed` becomes the callback. Without it,
    // closing the result returns to the root scene.
    void ShowFight(FieldPtr shown, ClosedCallback closed = nullptr);
    // Restarts the battle. A replay runs the same way again. Other battles get a new random seed, and the
    // server is notified.
    void RepeatFight(battle::CombatField& fought);

    // Creates a battle that advances while it is shown, unless its setup says otherwise.
    FieldPtr NewField(battle::FightSetup setup);

    // Fights that the server sets up. DoStartCombat() asks for the one at a place of the lands.
    void DoStartCombat(int64_t place, const TqrNetMsg& request, Kept<void(bool agreed)> answered = nullptr);
    void CombatSetAtkArmy(const TeamInfoList& teams, Kept<void(bool ok)> answer);
    // Reports the end of the battle to the server. `done` runs when the rewards have arrived, `refused` if
    // there won't be any. If the connection was lost, the result is sent after the next login.
    void BattleEnd(Kept<void()> done, Kept<void()> refused = nullptr);
    void CombatResult(FieldPtr closed);  // called when the player has closed the result

    // Replays.
    FieldPtr BuildFieldFromCamera(const script::Table& camera);
    // Turns a record into a replay; null if the record lacks the board or a side's team, or has ids that the
    // tables don't know.
    FieldPtr BuildReplay(const script::Table& camera);
    // Shows the replay of a battle record. Returns false and tells the player if there is nothing to show.
    bool PlayCombatCamera(const script::Table& camera, ClosedCallback closed = nullptr);  // see ShowFight
    // The server sends fights in war cities that the player watches. These functions remove one of the
    // waiting fights and return it: the fight of the two battle teams, or the one that began first.
    script::Table PopWatchCombat(int64_t city, int64_t atkTeam, int64_t defTeam);
    script::Table PopWatchCombat(int64_t city);
    bool IsWatchCombatExist(int64_t city) const;
    void CheckCombatLog(const script::Table& camera);  // compares it with the server's run

    // Data for the hints after a lost fight.
    void CacheBattleTeam(const script::Value& own, const script::Value& enemies) {
        *cachedTeams_ = {own, enemies};
    }
    const std::pair<script::Value, script::Value>& GetCachedBattleTeam() const { return *cachedTeams_; }
    void CacheBattleBuilding(const script::Table& building) { *cachedBuilding_ = building; }
    const script::Table& GetCachedBattleBuilding() const { return *cachedBuilding_; }

    // Set by the world map: its description, and a function that moves the player's marker to the point and
    // then calls `then`. Without a point it only calls `then`.
    std::function<script::Table()> mapConfig;
    Kept<void(std::optional<base::Vec2> point, Kept<void()> then)> pushBlinkPosition;

  private:
    void RoundStart(battle::CombatField& field) override;
    void CombatEnd(battle::CombatField& field) override;
    void BattleEnd(battle::CombatField& field) override;
    void CombatResult(battle::CombatField& field) override;

    void OnCombatStart(const push::Combat_Start& start);
    void PumpCombatListener(const script::Table& costs);
    void StartMultiTeamFight(const script::Table& teams, const script::Function& answer);
    void OnCombatRoundEnd(const push::Combat_RoundEnd& round);
    void OnCombatRoundResult(const push::Combat_TinyRoundResult& round);
    void OnCombatEnd(const TqrNetMsg& message);
    void OnWatchCombat(const push::War_PushWatchCombat& fight);
    void SendBattleResult(bool waits, Kept<void()> refused = nullptr);
    void ReportInterruptedFight();
    void ShowWaysToGrow();
    void StepCombatFields(double elapsed);

    struct WatchedBattle {
        int64_t battleId = 0;
        std::map<std::pair<int64_t, int64_t>, script::Table> cameras;  // by the ids of the two teams
    };

    int announced_ = 0;  // fights announced since the program started
    std::vector<std::weak_ptr<battle::CombatField>> fields_;
    Kept<void()> battleEndCallBack_;
    // The rounds of the fight that is reported to the server.
    uint32_t checkValue_ = 0;  // check value after the latest round; 0 before the first round has ended
    std::map<int, std::vector<std::string>> roundLogs_;  // by the number of the next round
    PerPlayer<std::map<int64_t, WatchedBattle>> watchCombatMap_;  // watched battles by city
    PerPlayer<std::pair<script::Value, script::Value>> cachedTeams_;
    PerPlayer<script::Table> cachedBuilding_;
};

inline CombatManager& Combats() { return GetManager<CombatManager>(); }

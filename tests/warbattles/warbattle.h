// A battle at a war city on the development server. Its two lines of teams move when the test calls Advance.
#pragma once
#include "app/controls/messagedelegate.h"
#include "app/controls/popup.h"
#include "app/views/war/uiwarbattleteam.h"
#include "devserver/features/citybattle.h"
#include "message/battles.h"
#include "native/tags/war.h"
#include "record/army.h"
#include "record/warmap.h"
#include "row/battles.h"
#include "row/own.h"
#include "rules/city/citymgr.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/warrecords.h"
#include "support/onlinegame.h"

struct WarBattle : OnlineGame {
    static constexpr int64_t city = 201, own = 1, enemy = 2;  // `city` is a walled city of the enemy

    dev::Lord& Session() { return *server.FirstLord(); }
    record::warcity& City() { return World().FindOrThrow<record::warcity>({.cityId = city}); }
    // `team` is the place of the player's team, or 0 for a team without a player.
    row::warbattleteam& Team(bool defends, int64_t team = 0, const std::string& name = "守军") {
        const auto* mine = team ? &World().FindOrThrow<record::team>({.pos = team}) : nullptr;
        return dev::AddBattleTeam(World(), {.cityId = city,
                                            .country = defends ? enemy : own,
                                            .player = mine ? PlayerId() : 0,
                                            .team = mine ? mine->id() : 0,
                                            .defends = defends,
                                            .name = name});
    }
    row::warcitybattle& Battle(int64_t durable) {
        City().Set({.status = CityStage::Inside, .durable = durable});
        return World().Add<row::warcitybattle>(
            {.cityId = city, .durable = durable, .maxDurable = 6000, .attackCountry = 1});
    }
    // Ends the battle. Its record is deleted before the city's record changes, or after it if `cityFirst` is
    // true.
    void End(int64_t holder, bool cityFirst = false) {
        if (!cityFirst) World().Delete(World().FindOrThrow<row::warcitybattle>());
        SyncWorld();
        Step(0.3);
        City().Set({.countryId = holder, .attackCountry = 0, .status = 0});
        SyncWorld();
        Step(0.3);
        if (cityFirst) World().Delete(World().FindOrThrow<row::warcitybattle>());
        SyncWorld();
    }
    void Advance() {  // closes up the lines and syncs the client
        dev::UpdateQueues(World(), World().FindOrThrow<row::warcitybattle>());
        SyncWorld();
    }
    void Fight(row::warbattleteam& attacker, row::warbattleteam& defender) {
        Run(attacker, defender);
        const auto& fight = World().FindOrThrow<row::warcityfight>();
        dev::SendFight(Session(), fight.battleId(), city, attacker.id(), defender.id(), Session().Now(),
                       fight.record());
    }
    void Run(row::warbattleteam& attacker, row::warbattleteam& defender) {
        World().DeleteAll<row::warcityfight>();
        World().Add<row::warcityfight>({.battleId = World().FindOrThrow<row::warcitybattle>().id(),
                                        .attacker = attacker.id(),
                                        .defender = defender.id(),
                                        .startTime = Session().Now(),
                                        .record = dev::MakeFightRecord(World(), attacker, defender)});
    }
    void Won(const row::warbattleteam& team) {  // reports silver as the team's reward
        Session().Send(
            push::War_BattleTeamDrop{.battleTeamId = team.id(), .winTimes = 2, .prizes = {{1, 13, 60}}});
        SyncWorld();
    }
    void Kill(row::warbattleteam& team) {
        for (auto* stack : World().All<record::warbattleteamsoldier>({.teamId = team.id()}))
            World().Delete(*stack);
        World().Delete(team);
    }
    // Enters the scene and returns its view.
    ViewPtr Enter(const std::string& scene) {
        AppStatic->enterScene(scene, city);
        EXPECT_TRUE(RunUntil([&] {
            return FindSceneView(scene) != nullptr && !MsgDelegate.IsWaiting(MSG_TAG::War_CityBattleEnter);
        }));
        Step(0.1);
        return FindSceneView(scene);
    }
};

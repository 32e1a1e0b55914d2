// Makes the simulated players of the development server neighbours of the logged-in player.
#pragma once
#include "devserver/economy.h"
#include "devserver/features/alliance.h"
#include "devserver/people.h"
#include "devserver/server.h"
#include "record/army.h"
#include "record/country.h"
#include "row/alliance.h"
#include "row/battles.h"
#include "row/player.h"
#include "rules/social/alliancemanager.h"
#include "tests/support/examples.h"

// Makes the logged-in player vice leader of the first alliance. All alliances but the last join the player's
// country.
inline void JoinFirstAlliance(dev::Server& server) {
    dev::Lord& lord = *server.FirstLord();
    server.realm.RunTransaction(lord, [&] {
        const int64_t country = lord.FindOrThrow<row::dsplayerinfo>().countryId();
        auto bring = [&](const std::string& name) {
            dev::RequireLordNamed(server.realm, name)
                .FindOrThrow<row::dsplayerinfo>()
                .Set({.countryId = country});
        };
        constexpr int64_t foreign = 6;
        for (auto* guild : lord.All<record::guild>())
            if (guild->id() != foreign) bring(guild->presName());
        for (const char* name : {"Dunstan", "Bellamy", "Hans", "Isolde"}) bring(name);  // in no alliance
        dev::AddMember(lord, lord.FindOrThrow<record::guild>({.dataId = 1}), AllianceRank::ViceLeader);
        dev::MembershipOf(lord)->Set({.weekDevote = 640, .joinTime = 1});
    });
}

// Fills the world so that every view has something to show. Call SyncWorld afterwards.
inline void FillViews(dev::Server& server) {
    dev::AddServerLords(server.realm);
    JoinFirstAlliance(server);
    dev::Lord& lord = *server.FirstLord();
    for (const char* rows : {exampleMails, exampleEvents}) ShowExamples(lord, rows);
    for (auto* hero : lord.All<record::hero>()) hero->Set({.star = 1});
    const std::string name = lord.FindOrThrow<record::player>().name();
    lord.Add<row::guildnote>({.guildId = 1, .noteGuildId = 2, .noteName = name, .note = "你好"});
    lord.Add<record::guildred>({.dataId = 99, .guildId = 1, .time = lord.Now(), .sendPlayerName = name});
    lord.listener->Watch("battle", 203);
    lord.Add<row::warcitybattle>({.cityId = 203});
    lord.FindOrThrow<record::warmap>({.cityId = 101}).Set({.guildId = 1});
    if (!lord.FindOne<record::resourcecity>({.cityId = 104}))
        lord.Add<record::resourcecity>(
            {.cityId = 104, .startTime = lord.Now(), .rwdAmount = 5000, .rwdParam = 2});
    lord.Add<record::wardeclare>({.cityId = 203, .guildId = 2});
}

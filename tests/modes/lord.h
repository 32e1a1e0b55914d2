// A player with four strong teams.
#pragma once
#include "app/controls/messagedelegate.h"
#include "record/army.h"
#include "rules/clock/servertime.h"
#include "rules/records/records.h"
#include "rules/tables/logicglobaldef.h"
#include "support/fights.h"

struct GrownLord : Fights {
    void SetUp() override {
        Fights::SetUp();
        // New heroes are added, because the game would celebrate level-ups of existing ones.
        for (int64_t place = 1; place <= 4; ++place) {
            World().Add<record::hero>({.dataId = 2000 + place, .tmplId = 514, .level = 60, .star = 5});
            auto* team = World().FindOne<record::team>({.pos = place});
            if (!team) {
                team = &World().Add<record::team>({.dataId = place, .pos = place});
                World().Add<record::teamsoldier>(
                    {.teamId = place, .pos = 1, .tmplId = 1101, .level = 10, .amount = 100});
            }
            team->Set({.heroId = 2000 + place});
        }
        SyncWorld();
    }
    int RequestCount(int tag) { return server.requests[tag]; }
    bool Replied(int tag) {
        return RunUntil([&] { return RequestCount(tag) > 0 && !MsgDelegate.IsWaiting(tag); });
    }
};

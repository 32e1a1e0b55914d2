// A player who has just arrived in the first land.
#pragma once
#include "devserver/features/tasks.h"
#include "record/guide.h"
#include "record/world.h"
#include "support/onlinegame.h"

struct FirstLand : OnlineGame {
    void SetUp() override {
        OnlineGame::SetUp();
        constexpr int64_t castle = 1010001, firstOutpost = 1051001, story = 6;
        for (const char* tag : {"building", "mapOpen", "respoint", "attrschool", "bootcamp", "lsTempData"})
            World().DeleteAll(tag);
        World().Add<record::mapOpen>({.mapId = 1});
        World().Add<record::building>({.tmplId = castle, .status = 1});
        World().Add<record::building>({.tmplId = firstOutpost});
        for (int64_t outpost : {1051005, 1051006})
            World().Add<record::lsTempData>({.type = story, .param = outpost});
        dev::MarkStoriesShown(*server.FirstLord());
        SyncWorld();
    }
};

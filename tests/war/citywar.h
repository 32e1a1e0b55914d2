// The war's first season on the development server: the player belongs to country 1 and has two teams in its
// capital, city 1.
#pragma once
#include "app/controls/hintbase.h"
#include "app/models/campaignmap/campaigncourse.h"
#include "app/models/campaignmap/warnotices.h"
#include "record/season.h"
#include "record/warmap.h"
#include "rules/clock/servertime.h"
#include "rules/war/campaignmapmgr.h"
#include "support/onlinegame.h"

struct CityWar : OnlineGame {
    void SetUp() override {
        // Armies of the previous test must not seem to have arrived.
        DispatchPlayerDataChangeImmediately("playerReset");
        OnlineGame::SetUp();
        Step(0.2);
    }
    record::warcity& City(int64_t id) { return World().FindOrThrow<record::warcity>({.cityId = id}); }
    record::wararmy& Army(int64_t team) { return World().FindOrThrow<record::wararmy>({.teamId = team}); }
    record::warjoiner& Joiner() { return World().FindOrThrow<record::warjoiner>(); }
    template <class T>
    void OpenHint(const char* view, const T& argument) {
        HintBase::CloseHint();
        Step(0.3);
        AppStatic->createViewAs<HintBase>(view, argument)->ShowHint({400, 300}, HintSide::Right);
        Step(0.5);
    }
    int RequestCount(int tag) { return server.requests[tag]; }
    static int64_t Now() { return ServerTime(); }
};

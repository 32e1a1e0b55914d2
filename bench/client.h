// The whole client with an invisible window, for measuring its scenes.
#pragma once
#include "app/controls/app.h"
#include "app/views/base/modelscreens.h"
#include "base/log.h"
#include "engine/engine.h"
#include "engine/window.h"
#include "rules/records/playerdatamgr.h"
#include "rules/tables/settings.h"

// Starts the client for this player's records.
inline engine::Window& StartClient(int64_t playerId) {
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    setenv("SDL_AUDIODRIVER", "dummy", 0);
    base::SetPrintFunc([](const std::string&) {});
    static engine::Window window("bench", engine::designSize);
    LoadSettings();
    MyApp::Start();
    InstallModelScreens();
    PlayerDataMgr& data = GetManager<PlayerDataMgr>();
    data._createSwap();
    data._doSwap();
    data.m_nPlayerID = playerId;
    return window;
}

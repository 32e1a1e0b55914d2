// A player's records without a server, for programs that also test the whole client.
#pragma once
#include "support/playerworld.h"

class MapWorld : public PlayerWorld {
  protected:
    void SetUp() override {
        SyncTimer.Reset();
        PlayerWorld::SetUp();
    }
    void TearDown() override {
        PlayerWorld::TearDown();
        Screens() = screens;
    }

  private:
    ScreenHooks screens = Screens();
};

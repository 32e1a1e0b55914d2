// Looks over a tapping finger's shoulder, frame by frame: who pays for what he can't have seen, and which taps are lost without a sign.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "devserver/server.h"
#include "engine/widget.h"

class TapWatch {
  public:
    explicit TapWatch(dev::Server& server);
    // Before each tap; `isUnseen`: what lies there has just come.
    void Tapped(engine::Vec2 place, bool isUnseen = false);
    void Look();  // after each frame

  private:
    struct Unheard {
        std::weak_ptr<engine::Widget> button;
        engine::Vec2 place;
        int clicks, frames;
    };
    void LookAtPurse();
    void LookAtUnheard();

    dev::Server& server_;
    std::vector<int64_t> held_;  // as the server has it
    bool owes_ = false;          // he has used something, and doesn't know it yet
    struct {
        std::string button;
        bool isUnseen = false, owes = false;
        int frames = 0;  // since then
    } tap_;
    int clicks_ = 0;
    std::pair<std::weak_ptr<engine::Widget>, int> tapped_;  // and how many clicks there were before
    std::weak_ptr<engine::Widget> clicked_;                 // it takes them
    std::vector<Unheard> unheard_;
};

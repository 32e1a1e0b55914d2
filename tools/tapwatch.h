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
    void Aim(const std::vector<engine::Vec2>& places);  // he sees what is there now, and what comes and stays for a moment
    void Tapped(engine::Vec2 place);                    // before each tap
    void Used(engine::Vec2 place);                      // he knows what is there, also once a popup has covered it
    void Look();  // after each frame

  private:
    struct Sight {
        std::weak_ptr<engine::Widget> button;
        std::string words;  // on it

        static Sight At(engine::Vec2 place);
        bool operator==(const Sight& other) const { return words == other.words && button.lock() == other.button.lock(); }
    };
    struct Aimed {
        engine::Vec2 place;
        Sight now;
        int frames = 0;  // since it came
        std::vector<Sight> seen{now};
    };
    struct Unheard {
        std::weak_ptr<engine::Widget> button;
        engine::Vec2 place;
        int clicks, frames;
    };
    void LookAtPlaces();
    void LookAtPurse();
    void LookAtUnheard();
    std::string Unseen(engine::Vec2 place) const;  // what has just come there; "" when he knows it

    dev::Server& server_;
    std::vector<int64_t> held_;  // as the server has it
    bool owes_ = false;          // he has used something, and doesn't know it yet
    struct {
        std::string button, unseen;
        bool owes = false;
        int frames = 0;  // since then
    } tap_;
    int clicks_ = 0;
    std::pair<std::weak_ptr<engine::Widget>, int> tapped_;  // and how many clicks there were before
    std::weak_ptr<engine::Widget> clicked_;                 // it takes them
    std::vector<Unheard> unheard_;
    std::vector<Aimed> aimed_;
    std::vector<Sight> used_;
};

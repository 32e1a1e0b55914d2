// Watches a tapping finger frame by frame. Reports payments for what the player can't have seen, and taps
// that are lost without a sign.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "devserver/server.h"
#include "engine/widget.h"

class TapWatch {
  public:
    explicit TapWatch(dev::Server& server);
    // Remembers what is at these places now, and what appears there and stays for a moment.
    void WatchPlaces(const std::vector<engine::Vec2>& places);
    void NoteTap(engine::Vec2 place);  // call before each tap
    // Notes that the player knows what is at this place now. They still know it after a popup has covered it.
    void MarkKnown(engine::Vec2 place);
    void Update();  // call after each frame

  private:
    struct Sight {
        std::weak_ptr<engine::Widget> button;
        std::string words;  // the texts on the button and over it

        static Sight At(engine::Vec2 place);
        bool operator==(const Sight& other) const {
            return words == other.words && button.lock() == other.button.lock();
        }
    };
    struct WatchedPlace {
        engine::Vec2 place;
        Sight now;
        int frames = 0;  // number of frames since `now` appeared
        std::vector<Sight> seen{now};
    };
    struct IgnoredTap {
        std::weak_ptr<engine::Widget> button;
        engine::Vec2 place;
        int clicks, frames;
    };
    void UpdatePlaces();
    void CheckPayments();
    void CheckIgnoredTaps();
    // The text that has just appeared there; "" if the player knows it.
    std::string UnseenText(engine::Vec2 place) const;

    dev::Server& server_;
    std::vector<int64_t> held_;  // the result of Holdings() for the server's records in the last frame
    // The player has used something up, and the client doesn't show that yet.
    bool hasUnseenPayment_ = false;
    struct {
        std::string button, unseen;
        bool hasUnseenPayment = false;
        int frames = 0;  // number of frames since the tap
    } tap_;
    int clicks_ = 0;
    // The tapped button, and the number of clicks before the tap.
    std::pair<std::weak_ptr<engine::Widget>, int> tapped_;
    std::weak_ptr<engine::Widget> clicked_;  // the last button that has reacted to a tap
    std::vector<IgnoredTap> ignoredTaps_;
    std::vector<WatchedPlace> watchedPlaces_;
    std::vector<Sight> known_;
};

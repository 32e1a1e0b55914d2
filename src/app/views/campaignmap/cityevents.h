// Temporary events of a city, shown with a countdown: a blessing, a siege by monsters, protection.
#pragma once
#include "app/views/campaignmap/uicampaigncity.h"
#include "engine/loadingbar.h"
#include "engine/text.h"

class CityEvents {
  public:
    explicit CityEvents(ViewBase& node) : node_(node) {}
    void Refresh(const WarPlace& city, std::function<void()> ended);
    bool HasOngoingEvent() const { return hasOngoingEvent_; }  // a blessing or a siege
    // Whether the player's progress in the war tutorial is the same as at the last Refresh.
    bool IsTutorialUpToDate() const;

  private:
    struct EventLine {
        const char *icon, *text;  // `text` contains "{1}" for the time; "" shows only the time
        int64_t end;
        double whole;  // seconds for a full bar
        bool empties = false;  // the bar shows the remaining time instead of the elapsed time
        std::function<void()> ended = nullptr;
    };
    void Show(const EventLine& line);

    ViewBase& node_;
    Member<engine::Node> ndSkHoly{node_, "ndSkHoly"}, timeBg{node_, "timeBg"},
        ndTimeIcon{node_, "ndTimeIcon"};
    Member<engine::LoadingBar> timeBar{node_, "timeBar"};
    Member<engine::Text> lbTime{node_, "lbTime"};
    int64_t tutorialProgress_ = 0;
    bool hasOngoingEvent_ = false;
};

// What goes on in a city for a while: a blessing, a siege by monsters, protection.
#pragma once
#include "app/views/campaignmap/uicampaigncity.h"
#include "engine/loadingbar.h"
#include "engine/text.h"

class CityEvents {
  public:
    explicit CityEvents(ViewBase& node) : node_(node) {}
    void Refresh(const WarPlace& city, std::function<void()> ended);
    bool IsUnderWay() const { return isUnderWay_; }  // a blessing or a siege
    bool KnowsLessons() const;  // nothing has changed in how far the player is with the war's lessons

  private:
    struct Line {
        const char *icon, *text;  // the text with "{1}", or only the time
        int64_t end;
        double whole;  // seconds of the full bar
        bool empties = false;  // the bar shows what remains, not what has passed
        std::function<void()> ended = nullptr;
    };
    void Show(const Line& line);

    ViewBase& node_;
    Member<engine::Node> ndSkHoly{node_, "ndSkHoly"}, timeBg{node_, "timeBg"},
        ndTimeIcon{node_, "ndTimeIcon"};
    Member<engine::LoadingBar> timeBar{node_, "timeBar"};
    Member<engine::Text> lbTime{node_, "lbTime"};
    int64_t lessons_ = 0;
    bool isUnderWay_ = false;
};

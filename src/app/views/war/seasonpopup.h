// Popups on the way into a season, one after the other: whoever opened one goes on when it has done its part.
#pragma once
#include "app/controls/popup.h"
#include "engine/button.h"

class SeasonPopup : public ViewBase {
  protected:
    Member<engine::Button> btClose{*this, "btClose"};

    // Closing by hand ends the way here, unless the popup only tells something.
    void Open(script::Function done, bool onlyTells) {
        done_ = std::move(done);
        btClose->OnClick([this, onlyTells] { onlyTells ? Finish() : CloseSecondaryView(*this); });
    }
    void Finish() {
        if (script::Function done = HandOver()) done();
    }
    script::Function HandOver() {  // what goes on, to another popup in its place
        CloseSecondaryView(*this);
        return std::exchange(done_, {});
    }

  private:
    script::Function done_;
};

// Popups on the way into a season, one after the other. Each runs a callback of its opener when it is done.
#pragma once
#include "app/controls/popup.h"
#include "engine/button.h"

class SeasonPopup : public ViewBase {
  protected:
    Member<engine::Button> btClose{*this, "btClose"};

    // If the player closes the popup, the callback doesn't run, unless the popup only shows something.
    void Open(script::Function done, bool onlyTells) {
        done_ = std::move(done);
        btClose->OnClick([this, onlyTells] { onlyTells ? Finish() : CloseSecondaryView(*this); });
    }
    void Finish() {
        if (script::Function done = HandOver()) done();
    }
    // Closes this popup and returns its callback, for another popup that takes its place.
    script::Function HandOver() {
        CloseSecondaryView(*this);
        return std::exchange(done_, {});
    }

  private:
    script::Function done_;
};

// Popups that the player sees one after the other on the way into a season. Each gets a callback that runs
// when the popup is done.
#pragma once
#include "app/controls/popup.h"
#include "engine/button.h"

class SeasonPopup : public ViewBase {
  protected:
    Member<engine::Button> btClose{*this, "btClose"};

    // Sets the callback and the close button's action. If the popup only informs the player (`onlyTells`),
    // the close button runs the callback, too. Otherwise it only closes the popup.
    void SetCloseAction(script::Function done, bool onlyTells) {
        done_ = std::move(done);
        btClose->OnClick([this, onlyTells] { onlyTells ? CloseAndContinue() : CloseSecondaryView(*this); });
    }
    void CloseAndContinue() {
        if (script::Function done = CloseAndTakeCallback()) done();
    }
    // Closes this popup and returns its callback, for another popup that takes its place.
    script::Function CloseAndTakeCallback() {
        CloseSecondaryView(*this);
        return std::exchange(done_, {});
    }

  private:
    script::Function done_;
};

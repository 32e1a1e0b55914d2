// A row that offers something: who asks, for what, how far it has come, and a button.
#pragma once
#include "app/views/alliance/communicate/uibasenode.h"
#include "engine/button.h"
#include "engine/loadingbar.h"

class OfferCard : public ViewBase {
  protected:
    void ShowIcon(const char* icon);
    // The post in the country of whoever asks; 0: none.
    void ShowPerson(const std::string& name, int64_t post, const std::string& title = {});
    void ShowProgress(int64_t done, int64_t total);
    // A tap runs `act` unless there is a refusal; then the button is grey and the tap tells it.
    void Offer(std::function<const char*()> refusal, std::function<void()> act);

    Member<engine::Text> lbInfo{*this, "lbInfo"};
    Maybe<engine::Text> lbAmount{*this, "lbAmount"};
    Member<engine::Button> btAct{*this, "btAct"};

  private:
    Member<engine::Node> ndIcon{*this, "ndIcon"}, ndPost{*this, "ndPost"}, ndPostIcon{*this, "ndPostIcon"};
    Member<engine::Text> lbName{*this, "lbName"}, lbTitle{*this, "lbTitle"};
    Maybe<engine::LoadingBar> barProgress{*this, "barProgress"};
};

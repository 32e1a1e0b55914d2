// A row for a request: who asks, for what, the progress, and a button for responding.
#pragma once
#include "app/views/alliance/communicate/uibasenode.h"
#include "engine/button.h"
#include "engine/loadingbar.h"

class OfferCard : public ViewBase {
  protected:
    void ShowIcon(const char* icon);
    // `post` is the requesting player's office in the country, or 0.
    void ShowPerson(const std::string& name, int64_t post, const std::string& title = {});
    void ShowProgress(int64_t done, int64_t total);
    // The button runs `act`. While `refusal` returns a text, the button is grey and shows that text instead.
    void BindAction(std::function<const char*()> refusal, std::function<void()> act);

    Member<engine::Text> lbInfo{*this, "lbInfo"};
    Maybe<engine::Text> lbAmount{*this, "lbAmount"};
    Member<engine::Button> btAct{*this, "btAct"};

  private:
    Member<engine::Node> ndIcon{*this, "ndIcon"}, ndPost{*this, "ndPost"}, ndPostIcon{*this, "ndPostIcon"};
    Member<engine::Text> lbName{*this, "lbName"}, lbTitle{*this, "lbTitle"};
    Maybe<engine::LoadingBar> barProgress{*this, "barProgress"};
};

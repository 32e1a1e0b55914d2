#include "app/controls/app.h"
#include "app/controls/listening.h"
#include "app/models/alliancerequests.h"
#include "engine/button.h"
#include "rules/social/alliancemanager.h"

using namespace engine;

namespace {

// Invites a player without an alliance to join one, or to found one when there is none to join.
class UIAllianceWelcome final : public ViewBase {
    struct Offer : Scope {
        Maybe<Button> btJoin{*this, "btJoin"};
        Member<Button> btCreate{*this, "btCreate"};
        Member<Node> lbFree{*this, "lbFree"};
    };
    Members<Offer> offers{*this, "offers"};

    void onCreate(CallArgs) override {
        enum { Browse = 1, Create = 3 };
        for (Offer& offer : offers) {
            offer.Root().SetVisible(false);
            offer.lbFree->SetVisible(false);
            if (offer.btJoin)
                offer.btJoin->OnClick([] { AppStatic->enterScene("alliance.uialliancelist", int{Browse}); });
            offer.btCreate->OnClick([] { AppStatic->enterScene("alliance.uialliancelist", int{Create}); });
        }
        haveAllianceToJoin(
            WeakCallback([this](bool found) { offers[found ? 1 : 2].Root().SetVisible(true); }));
        haveFreeCreate(WeakCallback([this](bool free, int64_t) {
            for (Offer& offer : offers) offer.lbFree->SetVisible(free);
        }));
    }
};

const ViewClass allianceWelcomeView{
    "alliance.uialliancewelcome", {.layout = "ui/alliance/welcome.csb"}, Make<UIAllianceWelcome>};

}  // namespace

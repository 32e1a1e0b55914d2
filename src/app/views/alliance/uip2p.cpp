#include "app/controls/app.h"
#include "app/controls/tab.h"
#include "record/alliance.h"
#include "rules/clock/servertime.h"
#include "rules/records/records.h"

using namespace engine;

namespace {

// Loans that the player has granted, and the player's own loan.
class UIP2P final : public ViewBase {
    enum { Invest = 1, Loan };
    Members<Button> btTab{*this, "btTab"};
    Member<Node> lyPage{*this, "lyPage"};
    Tab tab;

    void onCreate(CallArgs) override {
        for (Button& button : btTab) tab.AddTabButton(button);
        tab.startAutoTabView(*this, *lyPage, {"alliance.uip2pinvest", "alliance.uip2ploan"});
        const auto lent = AllRecords<record::playerborrow>({.lendPlayerId = PlayerId()});
        const bool invests = std::any_of(lent.begin(), lent.end(),
                                         [](const auto& loan) { return loan->endTime() > ServerTime(); });
        tab.Select(invests ? Invest : Loan);
    }
};

const ViewClass p2PView{"alliance.uip2p", {.layout = "ui/alliance/p2p.csb", .popup = true}, Make<UIP2P>};

}  // namespace

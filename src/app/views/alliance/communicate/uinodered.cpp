#include "app/controls/askserver.h"
#include "app/controls/recordwait.h"
#include "app/views/alliance/communicate/offercard.h"
#include "app/views/alliance/uiredrecord.h"
#include "message/social.h"
#include "rules/social/redpackets.h"
#include "rules/tables/localization.h"
#include "rules/tables/logicglobaldef.h"

using namespace engine;

namespace {

class UINodeRed final : public OfferCard, public FeedCell {
    Member<Node> lbAllTaken{*this, "lbAllTaken"}, lbOwn{*this, "lbOwn"};

    void onUpdate(const FeedItem& item) override {
        const RecordPtr red = item.data;
        const auto grabs = GrabsOf(*red);
        const auto taken = static_cast<int64_t>(grabs.size()),
                   total = LogicGlobalDef.Int("Country_RedTotleRobTime");
        const bool own = OwnGrab(grabs) != nullptr, all = IsEmptied(grabs);
        ShowIcon("other/redpack");
        ShowPerson(red->Text("sendPlayerName"), red->Int("sendPlayerWorkId"));
        ShowProgress(taken, total);
        lbAmount->SetVisible(!all);
        lbAllTaken->SetVisible(all);
        lbOwn->SetVisible(own);
        btAct->SetTitle(GetDesc(own || all ? "红包记录" : "抢红包"));
        btAct->OnClick([red, canGrab = !own && !all] {
            if (!canGrab) return OpenRedRecord(red);
            // Shows who has grabbed how much, also if the server has refused the player's request. Doesn't
            // capture `this`, because the cell may be gone by then.
            auto show = [red] { OpenRedRecord(red); };
            AskServer(
                request::Country_RedRob{.redId = red->dataId()},
                [show, hasCome = ChangedSinceNow("countryRedTaken")] {
                    AwaitRecords(hasCome, show, WaitMode::PlayerWaits);
                },
                show);
        });
    }
};

const ViewClass nodeRedView{
    "alliance.communicate.uinodered", {.layout = "ui/alliance/feed_red.csb"}, Make<UINodeRed>};

}  // namespace

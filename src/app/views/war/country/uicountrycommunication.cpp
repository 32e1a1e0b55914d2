#include "app/controls/askserver.h"
#include "app/controls/colorutil.h"
#include "app/controls/feedback.h"
#include "app/controls/keepcurrent.h"
#include "app/views/alliance/communicate/feedlist.h"
#include "app/views/base/features.h"
#include "app/views/base/keeptyped.h"
#include "app/views/chat/citycall.h"
#include "app/views/chat/facepanel.h"
#include "engine/button.h"
#include "engine/editbox.h"
#include "message/social.h"
#include "record/alliance.h"
#include "record/social.h"
#include "rules/social/helprequests.h"
#include "rules/social/writtentext.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/officemgr.h"

using namespace engine;

namespace {

// The country's feed. Older entries come page by page as the player scrolls up.
class UICountryCommunicate final : public ViewBase {
    Member<Node> lyFeed{*this, "lyFeed"}, lyFeedBelow{*this, "lyFeedBelow"};
    Member<Button> btNewest{*this, "btNewest"}, btRed{*this, "btRed"}, btLoan{*this, "btLoan"},
        btHelp{*this, "btHelp"}, btFaces{*this, "btFaces"}, btSend{*this, "btSend"};
    Member<EditBox> editTalk{*this, "editTalk"};
    FacePanel faces{*this};
    CityCallBanner call{*this};
    std::unique_ptr<FeedList> feed;
    int64_t oldest = 0;
    bool complete = false;

    void onCreate(CallArgs) override {
        BindFeature(*btRed, "alliance.uired");
        btLoan->OnClick([] { OpenFeature("alliance.uip2p"); });
        btHelp->OnClick([this] {
            if (!IsGray(*btHelp)) AskServer(*this, request::Country_HelpAllMember());
        });
        btSend->OnClick([this] { Send(); });
        KeepTextOnReconnect(*editTalk, "country");
        faces.Start(*btFaces, *editTalk);
        feed = std::make_unique<FeedList>(call.Show(nullptr) ? *lyFeedBelow : *lyFeed, *btNewest,
                                          [this] { RequestPage(); });
        Refresh();
        feed->ScrollToNewest(false);
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        FeedItems items;
        oldest = 0;
        auto each = [&](const char* tag, const char* timeField, auto add) {
            for (const RecordPtr& record : AllRecords(tag, {{"countryId", CampaignMapMgr::CountryId()}})) {
                int64_t time = record->Int(timeField);
                oldest = oldest ? std::min(oldest, time) : time;
                add(record);
            }
        };
        each("countryRed", "time", [&](const RecordPtr& red) {
            items.push_back(std::make_shared<FeedItem>(CELL_TYPE::RED, red->Int("time"), red));
        });
        each("countryBuildingHelp", "helpTime",
             [&](const RecordPtr& request) { AddBuildingHelp(items, request); });
        each("countryBorrow", "borrowTime", [&](const RecordPtr& loan) { AddLoan(items, loan); });
        // Adds the country's chat lines. The server sends the feed's other entries page by page. Until all of
        // them have arrived, chat lines that are older than the oldest of them are left out: missing entries
        // may belong between these lines.
        constexpr int64_t channelBits = 15;
        for (const auto& line : AllRecords<record::talk>())
            if ((line->type() & channelBits) == TalkType::Country && (complete || line->time() > oldest))
                items.push_back(std::make_shared<FeedItem>(CELL_TYPE::TALK, line->time(), line));
        feed->Update(std::move(items), complete);
        GrayNode(*btHelp, std::ranges::none_of(AllRecords<record::countryBuildingHelp>(), LacksHelp));
    }

    void RequestPage() {
        AskServer(
            *this, request::Country_Request{.time = oldest},
            [this](const reply::Country_Request& reply) {
                complete = complete || !reply.hasMore;
                Refresh();
            },
            [this] { feed->OnLoadFailed(); });
    }

    void Send() {
        if (editTalk->GetText().empty()) return;
        AskServer(*this,
                  request::Talk_Send{.type = TalkType::Country,
                                     .icon = Offices().getPlayerOfficeTmpl(PlayerId()).icon(),
                                     .text = editTalk->GetText()},
                  [this] { editTalk->SetText(""); });
    }
};

const ViewClass countryCommunicateView{"war.country.uicountrycommunication",
                                       {.layout = "ui/country/communication.csb"},
                                       Make<UICountryCommunicate>};

}  // namespace

#include "app/controls/askserver.h"
#include "app/controls/feedback.h"
#include "app/controls/keepcurrent.h"
#include "app/models/alliancerequests.h"
#include "app/views/alliance/communicate/feedlist.h"
#include "app/views/base/features.h"
#include "app/views/base/keeptyped.h"
#include "engine/button.h"
#include "engine/editbox.h"
#include "message/social.h"
#include "record/alliance.h"
#include "rules/social/alliancemanager.h"

using namespace engine;

namespace {

// The alliance's feed: chat, red packets, loans and requests for help.
// Older chat lines are loaded page by page.
class UIMainCommunicate final : public ViewBase {
    Member<Node> lyList{*this, "lyList"};
    Member<Button> btNewest{*this, "btNewest"}, btRed{*this, "btRed"}, btLoan{*this, "btLoan"},
        btHelp{*this, "btHelp"}, btSend{*this, "btSend"};
    Member<EditBox> editTalk{*this, "editTalk"};
    std::unique_ptr<FeedList> feed;
    int64_t guild = 0, oldestLine = 0;
    bool complete = false;

    void onCreate(CallArgs) override {
        btRed->OnClick([] { OpenFeature("alliance.uired"); });
        btLoan->OnClick([] { OpenFeature("alliance.uip2p"); });
        btHelp->OnClick([] { OpenFeature("alliance.uihelp"); });
        btSend->OnClick([this] { SendTypedText(); });
        KeepTextOnReconnect(*editTalk, "alliance");
        editTalk->SetReturnKey(EditBox::ReturnKey::Send);
        editTalk->OnReturn([this] { SendTypedText(); });
        if (auto member = OwnMembership()) guild = member->guildId();
        feed = std::make_unique<FeedList>(*lyList, *btNewest, [this] { RequestPage(); });
        Refresh();
        feed->ScrollToNewest(false);
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        FeedItems items;
        int64_t oldest = 0;
        oldestLine = 0;
        for (const auto& line : AllRecords<record::guildtalk>({.guildId = guild})) {
            const int64_t time = line->time();
            if (oldest == 0 || time < oldest) {
                oldest = time;
                oldestLine = line->dataId();
            }
            items.push_back(std::make_shared<FeedItem>(CELL_TYPE::TALK, time, line));
        }
        // Entries older than the oldest loaded chat line are left out until all lines are loaded.
        auto each = [&](const char* tag, const char* time, auto add) {
            for (const RecordPtr& record : AllRecords(tag, {{"guildId", guild}}))
                if (complete || record->Int(time) > oldest) add(record);
        };
        auto plain = [&](int type) {
            return [&items, type](const RecordPtr& record) {
                items.push_back(std::make_shared<FeedItem>(type, record->Int("time"), record));
            };
        };
        each("guildred", "time", plain(CELL_TYPE::RED));
        each("guildbuildinghelp", "helpTime",
             [&](const RecordPtr& request) { AddBuildingHelp(items, request); });
        each("guildborrow", "borrowTime", [&](const RecordPtr& loan) { AddLoan(items, loan); });
        each("guildraidinvite", "time", plain(CELL_TYPE::ASSIST_RAID));
        each("guildraiddefinvite", "time", plain(CELL_TYPE::ASSIST_DEF));
        feed->Update(std::move(items), complete);
    }

    void RequestPage() {
        AskForPage(
            *this, request::Guild_TalkRequest{.lastId = oldestLine, .unused = 0},
            [this](bool wasLast) {
                complete = complete || wasLast;
                Refresh();
            },
            [this] { feed->OnLoadFailed(); });
    }
    void SendTypedText() {
        const std::string text = editTalk->GetText();
        if (text.empty()) return;
        AskServer(*this, request::Guild_TalkCreate{.unused = 0, .text = text},
                  [this, text] { RemoveSentText(*editTalk, text); });
    }
};

const ViewClass mainCommunicateView{
    "alliance.uimaincommunicate", {.layout = "ui/alliance/main_communicate.csb"}, Make<UIMainCommunicate>};

}  // namespace

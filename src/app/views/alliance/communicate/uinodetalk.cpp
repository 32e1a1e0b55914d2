#include "app/views/alliance/communicate/uinodetalk.h"

#include "rules/social/writtentext.h"
#include "rules/tables/localization.h"
#include "rules/tables/logicglobaldef.h"

using namespace engine;

namespace {

constexpr float noticeHeight = 50;
constexpr SpeechMeasures talkMeasures{
    .wrap = 620, .above = 81, .beside = 40, .around = 68, .most = 660, .besideName = 20};

bool IsNotice(const FeedItem& item) { return !item.notice.empty() || item.data->Int("type") == 0; }

// Time heading above the first entry after a pause.
class UINodeTime final : public ViewBase, public FeedCell {
    Member<Text> lbTime{*this, "lbTime"};
    void onUpdate(const FeedItem& item) override {
        const auto [day, hour] = FormatTalkTime(item.time);
        SetLocalString(*lbTime, day, hour);
    }
};

const ViewClass talk{
    "alliance.communicate.uinodetalk", {.layout = "ui/alliance/feed_talk.csb"}, Make<UINodeTalk>};
const ViewClass time{
    "alliance.communicate.uinodetime", {.layout = "ui/alliance/feed_time.csb"}, Make<UINodeTime>};

}  // namespace

float UINodeTalk::CalculateCellH(const FeedItem& item) {
    return IsNotice(item)
               ? noticeHeight
               : CalculateCellSize(TranslateServerText(item.data->Text("content")), false, talkMeasures)
                     .height;
}

void UINodeTalk::onUpdate(const FeedItem& item) {
    const bool notice = IsNotice(item);
    lyLine->SetVisible(!notice);
    lyNotice->SetVisible(notice);
    const Record& line = *item.data;
    if (notice) {
        const Datum* kind = item.notice.empty() ? line.Find("talkType") : nullptr;
        return ShowNotice(item.notice.empty() ? localization.GetHtmlDesc(line.Text("content")) : item.notice,
                          kind && kind->AsInt() == LogicGlobalDef.Int("Guild_TalkKick"));
    }
    measures = talkMeasures;
    ShowOffice(line.Text("talkParam"));
    nodeFlag->SetVisible(false);  // all speakers belong to the same alliance
    labelTinyName->SetVisible(false);
    ndSameWar->SetVisible(false);
    labelName->SetText(line.Text("talkPlayerName"));
    TintBubbles();
    ShowSpeech(TranslateServerText(line.Text("content")), line.Int("time"), false,
               line.Int("talkPlayerId") == PlayerId());
}

void UINodeTalk::ShowNotice(const std::string& text, bool isBad) {
    lbNotice->SetText(text);
    lbNotice->SetTextColor(isBad ? Color{255, 142, 178} : Color{131, 170, 103});
    imgNotice->SetTint(isBad ? Color{245, 59, 102} : Color{91, 163, 56});
}

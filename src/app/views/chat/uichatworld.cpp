#include "app/controls/askserver.h"
#include "app/controls/feedback.h"
#include "app/controls/hugelistutil.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/portraitutil.h"
#include "app/models/chatmgr.h"
#include "app/views/base/keeptyped.h"
#include "app/views/chat/chatcells.h"
#include "app/views/chat/chatcommand.h"
#include "app/views/chat/citycall.h"
#include "app/views/chat/facepanel.h"
#include "app/views/chat/talkline.h"
#include "config/country.h"
#include "engine/action.h"
#include "engine/button.h"
#include "engine/editbox.h"
#include "message/social.h"
#include "record/player.h"
#include "record/social.h"
#include "rules/social/writtentext.h"
#include "rules/tables/localization.h"
#include "rules/war/officemgr.h"

using namespace engine;

namespace {

// Icon of the player's office in the country, or "" without one.
std::string OwnOfficeIcon() { return Offices().getPlayerOfficeTmpl(PlayerId()).icon(); }

// A chat channel: its lines and an input box.
class UIChatWorld final : public ViewBase {
    Member<Node> nodeTableView{*this, "nodeTableView"};
    Member<Button> faceButton{*this, "faceButton"}, btSend{*this, "btSend"};
    Member<Widget> scrollToBottom{*this, "scrollToBottom"};
    FacePanel faces{*this};
    Member<EditBox> editTalk{*this, "editTalk"};
    CityCallBanner banner{*this};
    std::shared_ptr<HugeList> list;
    TalkLines lines;
    int64_t type = TalkType::World, limitLevel = 0;
    std::string limitLevelDesc;
    bool isAway = false;  // scrolled away from the newest line

    // Arguments: TalkType, view name of a line, minimum level for writing, message for
    // players below it, callback that closes the chat.
    void onCreate(CallArgs args) override {
        type = args[0].Int(TalkType::World);
        limitLevel = args[2].Int(0);
        if (!args[3].IsNil()) limitLevelDesc = args[3].Text();
        faces.Start(*faceButton, *editTalk);
        btSend->OnClick([this] { Send(); });
        KeepTextOnReconnect(*editTalk, "chat " + std::to_string(type));

        banner.Hide();
        bool hasBanner = type == TalkType::Country && banner.Show(args[4].AsFunction());
        constexpr float listWidth = 702, listHeight = 340, besideBanner = 245;
        const float width = nodeTableView->GetSize().width;  // 0 if the node only marks a position
        list = New<HugeList>(Size{width > 0 ? width : listWidth, hasBanner ? besideBanner : listHeight},
                             ListOptionsFor(args[1].Text()));
        list->SetAnchor({0, 0});
        nodeTableView->AddChild(list);
        list->OnScroll([this](ScrollView::Scrolling) { ShowScrollButton(); });
        scrollToBottom->SetVisible(false);
        scrollToBottom->OnClick([this] { list->SetOffset(list->MaximumOffset(), true); });
        Refresh();
    }

    static float HeightOf(TalkLine& line) {
        const std::string& words = line.talk->content();
        if (line.measured != words) line.height[0] = line.height[1] = 0;
        float& height = line.height[line.showTime];
        if (height == 0)
            height = SpeechCell::CalculateCellSize(TranslateServerText(words), line.showTime).height;
        line.measured = words;
        return height;
    }
    static float GuessHeight(const TalkLine& line) {
        const float known = line.height[line.showTime];
        return known > 0 ? known : SpeechCell::GuessHeight(line.talk->content(), line.showTime);
    }

    HugeListOptions ListOptionsFor(const std::string& cellView) {
        return {.viewName = cellView,
                .heightOf = [](const script::Value& row,
                               std::optional<float>) { return HeightOf(row.GetOrThrow<TalkLine>()); },
                .guess = [](const script::Value& row) { return GuessHeight(row.GetOrThrow<TalkLine>()); },
                .keyOf = [](const script::Value& row) { return row.GetOrThrow<TalkLine>().talk->dataId(); },
                .update =
                    [this](ChatCell& cell, const TalkLine& line) {
                        cell.onUpdate(*line.talk, line.showTime, line.isOwn, type);
                    },
                .hideStatus = true,
                .fromBottom = true};
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        lines = ReadTalkLines(type, lines);
        // The list is complete, because the server has already sent all lines that it stores.
        list->Update(ListRows(lines.begin(), lines.end()), true);
        ShowScrollButton();
    }

    void ShowScrollButton() {
        bool away = list->Offset().y < list->MaximumOffset().y - 1;
        if (std::exchange(isAway, away) == away) return;
        constexpr double time = 0.23;
        scrollToBottom->StopActions();
        scrollToBottom->SetVisible(true);
        if (away) scrollToBottom->SetOpacity(0);
        ActionPtr fade =
            away ? Eased(FadeIn(time), Ease(Curve::Cubic, engine::Direction::Out))
                 : Sequence({Eased(FadeOut(time), Ease(Curve::Cubic, engine::Direction::In)), Hide()});
        scrollToBottom->Run(fade);
    }

    void RejectInput(const std::string& reason) {
        FloatMsg(reason, false);
        editTalk->SetText("");
    }

    void Send() {
        std::string text = editTalk->GetText();
        if (text.starts_with(chatCommandPrefix)) {
            if (TheChatCommand()) TheChatCommand()(text, *this);
            return;
        }
        auto own = OneRecord<record::dsplayerinfo>({.infoPlayerId = PlayerId()});
        if (!own || own->name().empty()) return RejectInput("进入白石城堡后开启聊天功能");
        if (PlayerRecord()->level() < limitLevel) return RejectInput(limitLevelDesc);
        if (text.empty()) return;
        AskServer(*this, request::Talk_Send{.type = type, .icon = OwnOfficeIcon(), .text = text},
                  [this] { editTalk->SetText(""); });
    }
};

const ViewClass chatWorldView{"chat.uichatworld", {.layout = "ui/chat/chat_world.csb"}, Make<UIChatWorld>};

}  // namespace

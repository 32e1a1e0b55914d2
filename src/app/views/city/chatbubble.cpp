#include "app/views/city/chatbubble.h"

#include "app/controls/layoutlook.h"
#include "app/controls/listening.h"
#include "app/controls/markup.h"
#include "app/controls/timeutil.h"
#include "app/models/chatmgr.h"
#include "app/views/base/features.h"
#include "engine/action.h"
#include "record/social.h"
#include "rules/social/writtentext.h"
#include "rules/tables/localization.h"

using namespace engine;

void ChatBubble::Start() {
    btChat->OnClick([this] {
        if (state_ != State::Empty) ClearAll();
        OpenFeature("chat.uichatmain");
    });
    btnChatBG_->OnClick([this] { HandleTap(); });
    EnsureWrapWidth(*lbNewChat_, 300);
    Refresh();
    ListenPlayerDataChange(bar_, {"talk", "warcountry"}, [this] { Refresh(); });
    ListenPlayerDataChange(bar_, {"playerReset"}, [this] { ClearAll(); });
}

void ChatBubble::Refresh() {
    const auto call = CurrentCityCall();
    if (call && call->city != *announcedCity_) {
        *announcedCity_ = call->city;
        *announcesCall_ = true;
    }
    if (state_ == State::Showing) return;
    const std::optional<Line> line = NextLine();
    const bool shows = line || state_ == State::Holding;
    newChatBg_->SetVisible(shows);
    lbNewChat_->SetVisible(shows);
    btnChatBG_->SetTouchEnabled(shows);  // disabled while hidden, because the area can cover the chat button
    if (line) Show(*line);
}

std::optional<ChatBubble::Line> ChatBubble::NextLine() {
    const auto talk = Chat().PopNewChat();
    const auto call = CurrentCityCall();
    if (*announcesCall_ && call) {
        SetTimeCountDown(*newChatBg_, {}, call->end, [this] {
            if (std::exchange(*announcesCall_, false)) Clear();
        });
        return Line{call->caller,
                    GetDesc(call->isOwn ? "边境告急，硝烟四起！英雄们啊，集结兵力，誓死守卫{1}吧！"
                                        : "不侵略就死亡！大家一起奋战，拿下{1}扩张领土吧！",
                            call->name),
                    TalkType::Country};
    }
    if (!talk) return std::nullopt;
    return Line{talk->talkPlayerName(), PlayerTextToMarkup(TranslateServerText(talk->content())),
                talk->type()};
}

void ChatBubble::Show(const Line& line) {
    constexpr double fade = 0.25, least = 1;
    lbNewChat_->SetText(GetDesc("{1}：{2}", PlayerTextToMarkup(line.speaker), line.text));
    lineType_ = line.type;
    std::vector<ActionPtr> steps;
    if (state_ == State::Empty) {
        newChatBg_->SetOpacity(0);
        steps.push_back(FadeIn(fade));
    }
    steps.push_back(Wait(least));
    steps.push_back(Call([this] {
        state_ = State::Holding;
        Refresh();
    }));
    state_ = State::Showing;
    newChatBg_->Run(Sequence(steps));
}

void ChatBubble::Clear() {
    state_ = State::Empty;
    newChatBg_->StopActions();  // pending actions would keep the chat line visible
    Refresh();
}

void ChatBubble::ClearAll() {
    Chat().ForgetNewChat();
    Clear();
}

void ChatBubble::HandleTap() {
    const auto call = CurrentCityCall();
    if (std::exchange(*announcesCall_, false) && call)
        FollowCityCall(call->city);
    else if (state_ != State::Empty)
        OpenFeature("chat.uichatmain", state_ == State::Showing ? lineType_ : 1);
    ClearAll();
}

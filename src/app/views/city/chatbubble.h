// Shows new chat lines beside the chat button, one after another. While an official of the country calls the
// players to a city, shows this call instead.
#pragma once
#include <optional>

#include "app/views/chat/citycall.h"
#include "engine/button.h"
#include "engine/richtext.h"
#include "packages/mvc/viewbase.h"
#include "rules/records/perplayer.h"

class ChatBubble {
  public:
    explicit ChatBubble(ViewBase& bar) : btChat{bar, "btChat"}, bar_(bar) {}
    void Start();  // call this after the bar's members were bound

    Member<engine::Button> btChat;

  private:
    enum class State { Empty, Showing, Holding };  // each line is shown for at least 1 s; the last one stays
    struct Line {
        std::string speaker, text;  // `text` contains markup
        int64_t type;
    };
    void Refresh();
    std::optional<Line> NextLine();
    void Show(const Line& line);
    void HandleTap();
    void Clear();  // removes the current line
    void ClearAll();  // removes the current line and the queued ones

    ViewBase& bar_;
    Member<engine::Widget> btnChatBG_{bar_, "btnChatBG"};
    Member<engine::Node> newChatBg_{bar_, "newChatBg"};
    Member<engine::RichText> lbNewChat_{bar_, "lbNewChat"};
    State state_ = State::Empty;
    int64_t lineType_ = 1;
    PerPlayer<int64_t> announcedCity_;  // city of the last announced call
    PerPlayer<bool> announcesCall_;
};

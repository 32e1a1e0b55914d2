// New chat lines beside the chat button, one after the other. While the country is called to a city, the call
// stands there.
#pragma once
#include <optional>

#include "app/views/chat/citycall.h"
#include "engine/button.h"
#include "engine/richtext.h"
#include "packages/mvc/viewbase.h"

class ChatBubble {
  public:
    explicit ChatBubble(ViewBase& bar) : btChat{bar, "btChat"}, bar_(bar) {}
    void Start();  // once the bar's members are bound

    Member<engine::Button> btChat;

  private:
    enum class State { Empty, Showing, Holding };  // a line shows for a second at least; the last one stays
    struct Line {
        std::string speaker, text;  // the text as markup
        int64_t type;
    };
    void Refresh();
    std::optional<Line> NextLine();
    void Show(const Line& line);
    void Tap();
    void Clear();  // what shows now
    void Forget();  // and what would come next

    ViewBase& bar_;
    Member<engine::Widget> btnChatBG_{bar_, "btnChatBG"};
    Member<engine::Node> newChatBg_{bar_, "newChatBg"};
    Member<engine::RichText> lbNewChat_{bar_, "lbNewChat"};
    State state_ = State::Empty;
    int64_t lineType_ = 1;
    int64_t calledTo_ = 0;  // the last city that was announced
    bool isCalled_ = false;
};

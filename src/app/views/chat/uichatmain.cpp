#include "app/controls/app.h"
#include "app/controls/layoutlook.h"
#include "app/controls/popup.h"
#include "app/controls/rowplaces.h"
#include "app/controls/tab.h"
#include "app/models/chatmgr.h"
#include "rules/social/writtentext.h"

using namespace engine;

namespace {

// The chat popup, with tabs for the channels and for server announcements.
class UIChatMain final : public ViewBase {
    Members<Button> btChatType{*this, "btChatType"};
    Member<Button> btClose{*this, "btClose"};
    Member<Node> ndTabView{*this, "ndTabView"};
    Tab tab;

    void onCreate(CallArgs args) override {  // tab
        Chat().ForgetNewChat();
        btClose->OnClick([this] { CloseSecondaryView(*this); });
        for (Button& button : btChatType) tab.AddTabButton(button, [this](int number) { Open(number); });
        MoveToFirstPlaces(NodesOf(btChatType));  // close the gaps of hidden tabs
        int first = static_cast<int>(args[0].Int(1));
        if (first >= 1 && first <= btChatType.Count()) tab.Select(first);
    }

    void Open(int number) {
        ndTabView->RemoveAllChildren();
        PutInto(*ndTabView, MakePage(number));
    }

    ViewPtr MakePage(int number) {
        if (number > TalkType::Country) return AppStatic->createView("chat.uichatnotice");
        if (number == TalkType::Country)
            return AppStatic->createView("chat.uichatworld", number, "chat.uichatguildnode", script::Value(),
                                         script::Value(),
                                         WeakCallback([this] { CloseSecondaryView(*this); }));
        if (number == TalkType::Region)
            return AppStatic->createView("chat.uichatworld", number, "chat.uichatcountrynode");
        const script::Table& config = Chat().GetChatCofig();
        return AppStatic->createView("chat.uichatworld", number, "chat.uichatcountrynode",
                                     config["limitLevel"], config["limitLevelDesc"]);
    }
};

const ViewClass chatMainView{
    "chat.uichatmain", {.layout = "ui/chat/chat_main.csb", .popup = true}, Make<UIChatMain>};

}  // namespace

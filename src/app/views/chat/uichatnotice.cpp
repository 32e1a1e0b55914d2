#include "app/controls/app.h"
#include "app/controls/tableviewutil.h"
#include "engine/richtext.h"
#include "rules/records/records.h"
#include "rules/records/sortby.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {

// What the server has announced, the oldest first, as it was when the page opened.
class UIChatNotice final : public ViewBase {
    Member<Node> lyNoticeList{*this, "lyNoticeList"};

    void onCreate(CallArgs) override {
        RecordList notices = AllRecords("notice");
        SortBy(notices, "startTime");
        auto fill = [](Node& row, const script::Value& notice) {
            constexpr float gap = 20;
            auto& text = dynamic_cast<ViewBase&>(row).Part<RichText>("lbText");
            text.SetText(localization.GetRichDesc(notice.As<Record>()->Text("content")));
            Node& layout = *dynamic_cast<ViewBase&>(row).getResourceNode();
            layout.SetSize({layout.GetSize().width, text.GetSize().height + gap});
        };
        auto list = AddList(
            *lyNoticeList, {.make =
                                [] {
                                    return AppStatic->createView("base.view.uiemptyview",
                                                                 "ui/chat/chat_broadcast_node.csb");
                                },
                            .update = [fill](Node& row, const script::Value& notice) { fill(row, notice); }});
        list->UpdateData(ListRows(notices.begin(), notices.end()));
    }
};

const ViewClass chatNoticeView{
    "chat.uichatnotice", {.layout = "ui/chat/chat_broadcast.csb"}, Make<UIChatNotice>};

}  // namespace

#include "app/controls/app.h"
#include "app/controls/tableviewutil.h"
#include "engine/richtext.h"
#include "record/player.h"
#include "rules/records/records.h"
#include "rules/records/sortby.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {

// Server announcements, oldest first. The list isn't updated while the page is open.
class UIChatNotice final : public ViewBase {
    Member<Node> lyNoticeList{*this, "lyNoticeList"};

    ViewPtr hidden;  // for measuring the rows

    static ViewPtr MakeRow() {
        return AppStatic->createView("base.view.uiemptyview", "ui/chat/chat_broadcast_node.csb");
    }
    // Fills the row, centres its text vertically and returns the row's height.
    static float Fill(ViewBase& row, const record::notice& notice) {
        constexpr float around = 20;
        auto& text = row.Part<RichText>("lbText");
        text.SetText(localization.GetRichDesc(notice.content()));
        Node& layout = *row.getResourceNode();
        const float height = text.GetSize().height + around;
        layout.SetSize({layout.GetSize().width, height});
        text.SetPosition(text.Position() + Vec2{0, (height - text.GetSize().height) / 2 - text.Box().y});
        return height;
    }

    void onCreate(CallArgs) override {
        auto notices = AllRecords<record::notice>();
        SortBy(notices, &record::notice::startTime);
        hidden = MakeRow();
        auto list =
            AddList(*lyNoticeList,
                    {.make = MakeRow,
                     .sizeOf = [this](const script::Value& notice,
                                      int) { return Size{0, Fill(*hidden, *notice.As<record::notice>())}; },
                     .update = [](ViewBase& row, const record::notice& notice) { Fill(row, notice); }});
        list->UpdateData(ListRows(notices.begin(), notices.end()));
    }
};

const ViewClass chatNoticeView{
    "chat.uichatnotice", {.layout = "ui/chat/chat_broadcast.csb"}, Make<UIChatNotice>};

}  // namespace

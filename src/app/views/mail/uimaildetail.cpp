#include "app/controls/askserver.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/listening.h"
#include "app/controls/tableviewutil.h"
#include "app/views/mail/uimaildetailnode.h"
#include "message/mail.h"
#include "record/mail.h"

using namespace engine;

namespace {

// The individual fights of a summary.
class UIMailDetail final : public ViewBase {
    Member<Node> lyList{*this, "lyList"};
    std::shared_ptr<ListView> list;
    std::string exTag;
    int64_t refreshTime = 0;

    void onCreate(CallArgs args) override {  // args: the summary
        const RecordPtr summary = RecordArgument(args, 0, {"mail", "tempmail"});
        exTag = summary->Text("exTag");
        list = AddList(*lyList, {.viewName = "mail.uimaildetailnode",
                                 .update = [](UIMailDetailNode& cell, const PtrTo<record::maildetail>& row) {
                                     cell.onUpdate(row);
                                 }});
        Refresh();
        list->ScrollToStart();
        if (summary->tag() == "tempmail") {
            refreshTime = summary->Int("refreshTime");
            ListenPlayerDataChange(*this, {"tempmail"},
                                   [this, id = summary->dataId()] { ReloadIfChanged(id); });
        }
    }

    // Keeps the scroll position, since new fights are added at the top.
    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        const auto fights = FightsOf(exTag);
        Vec2 offset = list->Offset();
        list->UpdateData(ListRows(fights.begin(), fights.end()));
        list->SetOffset(offset);
    }

    void ReloadIfChanged(int64_t id) {
        const auto summary = GetRecord<record::tempmail>(id);
        if (!summary || summary->refreshTime() == refreshTime) return;
        refreshTime = summary->refreshTime();
        AskServer(*this, request::Mail_Detail{.exTag = exTag}, [this] { Refresh(); });
    }
};

const ViewClass mailDetailView{"mail.uimaildetail",
                               {.layout = "ui/mail/mail_inbox_battlefield_details.csb", .popup = true},
                               Make<UIMailDetail>};

}  // namespace

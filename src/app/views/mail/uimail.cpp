#include <array>
#include <map>
#include <set>

#include "app/controls/app.h"
#include "app/controls/askserver.h"
#include "app/controls/feedback.h"
#include "app/controls/hugelistutil.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/layoutlook.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/scriptmodule.h"
#include "app/controls/tab.h"
#include "app/views/base/features.h"
#include "app/views/mail/uimailinboxbattlelognode.h"
#include "app/views/mail/uimailnode.h"
#include "app/views/mail/uimailnodetempmail.h"
#include "engine/engine.h"
#include "message/mail.h"
#include "native/netmsg.h"
#include "record/mail.h"
#include "rules/social/mailexparam.h"
#include "rules/tables/localization.h"
#include "script/bind.h"

using namespace engine;

namespace {

constexpr int64_t pageSize = 8;
constexpr int lettersTab = 4;

// The mailbox. Older mails are loaded page by page as the player scrolls down.
class UIMail : public ViewBase {
    struct Paging {
        int asked = 0;  // calls of RequestPage since the last reply; 0: no request is running
        bool complete = false;
    };
    Members<Button> btTab{*this, "btTab"};
    Member<Node> lyList{*this, "lyList"};
    // Backgrounds, which only some layouts have. 1: for all mails, 2: for letters.
    Members<Node> ndGround{*this, "ndGround"};
    Member<Button> btDeleteAll{*this, "btDeleteAll"}, btWrite{*this, "btWrite"};
    Tab tab;
    std::shared_ptr<HugeList> list;
    RecordList mails;
    std::map<int64_t, Paging> paging;  // by kind of mail
    std::set<int64_t> unseen;  // kinds with new mail
    std::weak_ptr<ViewBase> question;  // confirmation before all letters are deleted

    void onCreate(CallArgs) override {
        list = New<HugeList>(
            EnsureSize(*lyList, UsesNewDesign(*lyList) ? Size{920, 455} : Size{765, 517}),
            HugeListOptions{.make = New<Node>,
                            .cellHeight = 170,
                            .keyOf = [](const script::Value& row) { return KeyOf(*row.As<Record>()); },
                            .update = [](Node& cell, const RecordPtr& row) { FillCell(cell, row); },
                            .loadMore = [this] { RequestPage(); }});
        list->SetAnchor({0, 0});
        lyList->AddChild(list);
        for (Button& button : btTab) tab.AddTabButton(button, [this](int number) { ShowTab(number); });
        int first = 1;
        for (const int64_t kind : MailKinds())
            if (HasNewMail(kind))
                unseen.insert(kind), first = kind == MailKind::Reward ? 1 : static_cast<int>(kind);
        for (int number = 1; number <= mailTabs; ++number) ShowDot(btTab[number], false);
        for (const int64_t kind : unseen) ShowDot(btTab[TabWithDot(kind)], true);
        tab.Select(first);
        btWrite->OnClick([] { OpenFeature("mail.uimailwrite", 1, ""); });
        btDeleteAll->OnClick([this] {
            question = Confirm(
                {.text = GetDesc("是否要删除全部邮件"),
                 .ok =
                     [] { AskServer(request::Mail_Delete{.kind = int64_t{MailKind::Letter}, .mailId = 0}); },
                 .okTitle = "全部删除",
                 .cancelTitle = "暂不"});
        });
    }

    // Shows the mail in a cell of the list. Cells are reused for all kinds of mails, so the cell's view is
    // replaced if it is for another kind.
    template <class View>
    static void Fill(Node& cell, const char* viewName, const RecordPtr& mail) {
        NodePtr shown = !cell.Children().empty() ? cell.Children().front() : nullptr;
        if (!dynamic_cast<View*>(shown.get())) {
            cell.RemoveAllChildren();
            PutInto(cell, shown = AppStatic->createView(viewName));
        }
        static_cast<View&>(*shown).onUpdate(mail);
    }
    static void FillCell(Node& cell, const RecordPtr& mail) {
        if (MailKindOf(*mail) != MailKind::Report) return Fill<UIMailNode>(cell, "mail.uimailnode", mail);
        if (IsSummary(*mail)) return Fill<UIMailNodeTempMail>(cell, "mail.uimailnodetempmail", mail);
        Fill<UIMailinboxBattlelogNode>(cell, "mail.uimailinboxbattlelognode", mail);
    }
    // Rows with the same key have the same height. A summary grows with its battle, so its key changes, too.
    static std::string KeyOf(const Record& mail) {
        const int64_t growth = mail.tag() == "tempmail" ? mail.Int("refreshTime") : 0;
        return mail.tag() + "_" + std::to_string(mail.dataId()) + "_" + std::to_string(growth);
    }

    void ShowTab(int number) {
        const int64_t kind = MailKindOfTab(number);
        if (MarksAsRead(kind, number) && unseen.erase(kind)) {
            TellServer(request::Mail_Read{.kind = kind});
            ShowDot(btTab[TabWithDot(kind)], false);
        }
        btDeleteAll->SetVisible(number == lettersTab);
        ShowBackground(number == lettersTab);
        Refresh();
        list->ScrollToStart();
    }

    // Shows the background of letters or of the other mails. Letters need space for buttons below the list.
    void ShowBackground(bool ofLetters) {
        if (!ndGround.ShowOnly(ofLetters ? 2 : 1)) return;
        const float below = ofLetters ? 75 : 0;
        list->SetPosition(0, below);
        list->SetSize({lyList->GetSize().width, lyList->GetSize().height - below});
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        const RecordList former = std::exchange(mails, Mails(tab.GetIdx()));
        list->Update(ListRows(mails.begin(), mails.end()), paging[MailKindOfTab(tab.GetIdx())].complete);
        const bool hasArrived = !mails.empty() && std::ranges::find(former, mails.front()) == former.end();
        if (!hasArrived) return;
        list->MarkAsJustShown();  // the rows have moved, so taps that are too quick are ignored
        // Closes the question whether to delete all letters, since the player was asked before the new mail
        // arrived.
        if (const ViewPtr open = question.lock()) CloseSecondaryView(*open);
    }

  protected:
    using NewKinds = std::array<int64_t, 3>;
    // The mailbox opens with the tab of a kind that has new mail. If there are several, the last one in this
    // list counts.
    virtual NewKinds MailKinds() const { return {MailKind::Letter, MailKind::Report, MailKind::Reward}; }
    virtual int TabWithDot(int64_t kind) const {
        return kind == MailKind::Reward ? 1 : static_cast<int>(kind);
    }
    virtual bool MarksAsRead(int64_t /*kind*/, int /*tab*/) const { return true; }
    virtual RecordList Mails(int number) const { return MailsOfTab(number); }
    virtual void AskForNextPage(int number, const RecordList& shown) {
        AskForPage(
            request::Mail_Request{.kind = MailKindOfTab(number), .lastId = OldestMail(shown), .unused = 0});
    }
    template <TypedRequest Request>
    void AskForPage(const Request& request) {
        AskServer(
            *this, request,
            [this, kind = request.kind](const typename Request::Reply& page) {
                ReceivePage(kind, page.kind, page.amount);
            },
            [this, kind = request.kind] {
                paging[kind].asked = 0;
                list->OnLoadFailed();
            });
    }

  private:
    void RequestPage() {
        Paging& page = paging[MailKindOfTab(tab.GetIdx())];
        if (!page.complete && page.asked++ == 0) AskForNextPage(tab.GetIdx(), mails);
    }

    void ReceivePage(int64_t kind, int64_t answered, int64_t amount) {
        if (amount < pageSize) paging[answered].complete = true;
        bool askedAgain = std::exchange(paging[kind].asked, 0) > 1;
        Refresh();
        if (askedAgain) RequestPage();
    }
};

// Another version of the mailbox, with mails in the order of their arrival and without summaries. Server-wide
// mails are loaded page by page, too.
class UIMailMain final : public UIMail {
    static int64_t NewestId(const RecordList& mails) {
        int64_t newest = 0;
        for (const RecordPtr& mail : mails) newest = std::max(newest, mail->dataId());
        return newest;
    }
    NewKinds MailKinds() const override { return {MailKind::Letter, MailKind::Reward, MailKind::Report}; }
    int TabWithDot(int64_t kind) const override { return static_cast<int>(kind); }
    bool MarksAsRead(int64_t kind, int tab) const override { return kind == tab; }
    RecordList Mails(int number) const override {
        RecordList mails;
        for (const auto& mail : AllRecords<record::mail>())
            if (MailKindOf(*mail) == MailKindOfTab(number)) mails.push_back(mail);
        if (number == 1)
            for (const auto& mail : AllRecords<record::dsmail>()) mails.push_back(mail);
        const auto place = [number](const RecordPtr& mail) {
            return std::pair(mail->Int(number == 1 ? "time" : "sortId"), mail->dataId());
        };
        std::stable_sort(mails.begin(), mails.end(),
                         [&](const RecordPtr& a, const RecordPtr& b) { return place(a) > place(b); });
        return mails;
    }
    void AskForNextPage(int number, const RecordList& shown) override {
        const int64_t kind = MailKindOfTab(number);
        if (number == 1)
            AskForPage(request::Mail_DsRequest{.kind = kind, .newestId = NewestId(shown), .unused = 0});
        else
            AskForPage(request::Mail_Request{
                .kind = kind, .lastId = shown.empty() ? 0 : shown.back()->dataId(), .unused = 0});
    }
};

// Lets data scripts read the data of a battle, which mails and other records store in several parts.
const ScriptModule mailModule{"UIMail",
                              {{"ReadMailExParam", script::Method<&ReadMailExParam>},
                               {"GetMailExParam", script::Method<&GetMailExParam>}}};

const ViewClass mailView{"mail.uimail", {.layout = "ui/mail/mail_inbox.csb", .popup = true}, Make<UIMail>};
const ViewClass main{
    "mail.uimailmain", {.layout = "ui/mail/mail_inbox.csb", .popup = true}, Make<UIMailMain>};

}  // namespace

#include <array>

#include "app/controls/app.h"
#include "app/controls/feedback.h"
#include "app/controls/hastytap.h"
#include "app/controls/markup.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/popup.h"
#include "app/controls/portraitutil.h"
#include "app/controls/screenturn.h"
#include "app/models/login/loginmanager.h"
#include "app/views/base/features.h"
#include "engine/action.h"
#include "engine/button.h"
#include "engine/editbox.h"
#include "engine/richtext.h"
#include "native/netmsg.h"
#include "native/tags/people.h"
#include "rules/records/records.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {

enum WriteKind : int64_t { Personal = 1, Alliance };

struct Audience {
    int64_t value;
    const char* name;
};
constexpr std::array audiences{Audience{1, "全体成员"}, Audience{3, "精英及以上"}, Audience{4, "官员及以上"}};

// Writes a letter to one player or to members of the alliance.
class UIMailWrite final : public ViewBase {
    Member<Node> lyPersonal{*this, "lyPersonal"}, lyAlliance{*this, "lyAlliance"};
    Member<EditBox> editReceiver{*this, "editReceiver"}, editText{*this, "editText"};
    Member<engine::Text> lbAudience{*this, "lbAudience"};
    Member<Button> btPrevious{*this, "btPrevious"}, btNext{*this, "btNext"}, btSend{*this, "btSend"};
    Member<Button> btContacts{*this, "btContacts"};
    Member<Node> ndContactsIcon{*this, "ndContactsIcon"}, contactsBg{*this, "contactsBg"},
        lyContacts{*this, "lyContacts"};
    Member<Node> lyLetter{*this, "lyLetter"};
    Member<RichText> lbLetter{*this, "lbLetter"};
    Vec2 contactsPlace;
    bool showsContacts = false;
    int64_t kind = Personal;
    size_t audience = 0;
    bool isDoubtful = false;  // sent, but the connection ended before the reply

    void onCreate(CallArgs args) override {  // args: kind, the receiver's name, text, index of the audience
        kind = args[0].Int(Personal);
        lyPersonal->SetVisible(kind == Personal);
        lyAlliance->SetVisible(kind == Alliance);
        if (kind == Personal && !args[1].IsNil()) editReceiver->SetText(args[1].Text());
        btPrevious->OnClick([this] { SelectAudience(audience + audiences.size() - 1); });
        btNext->OnClick([this] { SelectAudience(audience + 1); });
        SelectAudience(static_cast<size_t>(args[3].Int(0)));
        btSend->OnClick([this] {
            if (!IsHastyTap()) Send();
        });
        if (!args[2].IsNil()) editText->SetText(args[2].Text());
        editText->OnChange([this] { ShowLetter(); });
        ShowLetter();
        contactsPlace = lyContacts->Position();
        contactsBg->SetVisible(false);
        SetIcon(*ndContactsIcon, "alln/contact_open");
        btContacts->OnClick([this] { ShowContacts(!showsContacts); });
        OnCleanup([this] {
            const bool isCutOff = GetManager<LoginManager>().loginSta != Sta_LoginComplete;
            if (isDoubtful || (isCutOff && !editText->GetText().empty())) ReopenWithText();
        });
    }

    // Shows the letter as it will be read. If it is long, its end is visible.
    void ShowLetter() {
        lbLetter->SetText(PlayerTextToMarkup(editText->GetText()));
        lbLetter->SetAnchor({0, 1});
        lbLetter->SetPosition(0, std::max(lyLetter->GetSize().height, lbLetter->GetSize().height));
    }

    // Slides the list up from the lower edge, or back down.
    void ShowContacts(bool shows) {
        showsContacts = shows;
        SetIcon(*ndContactsIcon, shows ? "alln/contact_close" : "alln/contact_open");
        lyContacts->StopActions();
        Vec2 below = contactsPlace - Vec2{0, contactsBg->GetSize().height};
        if (!shows) {
            lyContacts->Run(Sequence({MoveTo(0.2, below), Call([this] {
                                          lyContacts->RemoveAllChildren();
                                          contactsBg->SetVisible(false);
                                      })}));
            return;
        }
        lyContacts->RemoveAllChildren();
        const auto choose = WeakCallback([this](CallArgs name) {
            editReceiver->SetText(name[0].Text());
            ShowContacts(false);
        });
        ViewPtr list = AppStatic->createView("mail.uimailcontract", choose);
        list->SetPosition(lyContacts->GetSize().width / 2, lyContacts->GetSize().height / 2);
        lyContacts->AddChild(list);
        lyContacts->SetPosition(below);
        contactsBg->SetVisible(true);
        lyContacts->Run(MoveTo(0.3, contactsPlace));
    }

    void SelectAudience(size_t position) {
        audience = position % audiences.size();
        lbAudience->SetText(GetDesc(audiences[audience].name));
    }

    void Send() {
        std::string text = editText->GetText();
        if (text.empty()) return FloatMsg("邮件内容不能为空", false);
        TqrNetMsg letter(MSG_TAG::Mail_Write);
        letter.Write(PlayerId()).Write(kind);
        kind == Personal ? letter.Write(editReceiver->GetText()) : letter.Write(audiences[audience].value);
        letter.Write(text);
        AskServer(
            *this, letter,
            [this](const TqrNetMsg& reply) {
                std::string error = reply.ReadString(), illegal = reply.ReadString();
                if (error.empty()) return CloseSecondaryView(*this);
                FloatMsg(illegal.empty() ? GetDesc(error) : GetDesc("非法字符:{1}", illegal), false);
            },
            [this](NoReply reason) { isDoubtful = reason == NoReply::Disconnected; });
    }

    // A lost connection closes the scene. This opens the letter again with the text that was written.
    void ReopenWithText() const {
        const ViewArgs written{kind, editReceiver->GetText(), editText->GetText(),
                               static_cast<int64_t>(audience)};
        ShowWhenScreenIsFree(ScreenPriority::News, [written, isDoubtful = isDoubtful] {
            OpenFeatureWith("mail.uimailwrite", written);
            if (isDoubtful) FloatMsg("连接中断，信件可能没有送达", false);
        });
    }
};

const ViewClass mailWriteView{
    "mail.uimailwrite", {.layout = "ui/mail/mail_new.csb", .popup = true}, Make<UIMailWrite>};

}  // namespace

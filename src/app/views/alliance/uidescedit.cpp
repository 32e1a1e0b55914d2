#include "app/controls/feedback.h"
#include "app/controls/listening.h"
#include "app/controls/popup.h"
#include "app/views/alliance/guildchange.h"
#include "app/views/base/keeptyped.h"
#include "engine/button.h"
#include "engine/editbox.h"
#include "rules/tables/inputcheck.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {

// Edits the alliance's notice for members or its public manifesto.
class UIDescEdit final : public ViewBase {
    Member<Text> lbTitle{*this, "lbTitle"}, lbCaption{*this, "lbCaption"};
    Member<EditBox> editText{*this, "editText"};
    Member<Button> btSure{*this, "btSure"};
    AllianceChangeKey key = AllianceChangeKey::Manifesto;

    void onCreate(CallArgs args) override {  // current text, whether it is the notice
        const bool notice = args[1].IsTrue();
        if (notice) key = AllianceChangeKey::Notice;
        lbTitle->SetText(GetDesc(notice ? "联盟公告(对内展示)" : "联盟宣言(对外展示)"));
        lbCaption->SetText(GetDesc(notice ? "联盟公告" : "联盟宣言"));
        editText->SetText(args[0].Text());
        KeepTextOnReconnect(*editText, notice ? "notice" : "manifesto");
        editText->SetReturnKey(EditBox::ReturnKey::NewLine);
        editText->OnReturn([this] { CheckText(); });
        editText->OnEnd([this] { CheckText(); });
        btSure->OnClick([this] { SendDescription(); });
    }

    bool CheckText() {
        const std::string error = CheckInput(editText->GetText(), {.symbols = true, .most = 96});
        if (!error.empty()) FloatMsg(error, false);
        return error.empty();
    }
    void SendDescription() {
        if (!CheckText()) return;
        SendGuildChange({{key, {editText->GetText()}}}, WeakCallback([this](const ChangeErrors& errors) {
                            auto refused = errors.find(key);
                            if (refused == errors.end()) return CloseSecondaryView(*this);
                            FloatMsg(refused->second, false);
                        }));
    }
};

const ViewClass descEditView{
    "alliance.uidescedit", {.layout = "ui/alliance/desc_edit.csb", .popup = true}, Make<UIDescEdit>};

}  // namespace

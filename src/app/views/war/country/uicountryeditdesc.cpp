#include "app/controls/askserver.h"
#include "app/controls/feedback.h"
#include "app/controls/popup.h"
#include "app/views/base/keeptyped.h"
#include "app/views/war/country/announcing.h"
#include "config/country.h"
#include "engine/button.h"
#include "engine/editbox.h"
#include "message/country.h"
#include "rules/tables/inputcheck.h"
#include "rules/tables/localization.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/officemgr.h"

using namespace engine;

bool CheckAnnounceRight() {
    config::office post = Offices().getPlayerOfficeTmpl(PlayerId());
    bool may = post && (post.authority() & LogicGlobalDef.Int("WarServant_Authority_ChangeDesc"));
    if (!may) FloatMsg("只有国王和首相才可编辑国家公告", false);
    return may;
}

namespace {

// Edits the country's announcement, for players who may do that.
class UICountryEditDesc final : public ViewBase {
    Member<EditBox> editDesc{*this, "editDesc"};
    Member<Button> btSure{*this, "btSure"};

    void onCreate(CallArgs args) override {  // args: text
        editDesc->SetText(args[0].Text());
        KeepTextOnReconnect(*editDesc, "announcement");
        editDesc->OnEnd([this] { CheckText(); });
        btSure->OnClick([this] {
            if (!CheckText() || !CheckAnnounceRight()) return;
            AskServer(*this, request::Country_ChangeDesc{.text = editDesc->GetText()},
                      [this] { CloseSecondaryView(*this); });
        });
    }

    bool CheckText() {
        constexpr int widest = 96;
        std::string refusal = CheckInput(editDesc->GetText(), {.symbols = true, .most = widest});
        if (!refusal.empty()) FloatMsg(refusal, false);
        return refusal.empty();
    }
};

const ViewClass countryEditDescView{"war.country.uicountryeditdesc",
                                    {.layout = "ui/country/edit_desc.csb", .popup = true},
                                    Make<UICountryEditDesc>};

}  // namespace

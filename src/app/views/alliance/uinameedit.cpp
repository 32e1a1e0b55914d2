#include "app/controls/listening.h"
#include "app/controls/popup.h"
#include "app/models/askforpayment.h"
#include "app/views/alliance/guildchange.h"
#include "app/views/alliance/namefield.h"
#include "app/views/base/costwidgets.h"
#include "base/log.h"
#include "engine/button.h"
#include "record/alliance.h"
#include "rules/economy/currencytypes.h"
#include "rules/social/alliancemanager.h"

using namespace engine;

namespace {

class UINameEdit final : public ViewBase {
    Members<NameField> names{*this, "names"};
    Member<Node> ndCost{*this, "ndCost"};
    Member<Button> btSure{*this, "btSure"};
    const Cost price{DROP_TYPE::Currency, CURRENCY_TYPE::RMB, AllianceManager::NAME_CHANGE_PRICE};
    PtrTo<record::guild> alliance;
    std::string formerName, formerTinyName;

    void onCreate(CallArgs) override {
        const auto member = OwnMembership();
        alliance = OwnAlliance();
        if (!member) return printMismatch("can't find player guild member data");
        if (!alliance) return printMismatch("can't find player guild data");
        names[1].Setup(NameField::Name, formerName = alliance->name());
        names[2].Setup(NameField::TinyName, formerTinyName = alliance->tinyName());
        SetCost(*ndCost, price);
        btSure->OnClick([this] { Send(); });
    }

    void Send() {
        if (!names[1].CheckText() || !names[2].CheckText() || !AskForPayment(price)) return;
        using enum AllianceChangeKey;
        // Keeps the current value of a name that wasn't edited here: another
        // officer may have paid to change it meanwhile.
        const std::string name = names[1].Text() == formerName ? alliance->name() : names[1].Text(),
                          tinyName =
                              names[2].Text() == formerTinyName ? alliance->tinyName() : names[2].Text();
        SendGuildChange({{Name, {name}}, {TinyName, {tinyName}}}, WeakCallback([this](ChangeErrors errors) {
                            names[1].ShowResult(errors[Name]);
                            names[2].ShowResult(errors[TinyName]);
                            if (errors[Name].empty() && errors[TinyName].empty()) CloseSecondaryView(*this);
                        }));
    }
};

const ViewClass nameEditView{
    "alliance.uinameedit", {.layout = "ui/alliance/name_edit.csb", .popup = true}, Make<UINameEdit>};

}  // namespace


#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/feedback.h"
#include "app/controls/hastytap.h"
#include "app/controls/popup.h"
#include "app/controls/portraitutil.h"
#include "app/controls/recordwait.h"
#include "app/models/askforpayment.h"
#include "base/chance.h"
#include "engine/button.h"
#include "engine/editbox.h"
#include "message/player.h"
#include "record/player.h"
#include "rules/economy/currencytypes.h"
#include "rules/economy/droptypes.h"
#include "rules/economy/playermgr.h"
#include "rules/tables/config.h"
#include "rules/tables/inputcheck.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"

using namespace engine;

namespace {

// Combines a random part from each list, in the order of the lists.
std::string RandomName() {
    script::Table lists = Config("name/name");
    std::string name;
    for (int i = 1; script::Table parts = lists.Sub("name_" + std::to_string(i)); ++i)
        if (int count = parts.Length()) name += parts.Text(base::RandomBetween(1, count));
    return name;
}

// Dialog for the player's name. The first name is mandatory, and the first change is free.
class UIPlayerName final : public ViewBase {
    Member<EditBox> editName{*this, "editName"};
    Member<Text> errDesc{*this, "errDesc"}, txtfree{*this, "txtfree"}, txtgold{*this, "txtgold"},
        lbCountryName{*this, "lbCountryName"};
    Member<Button> btSure{*this, "btSure"}, btRand{*this, "btRand"}, btnClose{*this, "btnClose"};
    Member<Node> ndFlag{*this, "ndFlag"};
    bool isRename = false;
    // Names that the server has refused in this dialog, with its reasons.
    std::map<std::string, std::string> refused;

    void onCreate(CallArgs args) override {  // 0 for the first name
        isRename = args[0].Int() > 0;
        auto info = OneRecord<record::dsplayerinfo>({.infoPlayerId = PlayerId()});
        int64_t country = info ? info->countryId() : 0;
        SetIcon(*ndFlag, "nation/flag" + std::to_string(country), {.async = false});
        lbCountryName->SetVisible(country != 0);
        if (country) lbCountryName->SetText(War().GetHomePlaceName(country));
        const double price = PlayerMgr::RenamePrice();
        const bool costs = isRename && price > 0;
        btnClose->SetVisible(isRename);
        txtfree->SetVisible(isRename && !costs);
        txtgold->SetVisible(costs);
        SetLocalString(*txtgold, price);

        errDesc->SetText("");
        SetRandomName();
        editName->OnReturn([this] { CheckName(); });
        editName->OnEnd([this] { CheckName(); });
        btRand->OnClick([this] { SetRandomName(); });
        btnClose->OnClick([this] { CloseSecondaryView(*this); });
        btSure->OnClick([this] {
            if (!IsHastyTap()) Send();
        });
    }

    void SetRandomName() {
        std::string name = RandomName();
        // Tries again if the name is too long, which happens in some languages.
        for (int i = 0; i < 100 && !CheckInput(name, nameRule).empty(); ++i) name = RandomName();
        if (!name.empty()) editName->SetText(name);
    }

    bool CheckName() {
        auto known = refused.find(editName->GetText());
        std::string cause =
            known != refused.end() ? known->second : CheckInput(editName->GetText(), nameRule);
        errDesc->SetText(cause);
        return cause.empty();
    }

    // Closes the dialog once the player's record has the new name. If it closed earlier, a player without a
    // name would be asked again.
    void CloseOnceNamed(const std::string& name) {
        const auto known = [] {
            const auto player = OneRecord<record::player>();
            return player ? player->name() : "";
        };
        AwaitRecords([known, former = known(), name] { return former == name || known() != former; },
                     WeakCallback([this] { CloseSecondaryView(*this); }), WaitMode::PlayerWaits);
    }

    void Send() {
        if (!CheckName()) return;
        if (isRename && !AskForPayment({DROP_TYPE::Currency, CURRENCY_TYPE::RMB, PlayerMgr::RenamePrice()}))
            return;
        const std::string name = editName->GetText();
        AskServerQuietly(
            *this, request::Base_Name{.name = name, .isRename = isRename},
            [this, name] {
                FloatMsg("改名成功", true);
                CloseOnceNamed(name);
            },
            [this, name](const std::string&) {
                refused[name] = GetDesc("名称不合法，请重新起名");
                errDesc->SetText(refused[name]);
            });
    }
};

const ViewClass playerNameView{
    "base.view.uinameplayer", {.layout = "ui/base/create_playername.csb", .popup = true}, Make<UIPlayerName>};

}  // namespace

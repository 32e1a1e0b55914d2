#include "app/controls/askserver.h"
#include "app/controls/feedback.h"
#include "app/controls/markup.h"
#include "app/controls/popup.h"
#include "app/models/askforpayment.h"
#include "engine/button.h"
#include "engine/editbox.h"
#include "message/country.h"
#include "rules/economy/currencytypes.h"
#include "rules/economy/droptypes.h"
#include "rules/tables/localization.h"
#include "rules/tables/logicglobaldef.h"

using namespace engine;

namespace {

// Asks for the name of a new war team.
class UICountryUnionName final : public ViewBase {
    Member<EditBox> editName{*this, "editName"};
    Member<Text> lbPrice{*this, "lbPrice"};
    Member<Button> btSure{*this, "btSure"};

    void onCreate(CallArgs) override {
        editName->SetPlaceholder(GetDesc("最多不超过8个汉字"));
        lbPrice->SetText(std::to_string(LogicGlobalDef.Int("WarCamUnion_CreateGold")));
        btSure->OnClick([this] { Create(); });
    }

    void Create() {
        constexpr int longest = 16;
        double price = LogicGlobalDef.Number("WarCamUnion_CreateGold");
        if (!AskForPayment({DROP_TYPE::Currency, CURRENCY_TYPE::RMB, price})) return;
        const std::string& name = editName->GetText();
        if (name.empty()) return FloatMsg("名称为空，请重新起名", false);
        if (GetStringLen(name).characters > longest) return FloatMsg("名称过长，请重新起名", false);
        AskServer(*this, request::WarCamUnion_Create{.name = name}, [this] { CloseSecondaryView(*this); });
    }
};

const ViewClass countryUnionNameView{"war.country.uicountryunionname",
                                     {.layout = "ui/country/union_name.csb", .popup = true},
                                     Make<UICountryUnionName>};

}  // namespace

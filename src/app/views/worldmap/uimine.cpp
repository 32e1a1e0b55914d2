#include "app/controls/binding.h"
#include "app/controls/popup.h"
#include "base/log.h"
#include "engine/button.h"
#include "engine/richtext.h"
#include "rules/economy/currencymanager.h"
#include "rules/tables/localization.h"
#include "rules/world/mine.h"

using namespace engine;

namespace {

// What a mine on the world map yields.
class UIMine final : public ViewBase {
    Member<engine::Text> txtName{*this, "txtName"}, txtDescOne{*this, "txtDescOne"};
    Member<RichText> txtDescTwo{*this, "txtDescTwo"};
    Member<Button> cancel{*this, "cancel"};

    void onCreate(CallArgs args) override {  // the building's template, parent or nil
        const script::Table building = args[0].AsTable(), mines = Mines().GetMineTmpl(building.Int("id"));
        const script::Table mine = mines ? mines.Sub(1) : nullptr;
        if (!mine) return printMismatch("can't find mine tmpl on building %d", building.Int("id"));
        txtName->SetText(building.Text("name"));
        SetLocalString(*txtDescOne, GetDesc(building.Text("name")));
        const double anHour = 3600 * mine.Number("recoverAmount") / std::max(1.0, mine.Number("recoverTime"));
        txtDescTwo->SetText(
            GetDesc("每小时产出<font color='#02e616'>{1}</font><font color='#02e616'>{2}</font>", anHour,
                    Currencies().GetCurrencyName(mine.Int("type"))));
        cancel->OnClick([this] { CloseSecondaryView(*this); });
        if (!args[1].IsNil()) OpenSecondaryView(*args.Need<Node>(1, "a node"), *this);
    }
};

const ViewClass mineView{"worldmap.uimine", {.layout = "ui/uiresource.csb"}, Make<UIMine>};

}  // namespace

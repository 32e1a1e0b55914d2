#include "app/controls/binding.h"
#include "app/controls/fillwords.h"
#include "app/controls/popup.h"
#include "base/log.h"
#include "config/lands.h"
#include "engine/button.h"
#include "engine/richtext.h"
#include "engine/standin.h"
#include "rules/economy/currencymanager.h"
#include "rules/economy/hourlyyields.h"
#include "rules/tables/localization.h"
#include "rules/world/mine.h"

using namespace engine;

namespace {

// Shows what a mine on the world map yields.
class UIMine final : public ViewBase {
    void onCreate(CallArgs args) override {  // args: building template, parent or nil
        const config::landplace building = args[0].AsTable();
        const config::mine mine = Mines().GetMineTmpl(building.id()).Sub(1);
        if (!mine) return printMismatch("can't find mine tmpl on building %d", building.id());
        Node& layout = *getResourceNode();
        FindPart<engine::Text>(layout, "Txt_Name").SetText(building.name());
        SetLocalString(FindPart<engine::Text>(layout, "Txt_DescOne"), GetDesc(building.name()));
        ShowYield(FindPart<engine::Text>(layout, "Txt_DescTwo"),
                  PerHour(mine.recoverAmount(), mine.recoverTime()),
                  Currencies().GetCurrencyName(mine.type()));
        FindPart<Button>(layout, "cancel").OnClick([this] { CloseSecondaryView(*this); });
        if (!args[1].IsNil()) OpenSecondaryView(*args.GetOrThrow<Node>(1, "a node"), *this);
    }

    // Shows the label's text with the amount and the currency in green.
    static void ShowYield(engine::Text& label, double amount, const std::string& currency) {
        const auto green = [](const script::Value& word) {
            return "<font color='#02e616'>" + word.Text() + "</font>";
        };
        const auto rich = New<RichText>();
        rich->SetDefaults({.color = label.TextColor(), .font = userFont, .fontSize = label.FontSize()});
        rich->SetText(FillWords(label.Template(), {green(amount), green(currency)}));
        rich->SetPosition(label.Position());
        label.Parent()->AddChild(rich);
        label.SetVisible(false);
    }
};

const ViewClass mineView{"worldmap.uimine", {.layout = "ui/uiresource.csb"}, Make<UIMine>};

}  // namespace

#include "app/controls/binding.h"
#include "app/controls/feedback.h"
#include "app/controls/hintbase.h"
#include "app/controls/popup.h"
#include "app/models/steplists.h"
#include "app/views/hint/itemtexts.h"
#include "base/format.h"
#include "config/tasks.h"
#include "engine/button.h"
#include "rules/city/citywork.h"
#include "rules/economy/currencytypes.h"
#include "rules/economy/droptypes.h"
#include "rules/tables/arguments.h"

using namespace engine;

namespace {

// Returns whether the view to which the steps of `way` lead is already open. If so, selects the right tab in
// that view.
bool SelectTabIfOpen(const script::Table& way) {
    const script::Table target = config::liststep(way.Sub(way.Length())).param();
    const ViewPtr view = target ? FindSceneView(target.Text(1)) : nullptr;
    if (!view || target[2].IsNil() || !view->HasScriptFunction("selectTab")) return view != nullptr;
    return CallMethod(*view, "selectTab", ListArguments(target, 2)).IsTrue();
}

// Describes a price or a reward, where it comes from, and how much of it the player has.
class HintCost final : public HintBase {
    Member<Text> lbTitle{*this, "lbTitle"}, lbDesc{*this, "lbDesc"}, lbSource{*this, "lbSource"},
        lbAmount{*this, "lbAmount"}, lbMaxAmount{*this, "lbMaxAmount"};
    Member<Node> ndDesc{*this, "ndDesc"}, ndSource{*this, "ndSource"}, ndAmount{*this, "ndAmount"},
        ndMaxAmount{*this, "ndMaxAmount"};
    Member<Button> btGoto{*this, "btGoto"};

    void onCreate(CallArgs args) override {  // args: {type, param}
        int64_t type = args[0]["type"].Int(), param = args[0]["param"].Int();
        ItemTexts texts = DescribeItem(type, param);
        lbTitle->SetText(texts.title);
        lbDesc->SetText(texts.description);
        ndDesc->SetVisible(!texts.description.empty());
        lbSource->SetText(texts.source);
        ndSource->SetVisible(!texts.source.empty());
        lbAmount->SetText(base::NumberText(texts.amount));
        ndAmount->SetVisible(texts.hasAmount);
        ShowCapacity(type == DROP_TYPE::Currency ? CURRENCY_NAME(param) : nullptr);
        btGoto->SetVisible(static_cast<bool>(texts.goTo));
        btGoto->OnClick([source = texts.goTo] {
            const script::Function check = source.check();
            const script::Value refusal = check ? check.TryCall() : script::Value();
            if (refusal.IsTrue())
                FloatMsg(refusal.Text(), false);
            else if (SelectTabIfOpen(source.goto_()))
                FloatMsg("就在这个界面", true);
            else
                Steps().DoTaskTmplGoTo(source.goto_());
        });
    }

    void ShowCapacity(const char* key) {
        const script::Table storage = key ? City().GetStorageTmpl(StorageLevel()) : nullptr;
        ndMaxAmount->SetVisible(storage && storage.Has(key));
        if (ndMaxAmount->IsVisible()) SetLocalString(*lbMaxAmount, storage.Number(key));
    }
};

const ViewClass hintCostView{"hint.hintcost", {.layout = "ui/base/hint_item.csb"}, Make<HintCost>};

}  // namespace

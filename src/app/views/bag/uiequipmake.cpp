#include "app/controls/app.h"
#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/feedback.h"
#include "app/controls/hintbase.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/popup.h"
#include "app/controls/signalcolors.h"
#include "app/models/askforpayment.h"
#include "app/views/base/costwidgets.h"
#include "app/views/base/features.h"
#include "app/views/base/itemwidgets.h"
#include "config/equipment.h"
#include "engine/button.h"
#include "engine/scrollview.h"
#include "message/smithy.h"
#include "rules/economy/costmgr.h"
#include "rules/economy/currencymanager.h"
#include "rules/economy/forgemanager.h"

using namespace engine;

namespace {

constexpr float firstX = 16, nodeY = 20, nodeDistance = 119;
constexpr int shownAtOnce = 5;
constexpr Color enough{255, 255, 255};

class RecipeNode final : public ViewBase {
  public:
    Member<Node> ndIcon{*this, "ndIcon"}, imgQuality{*this, "imgQuality"}, imgSel{*this, "imgSel"};
    Member<engine::Text> lbName{*this, "lbName"};
    Member<Widget> lyRecipe{*this, "lyRecipe"};
};

// Selects what to forge in an empty slot.
class UIEquipMake final : public ViewBase {
    struct CostBox : Scope {
        Member<Node> ndType{*this, "ndType"};
        Member<Widget> lyIcon{*this, "lyIcon"};
        Member<engine::Text> lbVal{*this, "lbVal"};
    };
    Member<ScrollView> svRecipe{*this, "svRecipe"};
    Members<CostBox> cost{*this, "cost"};
    Member<Node> lbShort{*this, "lbShort"};
    Member<Widget> btForge{*this, "btForge"}, btClose{*this, "btClose"};

    std::vector<std::shared_ptr<RecipeNode>> recipes;
    int64_t place = 0;
    int chosen = 0;
    bool payable = false;

    void onCreate(CallArgs args) override {  // number of the slot
        place = args[0].Int();
        lbShort->SetVisible(false);
        GrayNode(*btForge, true);
        for (CostBox& box : cost) box.Root().SetVisible(false);
        int best = 0;
        for (int i = 1; i <= Forge().GetTotal(); ++i) {
            AddRecipe(i);
            if (Forge().CheckAvailable(i)) best = i;
        }
        if (int more = Forge().GetTotal() - shownAtOnce; more > 0)
            svRecipe->SetInnerSize({svRecipe->GetSize().width + nodeDistance * static_cast<float>(more),
                                    svRecipe->GetSize().height});
        if (best) Choose(best);
        btForge->OnClick([this] { Make(); });
        btClose->OnClick([this] { CloseSecondaryView(*this); });
    }

    void AddRecipe(int index) {
        auto recipe = AppStatic->createViewAs<RecipeNode>("bag.uiequipmakenode");
        recipe->SetPosition(firstX + nodeDistance * static_cast<float>(index - 1), nodeY);
        recipe->lyRecipe->SetName("recipe_" + std::to_string(index));
        recipe->imgSel->SetVisible(false);
        SetForgeInfo(index,
                     {.icon = &*recipe->ndIcon, .name = &*recipe->lbName, .quality = &*recipe->imgQuality});
        bool available = Forge().CheckAvailable(index);
        GrayNode(*recipe, !available);
        recipe->lyRecipe->OnClick([this, index, available, &touched = *recipe->lyRecipe] {
            if (available) return Choose(index);
            auto hint =
                AppStatic->createViewAs<HintBase>("base.view.uihintempty", "ui/treasure/hint_equip.csb");
            SetLocalString(hint->Part<engine::Text>("lbDesc"), Forge().GetSmithLevel(index));
            hint->ShowBeside(touched, HintSide::Down);
        });
        svRecipe->Content().AddChild(recipe);
        recipes.push_back(recipe);
    }

    void Choose(int index) {
        if (index == chosen) return;
        chosen = index;
        for (size_t i = 0; i < recipes.size(); ++i)
            recipes[i]->imgSel->SetVisible(static_cast<int>(i) + 1 == chosen);
        ShowCosts();
    }

    CostList Price() const { return ReadCosts(Forge().GetForgeTemplate(chosen).generalforege()); }

    void ShowCosts() {
        const KeepCurrent kept(*this, [this] { ShowCosts(); });
        const CostList costs = Price();
        payable = CostMgr::CanPay(costs);
        size_t next = 0;
        for (CostBox& box : cost) {
            box.Root().SetVisible(next < costs.size());
            if (next < costs.size()) ShowCost(box, costs[next++]);
        }
        lbShort->SetVisible(!payable);
        GrayNode(*btForge, !payable);
    }

    static void ShowCost(CostBox& box, const Cost& price) {
        SetCostComp({.icon = &*box.ndType}, price, false);
        CostMgr::Check check = CostMgr::CheckCost(price.type, price.param, price.value);
        SetLocalString(*box.lbVal, Currencies().GetCurrencyString(check.owned), price.value);
        box.lbVal->SetSignalColor(check.ok ? enough : unmetColor);
        box.lyIcon->OnClick(
            [&icon = *box.lyIcon, price] { OpenHint(icon, HintSide::Up, "hint.hintcost", price); });
    }

    void Make() {
        if (!payable || !AskForPayment(Price())) return;
        AskServer(*this, request::Equip_Build{.from = chosen, .drawing = 0, .place = place}, [this] {
            FloatMsg("打造成功", true);
            CloseSecondaryView(*this);
        });
    }
};

const ViewClass recipeNodeView{
    "bag.uiequipmakenode", {.layout = "ui/treasure/treasure_make_equip_node.csb"}, Make<RecipeNode>};
const ViewClass equipMakeView{
    "bag.uiequipmake", {.layout = "ui/treasure/treasure_make_equip.csb", .popup = true}, Make<UIEquipMake>};

}  // namespace

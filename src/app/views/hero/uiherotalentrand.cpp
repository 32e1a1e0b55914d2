#include "app/controls/askserver.h"
#include "app/controls/colorutil.h"
#include "app/controls/hastytap.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/rowplaces.h"
#include "app/controls/usedup.h"
#include "app/models/askforpayment.h"
#include "app/views/base/modelinits.h"
#include "app/views/hero/heroinfo.h"
#include "app/views/hero/herotalent.h"
#include "message/heroes.h"
#include "record/army.h"
#include "rules/economy/currencytypes.h"
#include "rules/economy/droptypes.h"
#include "rules/records/sortby.h"
#include "rules/tables/logicglobaldef.h"

using namespace engine;

namespace {

// Rolls new talents for a hero. The old and the new talents are shown side by side until
// the player keeps one set.
class UIHeroTalentRand final : public ViewBase {
    Members<HeroTalent> talent{*this, "talent"}, newTalent{*this, "newTalent"};
    Member<Node> ndNew{*this, "ndNew"}, ndSingle{*this, "ndSingle"}, ndChoice{*this, "ndChoice"};
    Members<Node> ndCost{*this, "ndCost"};    // the price above each btRand
    Members<Widget> btRand{*this, "btRand"};  // one in each set of buttons
    Member<Widget> btCancel{*this, "btCancel"}, btSave{*this, "btSave"};
    HeroInfo hero;

    void onCreate(CallArgs args) override {  // args: hero
        hero = HeroInfo(args[0]);
        for (Widget& button : btRand) button.OnClick([this] { RollTalents(); });
        btCancel->OnClick([this] { SendDecision(false); });
        btSave->OnClick([this] { SendDecision(true); });
        onUpdate();
    }

    // Empty for heroes whose talents have no price and therefore can't be rolled.
    CostList Price() const {
        double price = LogicGlobalDef.List("HeroTalendRandCost").Number(hero.quality());
        return price > 0 ? CostList{{DROP_TYPE::Currency, CURRENCY_TYPE::RMB, price}} : CostList();
    }

    void onUpdate() {
        const KeepCurrent kept(*this, [this] { onUpdate(); });
        auto rolled = AllRecords<record::herotalent>({.heroId = hero.id()});
        SortBy(rolled, &record::herotalent::pos);
        bool pending = std::any_of(rolled.begin(), rolled.end(),
                                   [](const auto& each) { return each->randTmplId() > 0; });
        Show(talent, rolled, "tmplId");
        if (pending) Show(newTalent, rolled, "randTmplId");
        ndNew->SetVisible(pending);
        pending ? MoveToFirstPlaces(NodesOf(talent))
                : CenterVisibleNodes(NodesOf(talent), MiddleForTalents());
        ndChoice->SetVisible(pending);
        ndSingle->SetVisible(!pending);
        for (Node& cost : ndCost) ShowCostRow(cost, Price());
        bool possible = !Price().empty() && CostMgr::CanPay(Price());
        for (Widget& button : btRand) GrayNode(button, !possible);
    }

    float MiddleForTalents() {  // centre of the popup in the coordinates of the talents' parent
        const Node& popup = *getResourceNode();
        return talent[1].Root().Parent()->ToLocal(popup.ToWorld({popup.GetSize().width / 2, 0})).x;
    }

    static void Show(const Members<HeroTalent>& badges, const PtrsTo<record::herotalent>& rolled,
                     const char* field) {
        for (int i = 1; i <= badges.Count(); ++i) {
            bool used = i <= static_cast<int>(rolled.size());
            badges[i].setTalent(used ? std::optional(rolled[static_cast<size_t>(i - 1)]->Int(field))
                                     : std::nullopt);
        }
    }

    void RollTalents() {
        if (Price().empty() || !AskForPayment(Price())) return;
        ExpectRecordChange("herotalent");  // the player must see the new talents before the next roll
        AskServer(*this, request::Hero_TalendRand{.heroId = hero.id()});
        RefuseHastyNextTap();
    }

    void SendDecision(bool takesNew) {
        if (!IsHastyTap())
            AskServer(*this, request::Hero_TalendRandAck{.heroId = hero.id(), .takesNew = takesNew});
    }
};

const ViewClass heroTalentRandView{"hero.uiherotalentrand",
                                   {.layout = "ui/hero/hero_main_clear.csb", .popup = true},
                                   Make<UIHeroTalentRand>};

}  // namespace

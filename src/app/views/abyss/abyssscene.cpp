#include "app/controls/app.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/layoutlook.h"
#include "app/controls/tableviewutil.h"
#include "app/controls/viewstack.h"
#include "app/models/abyssfight.h"
#include "app/views/abyss/uiabyssnode.h"

using namespace engine;

namespace {

// The abyss's screen: lists the tiers, whose layers the player clears one after another.
class AbyssScene final : public ViewBase {
    Member<Node> lyList{*this, "lyList"};
    Member<Button> btClose{*this, "btClose"};
    std::shared_ptr<ListView> list;

    void onCreate(CallArgs) override {
        constexpr float narrow = 260.87f, wide = 290;
        list = AddList(*lyList, {.viewName = "abyss.uiabyssnode",
                                 .cellSize = ChooseCellSize(*lyList, {narrow, 0}, {wide, 0}),
                                 .update = [](UIAbyssNode& card, int64_t tier) { card.onUpdate(tier); },
                                 .horizontal = true});
        Refresh();
        list->ScrollToCell(static_cast<int>(LeftmostTier()) - 1);
        btClose->OnClick([] { ViewStack.openBottom(); });
    }

    // Returns the number of the tier that the list shows at its left edge when it opens. It is the one before
    // the tier that the player entered last. If there is none, it is the one before the highest open tier,
    // because that tier pays its full reward in the current season.
    static int64_t LeftmostTier() {
        const auto isOpen = [](int64_t tier) { return !Abyss().isLocked(tier).locked; };
        if (const int64_t last = AbyssFight().getCurrentAbyss(); last && isOpen(last)) return last - 1;
        const std::vector<AbyssMgr::Tier> tiers = Abyss().getAbyssList();
        return std::count_if(tiers.begin(), tiers.end(),
                             [&](const AbyssMgr::Tier& tier) { return isOpen(tier.tmpl.id()); }) -
               1;
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        ListRows tiers;
        for (const AbyssMgr::Tier& tier : Abyss().getAbyssList()) tiers.emplace_back(tier.tmpl.id());
        list->UpdateData(std::move(tiers));
    }
};

const ViewClass abyssSceneView{
    "abyss.abyssscene", {.layout = "ui/abyss/abyss.csb", .autoLayout = true}, Make<AbyssScene>};

}  // namespace

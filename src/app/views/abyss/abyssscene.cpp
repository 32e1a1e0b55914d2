#include "app/controls/app.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/layoutlook.h"
#include "app/controls/tableviewutil.h"
#include "app/controls/viewstack.h"
#include "app/views/abyss/uiabyssnode.h"

using namespace engine;

namespace {

// The tiers of the abyss.
class AbyssScene final : public ViewBase {
    Member<Node> lyList{*this, "lyList"};
    Member<Button> btClose{*this, "btClose"};
    std::shared_ptr<ListView> list;

    void onCreate(CallArgs) override {
        constexpr float narrow = 260.87f, wide = 290;
        list = AddList(*lyList, {.viewName = "abyss.uiabyssnode",
                                 .cellSize = CellSize(*lyList, {narrow, 0}, {wide, 0}),
                                 .update = [](UIAbyssNode& card, int64_t tier) { card.onUpdate(tier); },
                                 .horizontal = true});
        Refresh();
        btClose->OnClick([] { ViewStack.openBottom(); });
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        ListRows tiers;
        for (const AbyssMgr::Tier& tier : Abyss().getAbyssList()) tiers.emplace_back(tier.tmpl["id"]);
        list->UpdateData(std::move(tiers));
    }
};

const ViewClass abyssSceneView{
    "abyss.abyssscene", {.layout = "ui/abyss/abyss.csb", .autoLayout = true}, Make<AbyssScene>};

}  // namespace

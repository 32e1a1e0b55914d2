#include "app/controls/app.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/layoutlook.h"
#include "app/controls/tableviewutil.h"
#include "app/controls/viewstack.h"
#include "app/models/abyssfight.h"
#include "app/views/abyss/uiabysslayernode.h"

using namespace engine;

namespace {

constexpr float layerHeight = 224.69f;

// Lists the layers of a tier from top to bottom. The next layer to fight is in the middle.
class UIAbyssLayer final : public ViewBase {
    Member<Node> lyList{*this, "lyList"};
    Member<Button> btBack{*this, "btBack"}, btClose{*this, "btClose"};
    std::vector<AbyssMgr::Layer> layers;
    int64_t shownLayer = 0;  // number of the next layer to fight when the list was last filled
    std::shared_ptr<ListView> list;

    void onCreate(CallArgs) override {
        const Size size = EnsureSize(*lyList);
        list = AddList(
            *lyList,
            {.make = CenteredViewMaker({size.width, layerHeight},
                                       [] { return AppStatic->createView("abyss.uiabysslayernode"); }),
             .cellSize = {size.width, layerHeight},
             .update = [this](UIAbyssLayerNode& node, const script::Value&,
                              int index) { node.onUpdate(layers.at(static_cast<size_t>(index))); },
             .fromBottom = true});
        Refresh();
        btBack->OnClick([] { AppStatic->enterScene("abyss.abyssscene"); });
        btClose->OnClick([] { ViewStack.openBottom(); });
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        const int64_t next = AbyssFight().getCurrentLayer();
        if (std::exchange(shownLayer, next) == next) return;
        AbyssFight().setAlreadyAnime(false);
        layers = Abyss().getLayerList(AbyssFight().getCurrentAbyss());
        list->UpdateData(ListRows(layers.size()));
        const auto below = static_cast<float>(static_cast<int64_t>(layers.size()) - next);
        list->SetOffset(
            {0, std::max(list->MinimumOffset().y,
                         std::min(0.f, lyList->GetSize().height / 2 - layerHeight * (below + 0.5f)))});
    }
};

const ViewClass abyssLayerView{
    "abyss.uiabysslayer", {.layout = "ui/abyss/abyss_layers.csb", .autoLayout = true}, Make<UIAbyssLayer>};

}  // namespace

#include "app/controls/app.h"
#include "app/controls/layoutlook.h"
#include "app/controls/popup.h"
#include "app/controls/tableviewutil.h"
#include "app/views/base/dropwidgets.h"
#include "app/views/liveness/chestpicture.h"
#include "engine/button.h"
#include "rules/economy/dropmanager.h"
#include "rules/war/livenessmgr.h"

using namespace engine;

namespace {

// Shows what a chest can contain.
class UILivenessBonusTaken final : public ViewBase {
    Member<Node> imgIcon{*this, "imgIcon"}, lyList{*this, "lyList"};
    Member<Button> btClose{*this, "btClose"};

    void onCreate(CallArgs args) override {  // args: kind of chest
        int64_t kind = args[0].Int();
        SetChestPicture(*imgIcon, kind);
        ListRows rows;
        for (const script::Entry& drop : TheLiveness().ChestContent(kind).Entries())
            rows.push_back(drop.value);
        const Size cell = ChooseCellSize(*lyList, {66, 66}, {85, 85});
        const Size area = EnsureSize(*lyList);  // a few items are centred, more can be scrolled
        lyList->SetSize({std::min(area.width, cell.width * static_cast<float>(rows.size())), area.height});
        auto list = AddList(*lyList, {.make =
                                          [] {
                                              return AppStatic->createView(
                                                  "base.view.uiemptyview",
                                                  "ui/campaign_battle/map_active_chest_node.csb");
                                          },
                                      .cellSize = cell,
                                      .update =
                                          [](ViewBase& node, const script::Table& row) {
                                              auto& slot = node;
                                              SetDrop(Drop(row), {.icon = &slot.Part("ndIcon"),
                                                                  .amount = &slot.Part<engine::Text>("lbAmt"),
                                                                  .quality = &slot.Part("imgQuality")});
                                          },
                                      .horizontal = true});
        list->UpdateData(std::move(rows));
        btClose->OnClick([this] { CloseSecondaryView(*this); });
    }
};

const ViewClass livenessBonusTakenView{"liveness.uilivenessbonustaken",
                                       {.layout = "ui/campaign_battle/map_active_chest.csb", .popup = true},
                                       Make<UILivenessBonusTaken>};

}  // namespace

#include "app/controls/dotscript.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/tab.h"
#include "app/controls/tableviewutil.h"
#include "app/views/liveness/uilivenessactivity.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/livenessmgr.h"

using namespace engine;

namespace {

// The events of the war season.
class UIMapActiveInfo final : public ViewBase {
    Member<Node> panelList{*this, "panelList"};
    std::shared_ptr<ListView> list;

    void onCreate(CallArgs) override {
        list = AddList(*panelList, {.viewName = "liveness.uilivenessactivity",
                                    .cellSize = {710, 150},
                                    .update = [](UILivenessActivity& card, const script::Table& event) {
                                        card.onUpdate(event);
                                    }});
        Refresh();
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        ListRows rows;
        for (const script::Table& event : TheLiveness().GetLiveActivityList()) rows.emplace_back(event);
        list->UpdateData(std::move(rows));
    }
};

const ViewClass mapActiveInfoView{
    "liveness.uimapactiveinfo", {.layout = "ui/campaign_battle/map_active_info.csb"}, Make<UIMapActiveInfo>};
const ViewDot mapActiveInfoDot{"liveness.uimapactiveinfo", [] { return War().GetCurWarActivityType() > 0; }};
const DotModule<"liveness.uimapactiveinfo"> mapActiveInfoModule{"UIMapActiveInfo"};

}  // namespace

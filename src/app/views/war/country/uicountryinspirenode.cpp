#include "app/controls/app.h"
#include "app/controls/layoutlook.h"
#include "app/controls/portraitutil.h"
#include "app/controls/tableviewutil.h"
#include "app/controls/timeutil.h"
#include "app/views/war/country/inspires.h"
#include "config/skills.h"
#include "engine/text.h"
#include "record/country.h"
#include "rules/army/skillmanager.h"
#include "rules/clock/servertime.h"
#include "rules/records/records.h"
#include "rules/records/sortby.h"
#include "rules/tables/logicglobaldef.h"

using namespace engine;

namespace {

class UICountryInspireNode final : public ViewBase {
    Member<Node> ndIcon{*this, "ndIcon"};
    Member<Text> lbTime{*this, "lbTime"};

  public:
    void onUpdate(const record::warCountryInspire& inspire) {
        config::skill skill =
            GetManager<SkillManager>().GetSkillTmpl(LogicGlobalDef.Int("WarServant_InspireSkillId"));
        SetIcon(*ndIcon, "skill/" + skill.icon());
        SetTimeCountDown(*lbTime, "%.2mm:%.2ss", inspire.endTime());
    }
};

const ViewClass countryInspireNodeView{"war.country.uicountryinspirenode",
                                       {.layout = "ui/country/inspire_node.csb"},
                                       Make<UICountryInspireNode>};

struct InspireList {
    std::shared_ptr<ListView> list;
};

}  // namespace

bool ShowRunningInspires(Node& area) {
    PtrsTo<record::warCountryInspire> running;
    for (const auto& inspire : AllRecords<record::warCountryInspire>())
        if (IsInFuture(inspire->endTime())) running.push_back(inspire);
    SortBy(running, &record::warCountryInspire::endTime);
    const Size size = EnsureSize(area), cell = getCustomCellSize(area, {40, size.height});
    // If there are only a few inspirations, the list is narrower than the area and centered in it.
    const float used = std::min(size.width, cell.width * static_cast<float>(running.size()));
    auto& list = area.Attach<InspireList>().list;
    if (!list) {
        area.AddChild(list = New<ListView>(Size{used, size.height}));
        list->SetPosition(size.width / 2, size.height / 2);
        list->Setup({.make = CenteredViewMaker(
                         cell, [] { return AppStatic->createView("war.country.uicountryinspirenode"); }),
                     .cellSize = cell,
                     .update = [](UICountryInspireNode& view,
                                  const record::warCountryInspire& inspire) { view.onUpdate(inspire); },
                     .horizontal = true});
    }
    if (list->GetSize().width != used) list->SetSize({used, size.height});
    list->UpdateData(ListRows(running.begin(), running.end()));
    return !running.empty();
}

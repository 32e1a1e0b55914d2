#include "app/controls/binding.h"
#include "app/controls/timeutil.h"
#include "app/views/worldmap/ui/hintcommonbuilding.h"
#include "base/log.h"
#include "config/lands.h"
#include "record/army.h"
#include "record/world.h"
#include "rules/army/soldiermanager.h"
#include "rules/clock/servertime.h"
#include "rules/world/bootcamp.h"

using namespace engine;

namespace {

// A camp: which soldiers it sells, and when the next ones arrive.
class HintBootcamp final : public HintCommonBuilding {
  public:
    HintBootcamp() : HintCommonBuilding("worldmap.ui.uibootcamp", "ui/worldmap/hint_bootcamp.csb") {}

  private:
    Member<Text> lbSoldierInfo{*this, "lbSoldierInfo"}, lbTime{*this, "lbTime"};
    Member<Node> ndTime{*this, "ndTime"};

    void ShowDesc(bool isHeld) override {
        lbSoldierInfo->SetVisible(false);
        ndTime->SetVisible(false);
        if (!isHeld) return nodeDescNotOccupy->SetVisible(false);  // hides whatever the layout has there
        const config::camp camp = BootCamps().GetBootCampTmpl(tmpl.param());
        if (!camp) return printMismatch("can't find bootcamp template %d", tmpl.param());
        const int64_t kind = camp.soldierTmplId(), offered = BootCamps().GetMaxAmount(id);
        SoldierManager& soldiers = GetManager<SoldierManager>();
        const auto own = OneRecord<record::soldier>({.tmplId = kind});
        const auto soldier = soldiers.GetSoldierTemplate(kind);
        const auto level = soldiers.GetSoldierUpLvTmpl(kind, own ? own->level() : 0);
        const int64_t step = level.lvSubTag();
        SetLocalString(*lbSoldierInfo, soldier.name(), offered, level ? level.lvTag() : "0",
                       step > 0 ? "(+" + std::to_string(step) + ")" : "");
        lbSoldierInfo->SetVisible(true);
        if (offered == 0) CountDown(camp);
    }

    void CountDown(const config::camp& camp) {
        const auto record = OneRecord<record::bootcamp>({.buildId = id});
        if (!record) return;
        ndTime->SetVisible(true);
        SetTimeCountDown(*lbTime, {}, record->freshTime() + camp.time(secondsPerDay), [this] {
            ShowDesc(true);
            UpdateContentSize();
        });
    }
};

const ViewClass hintBootcampView{"worldmap.ui.hintbootcamp", {}, Make<HintBootcamp>};

}  // namespace

#include "app/controls/binding.h"
#include "app/controls/portraitutil.h"
#include "app/controls/timeutil.h"
#include "app/views/worldmap/ui/buildinghints.h"
#include "app/views/worldmap/ui/hintcommonbuilding.h"
#include "base/format.h"
#include "base/log.h"
#include "config/lands.h"
#include "record/player.h"
#include "record/world.h"
#include "rules/clock/servertime.h"
#include "rules/economy/currencymanager.h"
#include "rules/economy/droptypes.h"
#include "rules/tables/localization.h"
#include "rules/world/gathering.h"
#include "rules/world/respoint.h"

using namespace engine;

namespace {

// A resource field: what it yields, and what one gathering brings.
class HintResPoint final : public HintCommonBuilding {
  public:
    HintResPoint() : HintCommonBuilding("worldmap.ui.uiheroselect", "ui/worldmap/hint_respoint.csb") {}

  private:
    Member<Node> ndIcon{*this, "ndIcon"}, ndGatherIcon{*this, "ndGatherIcon"},
        ndGatherCd{*this, "ndGatherCd"};
    Member<Text> lbAmount{*this, "lbAmount"}, lbGatherAmount{*this, "lbGatherAmount"},
        lbCdTime{*this, "lbCdTime"};

    void ShowDesc(bool isHeld) override {
        ndGatherCd->SetVisible(false);
        const config::field point = ResPoints().GetResPointTmpl(tmpl.param());
        if (!point) return printMismatch("can't find respoint template %d", tmpl.param());
        const int64_t currency = point.yieldType();
        SetLocalString(*lbAmount, std::floor(HourlyYield(tmpl)));
        SetIcon(*ndIcon, CurrencyIcon(currency));

        const Drop drop(point.dropList().Sub(1));
        const int64_t gathered = drop.type ? drop.param : currency;
        SetIcon(*ndGatherIcon, CurrencyIcon(gathered));
        SetLocalString(*lbGatherAmount,
                       isHeld ? GatheringYield(currency) : WithCityBonus(gathered, drop.amount));
        if (isHeld) ShowCooldown();
    }

    void ShowCooldown() {
        if (!OneRecord<record::respoint>({.buildId = id}))
            return printMismatch("occupied respoint %d no data!!!", id);
        SetActionTitle(*btnVisit, GetDesc("采集"));
        const auto player = OneRecord<record::player>();
        const int64_t end = player ? player->gatherCdTime() : 0;
        if (end <= ServerTime()) return;
        ndGatherCd->SetVisible(true);
        SetTimeCountDown(*lbCdTime, {}, end, [this] {
            ShowDesc(true);
            UpdateContentSize();
        });
    }
};

const ViewClass hintResPointView{"worldmap.ui.hintrespoint", {}, Make<HintResPoint>};

}  // namespace

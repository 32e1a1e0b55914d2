#include "app/views/campaignmap/fief.h"

#include "app/controls/askserver.h"
#include "app/views/bag/uibagget.h"
#include "app/views/base/features.h"
#include "app/views/base/floatbonus.h"
#include "app/views/base/rewardbar.h"
#include "config/season.h"
#include "message/warmap.h"
#include "record/season.h"
#include "record/warmap.h"
#include "rules/city/citywork.h"
#include "rules/clock/servertime.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"

using namespace engine;

Fief::Fief(int64_t plot)
    : building(War().GetWarCityBuildingTmpl(plot)),
      levels(War().GetWarCityBuildingUpgradeTmpl(plot)),
      record(OneRecord<record::warPrivateBuild>({.tmplId = plot})) {
    if (record) level = record->level();
    if (const auto joiner = War().Joiner())
        limit = War().GetWarTitleTmpl(joiner->workId()).privatebuildlvlimit();
}

double Fief::CostToAllowedLevel() const {
    double cost = 0;
    for (int64_t i = level; i < limit; ++i) cost += levels.Sub(i).costVal();
    return cost;
}

bool Fief::IsYieldReady() const {
    return record && HasYield() && !IsInFuture(record->rewardFreshTime() + Row().buildTime());
}

bool Fief::IsStorageFull() const { return ::IsStorageFull(Row().cyType()); }

void CollectFiefs(Node& owner) {
    AskServer(owner, request::War_TakeCityReward{.playerId = PlayerId()}, [before = FloatBonusBefore()] {
        AwaitGains(before, [](const DropList& gains) {
            const Gains collected{.drops = gains, .title = GetDesc("封地收益"), .flies = true};
            if (const ViewPtr popup = OpenFeatureWith("bag.uibagget", collected))
                LockCurrenciesWhileShown(*popup, gains, "UIWarCity");
        });
    });
}

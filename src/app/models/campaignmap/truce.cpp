#include "app/models/campaignmap/truce.h"

#include "app/models/screens.h"
#include "rules/clock/hours.h"
#include "rules/tables/localization.h"
#include "rules/tables/logicglobaldef.h"

void TellTruceHours(const char* refusal, const char* hours) {
    TellPlayer(refusal, false);
    TellPlayer(GetDesc("休战时间：{1}", HoursText(LogicGlobalDef.List(hours))), false);
}

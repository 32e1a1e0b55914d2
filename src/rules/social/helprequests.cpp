#include "rules/social/helprequests.h"

#include <algorithm>

#include "rules/clock/servertime.h"
#include "rules/records/children.h"

RecordList HelpRequests() {
    RecordList requests = AllRecords("countryBuildingHelp");
    for (const RecordPtr& request : AllRecords("guildbuildinghelp"))
        if (!GetRecord("countryBuildingHelp", request->dataId())) requests.push_back(request);
    return requests;
}

RecordList HelpersOf(const Record& request) {
    if (const RecordList own = ChildrenOf(request, "guildbuildinghelpmember"); !own.empty()) return own;
    return AllRecords("countryBuildingHelpmember", {{"countryBuildingHelpId", request.dataId()}});
}

bool HasHelped(const RecordList& helpers) {
    return std::ranges::any_of(
        helpers, [](const RecordPtr& helper) { return helper->Int("helpPlayerId") == PlayerId(); });
}

bool LacksHelp(const RecordPtr& request) {
    if (!IsInFuture(request->Int("endTime"))) return false;
    const RecordList helpers = HelpersOf(*request);
    return !HasHelped(helpers) && std::ssize(helpers) < request->Int("helpTotleAmount");
}

bool CanHelp(const RecordPtr& request) {
    return request->Int("helpPlayerId") != PlayerId() && LacksHelp(request);
}

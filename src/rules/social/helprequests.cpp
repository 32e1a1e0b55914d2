#include "rules/social/helprequests.h"

#include <algorithm>

#include "record/alliance.h"
#include "rules/clock/servertime.h"
#include "rules/records/children.h"

RecordList HelpRequests() {
    const auto ofCountry = AllRecords<record::countryBuildingHelp>();
    RecordList requests(ofCountry.begin(), ofCountry.end());
    for (const auto& request : AllRecords<record::guildbuildinghelp>())
        if (!GetRecord<record::countryBuildingHelp>(request->dataId())) requests.push_back(request);
    return requests;
}

RecordList HelpersOf(const Record& request) {
    const auto ofAlliance = ChildrenOf<record::guildbuildinghelpmember>(request);
    if (!ofAlliance.empty()) return {ofAlliance.begin(), ofAlliance.end()};
    const auto ofCountry =
        AllRecords<record::countryBuildingHelpmember>({.countryBuildingHelpId = request.dataId()});
    return {ofCountry.begin(), ofCountry.end()};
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

#include "rules/war/livenessmgr.h"

#include <algorithm>

#include "base/log.h"
#include "config/country.h"
#include "config/liveness.h"
#include "config/season.h"
#include "record/modes.h"
#include "rules/tables/findrow.h"
#include "rules/war/campaignmapmgr.h"

namespace {

const ManagerClass<LivenessMgr> livenessMgr{"liveness.livenessmgr"};

bool ListContains(const script::Table& list, int64_t number) {
    auto entries = list.Entries();
    return std::any_of(entries.begin(), entries.end(),
                       [&](const script::Entry& entry) { return entry.value.Int() == number; });
}

}  // namespace

const std::vector<config::activitytier>& LivenessMgr::GetLivenessTmpls() {
    if (tiers_.empty()) {
        tiers_ = Config<config::activitytier>().Rows();
        for (const script::Table& mark : Config("liveness/livenessreward").Rows())
            tiers_.push_back(script::Table::New(
                {{"liveValue", mark.Int("liveValue")}, {"bonusId", 1}, {"bonusAmt", 0}, {"keyAmt", 0}}));
    }
    return tiers_;
}

LivenessMgr::Liveness LivenessMgr::GetLivenessValue() {
    int64_t ceiling = 0;
    for (const config::activitytier& tier : GetLivenessTmpls()) ceiling = std::max(ceiling, tier.liveValue());
    auto own = OneRecord<record::liveness>();
    int64_t value = own ? std::max(own->liveValue(), own->guideLiveValue()) : 0;
    return {std::min(ceiling, value), ceiling};
}

// ---- events

config::season LivenessMgr::Season() { return War().GetWarCampaignTmpl(); }

std::vector<config::eventcard> LivenessMgr::GetLiveActivityList() {
    auto events = Config<config::eventcard>().Rows();
    if (const config::season season = Season())
        std::erase_if(events, [level = season.warLevel()](const config::eventcard& event) {
            const script::Table levels = event.warlevel();
            return !levels.Entries().empty() && !ListContains(levels, level);
        });
    return events;
}

namespace {

config::eventcard ReportIfMissing(const config::eventcard& event) {
    if (!event) printMismatch("cant find liveness activity");
    return event;
}

// The row that the argument specifies, or all rows without an argument.
template <auto one, auto all>
script::Results OneOrAll(script::Object& self, script::Args args) {
    LivenessMgr& liveness = static_cast<LivenessMgr&>(self);
    if (args[0].IsNil()) return script::ToScript((liveness.*all)());
    return (liveness.*one)(args[0].Int());
}

}  // namespace

config::eventcard LivenessMgr::GetLiveActivityTmpls(int64_t row) {
    return ReportIfMissing(Config<config::eventcard>().Sub(row));
}

config::eventcard LivenessMgr::GetLiveActivityTmplByActype(int64_t type) {
    return ReportIfMissing(FindRow(Config<config::eventcard>(), &config::eventcard::acType, type));
}

const script::Methods* LivenessMgr::ScriptMethods() const {
    using script::Method;
    static const script::Methods methods{
        {"GetLivenessTmpls", Method<&LivenessMgr::GetLivenessTmpls>},
        {"GetLivenessValue", Method<&LivenessMgr::GetLivenessValue>},
        {"GetLiveBonusTmpls", OneOrAll<&LivenessMgr::GetLiveBonusTmpls, &LivenessMgr::ChestKinds>},
        {"GetLiveBonusDropList", Method<&LivenessMgr::GetLiveBonusDropList>},
        {"GetForceBonusDropTmpl",
         OneOrAll<&LivenessMgr::GetForceBonusDropTmpl, &LivenessMgr::ForceBonusTmpls>},
        {"GetForceBonusTime", Method<&LivenessMgr::GetForceBonusTime>},
        {"GetForceNextBonusTime", Method<&LivenessMgr::GetForceNextBonusTime>},
        {"GetLiveActivityList", Method<&LivenessMgr::GetLiveActivityList>},
        {"GetLiveActivityTmpls", Method<&LivenessMgr::GetLiveActivityTmpls>},
        {"GetLiveActivityTmplByActype", Method<&LivenessMgr::GetLiveActivityTmplByActype>},
    };
    return &methods;
}

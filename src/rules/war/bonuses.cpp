// Activity chests, and the bonus for the country's force.
#include <algorithm>

#include "config/country.h"
#include "config/liveness.h"
#include "record/country.h"
#include "record/modes.h"
#include "record/season.h"
#include "rules/clock/servertime.h"
#include "rules/records/sortby.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/livenessmgr.h"

namespace {

int64_t OwnLivenessId() {
    auto own = OneRecord<record::liveness>();
    return own ? own->dataId() : 0;
}
}  // namespace

config::activitychestcontent LivenessMgr::GetLiveBonusDropList(int64_t dropId) {
    if (contents_.empty())
        for (const config::activitychestcontent& row : Config<config::activitychestcontent>().Rows())
            contents_[row.dropId()] = row;
    auto found = contents_.find(dropId);
    return found == contents_.end() ? nullptr : found->second;
}

script::Table LivenessMgr::ChestContent(int64_t kind) {
    script::Value content = GetLiveBonusTmpls(kind).dropId();
    const auto own = OneRecord<record::liveness>();
    if (const script::Function byLevel = content.AsFunction())
        content = byLevel.TryCall(own ? own->worldLv() : 0);
    return GetLiveBonusDropList(content.Int()).dropList();
}

std::map<int64_t, int64_t> LivenessMgr::EarnedChests() {
    std::map<int64_t, int64_t> earned;
    int64_t value = GetLivenessValue().value;
    for (const config::activitytier& tier : GetLivenessTmpls())
        if (tier.liveValue() <= value) earned[tier.bonusId()] += tier.bonusAmt();
    return earned;
}

int64_t LivenessMgr::ChestsToOpen(int64_t kind) {
    auto opened = OneRecord<record::livenessBonus>({.livenessId = OwnLivenessId(), .tmplId = kind});
    int64_t credit = opened ? opened->leftAmt() - opened->takenAmt() : 0;
    return std::max<int64_t>(0, EarnedChests()[kind] + credit);
}

bool LivenessMgr::HasChestToOpen() {
    std::map<int64_t, int64_t> chests = EarnedChests();
    for (const auto& opened : AllRecords<record::livenessBonus>({.livenessId = OwnLivenessId()})) {
        auto earned = chests.find(opened->tmplId());
        // `takenAmt` counts chests from tiers. It is ignored here, because no tier with such chests has
        // been reached.
        if (earned == chests.end())
            chests[opened->tmplId()] = opened->leftAmt();
        else
            earned->second += opened->leftAmt() - opened->takenAmt();
    }
    return std::any_of(chests.begin(), chests.end(), [](const auto& kind) { return kind.second > 0; });
}

// ---- the country's bonus

const std::vector<config::countrybonus>& LivenessMgr::ForceBonusTmpls() {
    if (forceTiers_.empty()) {
        forceTiers_ = Config<config::countrybonus>().Rows();
        SortBy(forceTiers_, &config::countrybonus::force, true);
    }
    return forceTiers_;
}

config::countrybonus LivenessMgr::GetForceBonusDropTmpl(int64_t force) {
    for (const config::countrybonus& tier : ForceBonusTmpls())
        if (tier.force() <= force) return tier;
    return nullptr;
}

int64_t LivenessMgr::GetForceBonusTime() {
    int64_t latest = 0;
    for (const config::countrybonustime& row : Config<config::countrybonustime>().Rows()) {
        int64_t time = TodayAt(static_cast<int>(row.hour()));
        latest = std::max(latest, IsInFuture(time) ? time - secondsPerDay : time);
    }
    return latest;
}

int64_t LivenessMgr::GetForceNextBonusTime() {
    int64_t next = 0;
    for (const config::countrybonustime& row : Config<config::countrybonustime>().Rows()) {
        int64_t time = TodayAt(static_cast<int>(row.hour()));
        next = std::max(next, IsInFuture(time) ? time : time + secondsPerDay);
    }
    return next;
}

std::optional<LivenessMgr::ForceBonus> LivenessMgr::ClaimableForceBonus() {
    auto country = CampaignMapMgr::Country();
    if (!country) return {};
    int64_t taken = CampaignMapMgr::Joiner()->bonusForceTakedTime();
    int64_t refreshed = country->bonusForceRefreshTime();
    bool due = refreshed < GetForceBonusTime();
    if (taken >= refreshed && !due) return {};
    int64_t force = country->Int(due ? "force" : "bonusForce");
    return ForceBonus{force, GetForceBonusDropTmpl(force)};
}

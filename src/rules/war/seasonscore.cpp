#include "rules/war/seasonscore.h"

#include <algorithm>

#include "config/season.h"
#include "record/player.h"
#include "record/season.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"

SeasonScore::SeasonScore(const record::dsplayerinfo& profile) : score(profile.warLevelScore()) {
    int64_t warLevel = profile.warLevel();
    level = War().GetWarCampaignlvTmplByWarlevel(warLevel);
    maximum = level.maxScore();
    // The state of a war level is stored in the record with the dataId `firstState` + level.
    constexpr int64_t firstState = (1LL << 31) + (1 << 16);
    auto next = GetRecord<record::warcampaignlevel>(firstState + warLevel + 1);
    nextOpen = next && next->isOpen() > 0;
    missingPlayers = level.openPlayerAmount() - (next ? next->playerAmount() : 0);
}

std::string SeasonScore::LevelName(const record::dsplayerinfo& profile) const {
    return level.Has("name") ? GetDesc(level.name()) : std::to_string(profile.warCount() + 1);
}

float SeasonScore::Percent() const {
    if (maximum <= 0) return 100;
    return std::clamp(100.f * static_cast<float>(score) / static_cast<float>(maximum), 0.f, 100.f);
}

std::string SeasonName() {
    const config::warlevel level = War().GetWarCampaignLevelTmpl();
    if (level.Has("name")) return GetDesc(level.name());
    if (auto profile = CampaignMapMgr::Profile()) return std::to_string(profile->warCount() + 1);
    auto season = War().Season();
    return season ? std::to_string(season->season()) : "";
}

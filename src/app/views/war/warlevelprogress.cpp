#include "app/views/war/warlevelprogress.h"

#include "app/models/campaignmap/campaignmapmgr.h"

WarLevelProgress::WarLevelProgress() : info(War().Info()) {
    if (!info) return;
    int64_t level = info->Int("warLevel");
    row = War().GetWarCampaignlvTmplByWarlevel(level);
    score = info->Int("warLevelScore");
    if (row) maxScore = row.Int("maxScore");
    isFull = maxScore > 0 && score >= maxScore;
    constexpr int64_t levelRecords = (int64_t{1} << 31) + (1 << 16);
    RecordPtr next = GetRecord("warcampaignlevel", levelRecords + level + 1);
    nextIsOpen = next && next->Int("isOpen") > 0;
    missing = (row ? row.Int("openPlayerAmount") : 0) - (next ? next->Int("playerAmount") : 0);
}

std::string WarLevelProgress::SeasonName() const {
    return row && row.Has("name") ? row.Text("name") : std::to_string(info->Int("warCount") + 1);
}

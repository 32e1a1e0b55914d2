// Ranks with their rewards, row by row. The player's own row is highlighted.
#pragma once
#include "engine/node.h"
#include "rules/economy/droptypes.h"

struct RankRow {
    std::string rank, name, devote;
    DropList drops;
    bool isOwn = false;
};
// `rowHeight` is the default; a layout can set another one.
void ShowRankList(engine::Node& area, const char* layout, float rowHeight, std::vector<RankRow> rows);

// The ranking of the player's country in one battle. A player without a rank is added at the end.
std::vector<RankRow> RankedPlayers(int64_t battleId, const script::Table& tiers);

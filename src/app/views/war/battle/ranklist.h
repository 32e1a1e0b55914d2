// Places with their rewards, row by row; the player's own is highlighted.
#pragma once
#include "engine/node.h"
#include "rules/economy/droptypes.h"

struct RankRow {
    std::string rank, name, devote;
    DropList drops;
    bool isOwn = false;
};
// Rows of that height, unless the layout names another.
void ShowRankList(engine::Node& area, const char* layout, float rowHeight, std::vector<RankRow> rows);

// The player's country in one battle, he himself last when he isn't among the first.
std::vector<RankRow> RankedPlayers(int64_t battleId, const script::Table& tiers);

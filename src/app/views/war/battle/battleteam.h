// What a team of a war battle looks like: one of the battle's records, or a garrison of the tables.
#pragma once
#include <string>
#include <vector>

#include "engine/node.h"
#include "rules/records/records.h"

struct WarTeam {
    struct Stack {
        int64_t pos = 0, tmplId = 0, star = 0, level = 0, amount = 0;
    };
    int64_t dataId = 0, heroTmplId = 0, star = 0, level = 0, countryId = 0, playerId = 0, dropkeyId = 0;
    std::string name;  // of its owner, else of its hero
    bool isShadow = false;
    int64_t ownerLevel = 0;
    std::vector<Stack> soldiers;  // the living, of types that the tables know
    RecordPtr record;             // null for a garrison

    static WarTeam Of(const RecordPtr& battleTeam);
    static WarTeam Garrison(const script::Table& teamInfo);  // with a `countryId`, 0 without one
    bool IsFriend() const;                                   // the player's own, or of his country
    // Beside the node; the hint tells about its owner, its hero and its soldiers.
    void OpenHint(const engine::Node& node, const char* hint = "campaignmap.hintbattleteam") const;
};

// Descriptions of the garrison's first teams, as strong as the season has made them.
std::vector<script::Table> GarrisonOf(int64_t cityId, size_t most);

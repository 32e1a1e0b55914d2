// A team of a war battle as it is shown, from a record of the battle or from a garrison of the tables.
#pragma once
#include <string>
#include <vector>

#include "engine/node.h"
#include "record/names/battles.h"
#include "rules/records/records.h"

struct WarTeam {
    struct Stack {
        int64_t pos = 0, tmplId = 0, star = 0, level = 0, amount = 0;
    };
    int64_t dataId = 0, heroTmplId = 0, star = 0, level = 0, countryId = 0, playerId = 0, dropkeyId = 0;
    std::string name;  // the owner's name, or the hero's if there is no owner
    bool isShadow = false;
    int64_t ownerLevel = 0;
    std::vector<Stack> soldiers;  // living soldiers whose types are in the tables
    PtrTo<record::warbattleteam> record;  // null for a garrison

    static WarTeam Of(const PtrTo<record::warbattleteam>& battleTeam);
    static WarTeam FromGarrison(const script::Table& teamInfo);  // "countryId" of `teamInfo` is optional
    bool IsFriend() const;  // belongs to the player, or to the player's country
    // Opens a hint beside the node about the team's owner, hero and soldiers.
    void OpenHint(const engine::Node& node, const char* hint = "campaignmap.hintbattleteam") const;
};

// Descriptions of the garrison's first teams, at the levels that the season has given them.
std::vector<script::Table> GarrisonOf(int64_t cityId, size_t most);

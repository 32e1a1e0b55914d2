// Cities that alliances hold in their own war: who holds one, and how much force that takes.
#pragma once
#include "engine/text.h"
#include "packages/mvc/viewbase.h"
#include "rules/war/campaignmapmgr.h"

struct CityHolder {
    explicit CityHolder(int64_t city);
    RecordPtr guild;  // null: nobody's, the dark garrison defends it
    bool isDark = true;
};

RecordList CitiesOf(int64_t guild);  // "warmap"
int64_t ForceOf(int64_t city);
int64_t ForceOf(const RecordList& cities, bool onlyGivenUp = false);
// What the alliance's level allows, without the cities that it has declared war on.
int64_t ForceCapacity(const Record& guild);
int64_t ResidentsOf(int64_t city);

// "[name] the whole name", and the flag in the middle of the node.
void ShowHolder(const RecordPtr& guild, engine::Text& name, engine::Node& flag);

// The picture of a city with its name and level.
struct CityPicture {
    CityPicture(Scope& scope, const char* icon, const char* name) : icon(scope, icon), name(scope, name) {}
    void Show(int64_t city);
    Member<engine::Node> icon;
    Member<engine::Text> name;
};

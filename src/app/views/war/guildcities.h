// The owner of a city that alliances fight for.
#pragma once
#include "engine/text.h"
#include "packages/mvc/viewbase.h"
#include "record/names/alliance.h"
#include "rules/war/alliancecities.h"
#include "rules/war/campaignmapmgr.h"

struct CityHolder {
    explicit CityHolder(int64_t city);
    PtrTo<record::guild> guild;  // null if the dark garrison holds the city
    bool isDark = true;
};

// Shows the name as "[short name] full name", and the flag in the middle of the node.
void ShowHolder(const PtrTo<record::guild>& guild, engine::Text& name, engine::Node& flag);

class NodeCity;

// The picture of a city with its name and level, and a crown if the player resides there. In layouts without
// a text for the name, a NodeCity shows the whole city.
struct CityPicture {
    CityPicture(Scope& scope, const char* icon, const char* name)
        : icon(scope, icon), name(scope, name), crown(scope, "sprCrown") {}
    void Show(int64_t city);
    Member<engine::Node> icon;
    Maybe<engine::Text> name;
    Maybe<engine::Node> crown;

  private:
    void ShowCityNode(int64_t city);
    std::shared_ptr<NodeCity> whole;
};

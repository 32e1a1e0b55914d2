// Roads between the player's castle and the castles of raid opponents, with the armies that march on them.
#pragma once
#include "engine/node.h"
#include "rules/war/warmapconfig.h"

class CampaignMap;
class DottedLine;
class UIMarchNode;

class RaidLines {
  public:
    explicit RaidLines(CampaignMap& map);
    void onUpdateRaid();

  private:
    enum Kind { SELF = 1, ALLY, ENEMY, NEUTRAL };
    struct March {
        int64_t startTime, endTime;
    };
    struct Lane {  // one direction of a road
        Kind kind = SELF;
        std::map<int64_t, March> marches;  // current marches by id of their "raidarmy" record
        std::shared_ptr<DottedLine> line;
        std::map<int64_t, std::shared_ptr<UIMarchNode>> figures;
    };
    struct Road {
        engine::NodePtr lines, figures;  // containers whose x axis follows the road
        float length = 0;
        bool leadsRight = false;
        Lane outbound, inbound;
    };
    Road* FindOrAddRoad(int64_t from, int64_t to);
    void Update(Road& road, Lane& lane);
    static void Arrange(Road& road);

    CampaignMap& map_;
    std::map<std::pair<int64_t, int64_t>, std::shared_ptr<Road>> roads_;
};

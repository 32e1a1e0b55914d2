// Keeps the markers of marching armies and the player's standing ones in step with the records, near the
// camera's view only. A full update may take several frames.
#pragma once
#include "engine/node.h"
#include "rules/records/records.h"

class CampaignMap;
class UIMyWarArmy;
class Lettered;
class UIWarArmy;

class ArmyLayer {
  public:
    ArmyLayer(CampaignMap& map, engine::NodePtr sideBar);
    void Refresh();              // all markers, at once
    void Work(int pieces);  // goes on with an update, or starts one that is due
    void ViewMoved();
    void UpdateScale(float cameraScale);
    void AddLetters(std::vector<Lettered*>& places) const;

    void ShowIdle(RecordList armies);
    void Select(int64_t army, int64_t team);

  private:
    using Marker = std::shared_ptr<UIWarArmy>;
    using Markers = std::map<int64_t, Marker>;  // by army
    struct Update {
        RecordList waiting;
        Markers placed;
        bool isPlaced = false;
        Markers former;  // markers that their armies may have left
    };
    void Begin();
    void Continue(int pieces);
    void Place(const RecordPtr& army);
    void Leave(const Marker& marker, int64_t army);
    bool IsNear(base::Vec2 place) const;

    CampaignMap& map_;
    engine::NodePtr sideBar_;
    std::map<std::string, Marker> markers_;  // by arrival and road
    Markers armies_;
    std::optional<Update> update_;
    bool isDue_ = false;
    std::map<int64_t, std::shared_ptr<UIMyWarArmy>> standing_;
    RecordList idle_;
};

// Shows the markers of marching armies and of the player's standing armies, as far as they are near the
// camera's view. A full update may take several frames.
#pragma once
#include "engine/node.h"
#include "record/names/warmap.h"
#include "rules/records/records.h"

class CampaignMap;
class UIMyWarArmy;
class LabelOwner;
class UIWarArmy;

class ArmyLayer {
  public:
    ArmyLayer(CampaignMap& map, engine::NodePtr sideBar);
    void Refresh();  // updates all markers at once
    // Continues the current update, or starts one if it is due; handles up to `pieces` armies.
    void ProcessQueue(int pieces);
    void OnViewMoved();
    void UpdateScale(float cameraScale);
    void AddLabelOwners(std::vector<LabelOwner*>& places) const;

    void ShowIdle(PtrsTo<record::wararmy> armies);
    void Select(int64_t army, int64_t team);

  private:
    using Marker = std::shared_ptr<UIWarArmy>;
    using Markers = std::map<int64_t, Marker>;  // by army id
    struct Update {
        PtrsTo<record::wararmy> waiting;
        Markers placed;
        bool isPlaced = false;
        Markers former;  // markers before the update; armies that are gone are removed from them
    };
    void BeginUpdate();
    void ContinueUpdate(int pieces);
    void AddToMarker(const PtrTo<record::wararmy>& army);
    void RemoveFromMarker(const Marker& marker, int64_t army);
    bool IsNearVisibleArea(base::Vec2 place) const;

    CampaignMap& map_;
    engine::NodePtr sideBar_;
    std::map<std::string, Marker> markers_;  // by arrival time and road
    Markers armies_;
    std::optional<Update> update_;
    bool isDue_ = false;
    std::map<int64_t, std::shared_ptr<UIMyWarArmy>> standing_;
    PtrsTo<record::wararmy> idle_;
};

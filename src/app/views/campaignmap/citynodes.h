// Shows the nodes of all places in the camera's view. They are created and
// refreshed one by one, within the budget of each frame.
#pragma once
#include <deque>
#include <set>

#include "app/controls/arearange.h"
#include "app/views/campaignmap/uicampaigncity.h"
#include "rules/records/records.h"

class CityNodes {
  public:
    using Ready = std::function<void(UICampaignCity& node)>;

    explicit CityNodes(CampaignMap& map);
    void ShowArea(const WarMapConfig::Area& area, bool shown);
    bool RefreshNearestNode(
        base::Vec2 centre);  // handles the queued node nearest to `centre`; false if none is queued
    void UpdateScale(float cameraScale);
    void AddLabelOwners(std::vector<LabelOwner*>& places) const;  // large cities first

    const WarPlace* Find(std::string_view key) const;
    const WarPlace* Find(std::string_view view, int64_t id) const { return Find(NodeKey(view, id)); }
    UICampaignCity* FindShownNode(const WarPlace& place) const;  // null while its node isn't shown
    void WhenShown(const WarPlace& place, Ready ready);  // cancelled when the place leaves the view
    void RunReadyCallback(const WarPlace& place, UICampaignCity& node);
    void ClearReadyCallbacks() { ready_.clear(); }
    std::shared_ptr<UICampaignCity> Create(const char* view);
    script::Value AsTable() const;  // shown nodes by their keys

    void Refresh(const char* view, int64_t id);
    void RefreshAll(const char* view);
    void ListenToRecords();
    void FindRaidSites();

  private:
    struct Entry {
        WarPlace place;
        bool inView = false, waits = false;
        std::shared_ptr<UICampaignCity> node;
    };
    Entry* FindEntry(std::string_view view, int64_t id);
    void AddPlace(const WarPlace& place);
    void QueueRefresh(Entry& entry);
    void SetInView(const char* view, int64_t id, bool inView);
    bool HasData(const WarPlace& place) const;
    void Refresh(Entry& entry);
    void Show(Entry& entry);
    void Hide(Entry& entry);

    CampaignMap& map_;
    std::map<std::string, Entry, std::less<>> entries_;  // by node key
    std::vector<Entry*> queue_;
    std::map<std::string_view, std::deque<std::shared_ptr<UICampaignCity>>> free_;  // unused nodes by view
    std::map<const WarPlace*, Ready> ready_;
    std::set<int64_t> knownCities_, raidSites_;
};

namespace WarNode {
inline constexpr const char *City = "campaignmap.uiwarcity", *Raid = "campaignmap.uiraidnode",
                            *Barrier = "campaignmap.uiwarpathbreak", *Farm = "campaignmap.uiwarcityfarm";
}
constexpr int64_t ownCastleSiteBase =
    10000000;  // site id of the player's castle = ownCastleSiteBase + the capital's id

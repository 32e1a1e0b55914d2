// Shows the nodes of what lies in the camera's view, made and refreshed one after another within the frame's
// budget.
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
    bool Step(base::Vec2 centre);  // the waiting node that is nearest; false when none waits
    void UpdateScale(float cameraScale);
    void AddLetters(std::vector<Lettered*>& places) const;  // large cities first

    const WarPlace* Find(std::string_view key) const;
    const WarPlace* Find(std::string_view view, int64_t id) const { return Find(NodeKey(view, id)); }
    UICampaignCity* Shown(const WarPlace& place) const;  // null while its node isn't shown
    void WhenShown(const WarPlace& place, Ready ready);  // forgotten when its place leaves the view
    void TellReady(const WarPlace& place, UICampaignCity& node);  // to who waits for it, once
    void ForgetReady() { ready_.clear(); }
    std::shared_ptr<UICampaignCity> Create(const char* view);
    script::Value AsTable() const;  // shown nodes by their keys

    void Refresh(const char* view, int64_t id);
    void RefreshAll(const char* view);
    void Listen();  // to the records that decide what is there
    void FindRaidSites();

  private:
    struct Entry {
        WarPlace place;
        bool inView = false, waits = false;
        std::shared_ptr<UICampaignCity> node;
    };
    Entry* Get(std::string_view view, int64_t id);
    void Add(const WarPlace& place);
    void Queue(Entry& entry);
    void Follow(const char* view, int64_t id, bool inView);
    bool HasData(const WarPlace& place) const;
    void Refresh(Entry& entry);
    void Show(Entry& entry);
    void Hide(Entry& entry);

    CampaignMap& map_;
    std::map<std::string, Entry, std::less<>> entries_;  // by node key
    std::vector<Entry*> queue_;
    std::map<std::string_view, std::deque<std::shared_ptr<UICampaignCity>>> free_;  // by view
    std::map<const WarPlace*, Ready> ready_;
    std::set<int64_t> knownCities_, raidSites_;
    int raidStatus_ = 0;  // when the castles were looked for
};

namespace WarNode {
inline constexpr const char *City = "campaignmap.uiwarcity", *Raid = "campaignmap.uiraidnode",
                            *Barrier = "campaignmap.uiwarpathbreak", *Farm = "campaignmap.uiwarcityfarm";
}
constexpr int64_t castleSite = 10000000;  // plus a capital's id: where the player's own castle stands

// The country war's scene, "campaignmap.mapscene": the map, its bars and exits.
// Optional arguments: a callback that runs instead of leaving for another scene, a table
// that stores the camera's position for the next visit, and the callbacks of doEnterWorld.
#pragma once
#include "app/views/campaignmap/countryorders.h"
#include "app/views/campaignmap/seasonbanner.h"
#include "app/views/campaignmap/warteambar.h"
#include "engine/button.h"
#include "engine/picture.h"
#include "packages/mvc/viewbase.h"

class CampaignMap;
struct CameraViewPort;
struct GuidePlace;

class WarMapScene final : public ViewBase {
  public:
    std::shared_ptr<CampaignMap> mapView;

    // Targets of tasks.
    enum CityKind {
        HighestBig = 1,
        NearestToClaim,
        UpgradableFief,
        NearestEnemy,
        NearestFief,
        HighestFief,
        Treasure
    };
    // Opens the city's tooltip and highlights a button. Shows `refusal` if there is no such city.
    void gotoCity(int64_t kind, int64_t button, const std::string& refusal);
    // Opens a place by the name that guides use: "city" with its id,
    // "capital", "barrier", "plot" with its currency.
    void LeadTo(const std::string& kind, int64_t which);
    void openSeasonUI(int64_t tab);
    void _opencloseMiniMap();
    std::string Music() const override;
    bool HaveTeamBusy() const { return teams.haveTeamBusy; }

  protected:
    void onCreate(CallArgs args) override;
    const script::Methods* ScriptMethods() const override;

  private:
    void SetCampaignHooks();
    void AddBars();
    void SetUpExits();
    void ShowExits();
    void Leave(const char* scene);
    void AfterEnter(double elapsed);
    void GoToTreasure(int64_t city);
    void BlinkPlots(const std::vector<int64_t>& plots);

    // ---- places that guides point at (guidedplaces.cpp)
    void OfferGuidePlaces();
    void OfferCities();
    void OfferFiefs();
    void OfferTreasure();
    void OfferFirstRoad();
    // Returns a node of the map, or `thing` inside the node's `part`, as a target for guides. If the target
    // is out of view, the guide moves the camera to it first.
    GuidePlace PlaceOf(const char* kind, int64_t id, const char* part = nullptr,
                       const char* thing = nullptr) const;
    GuidePlace CapitalPlace() const;
    GuidePlace MarchTargetPlace(int64_t city) const;  // empty if an army is already marching there
    // The player's current battle, otherwise a city that a rested team can attack.
    GuidePlace EnemyPlace(bool isForFiefs) const;
    CameraViewPort ViewPortBelowBars(engine::Vec2 place) const;

    Member<Node> nodeMap{*this, "nodeMap"}, nodeUi{*this, "nodeUi"}, nodeSideBar{*this, "nodeSideBar"};
    Member<engine::Button> btSeason{*this, "btSeason"}, btMinimap{*this, "btMinimap"},
        btnEnterCity{*this, "btnEnterCity"}, btOutCity{*this, "btOutCity"};
    SeasonBanner banner{*this};
    WarTeamBar teams{*this};
    CountryOrders orders{*this};

    script::Function onLeave, onShown;
    std::vector<engine::PicturePtr> pictures;  // keeps pictures outside of the view loaded
    ViewPtr miniMapView;
    std::vector<engine::NodePtr> hiddenByMiniMap;
    double sinceEnter = 0;
};

// The country war's scene, "campaignmap.mapscene": the map, its bars, and the ways out. Created with a
// function that runs in place of leaving for another scene, and a table in which the camera's place outlives
// it; both may be absent.
#pragma once
#include "app/views/campaignmap/citysigns.h"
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

    // Kinds of cities that tasks lead to.
    enum CityKind {
        HighestBig = 1,
        NearestToClaim,
        UpgradableFief,
        NearestEnemy,
        NearestFief,
        HighestFief,
        Treasure
    };
    // Opens its tooltip with one button lit; says the refusal when there is no such city.
    void gotoCity(int64_t kind, int64_t button, const std::string& refusal);
    // Opens what guides name so: "city" with its id, "capital", "barrier", "plot" with what it yields.
    void LeadTo(const std::string& kind, int64_t which);
    void openSeasonUI(int64_t tab);
    void _opencloseMiniMap();
    std::string Music() const override;
    bool HaveTeamBusy() const { return teams.haveTeamBusy; }

  protected:
    void onCreate(CallArgs args) override;
    const script::Methods* ScriptMethods() const override;

  private:
    void OfferServices();
    void AddBars();
    void SetUpExits();
    void ShowExits();
    void Leave(const char* scene);
    void AfterEnter(double elapsed);
    void GoToTreasure(int64_t city);
    void BlinkPlots(const std::vector<int64_t>& plots);

    // ---- where guides point (guidedplaces.cpp)
    void OfferGuidePlaces();
    void OfferCities();
    void OfferFiefs();
    void OfferTreasure();
    void OfferFirstRoad();
    // A node of the map, or what stands in a part of it; the camera brings it into sight.
    GuidePlace PlaceOf(const char* kind, int64_t id, const char* part = nullptr,
                       const char* thing = nullptr) const;
    GuidePlace CapitalPlace() const;
    GuidePlace GoalOf(int64_t city) const;  // an army on its way there needs no hand
    GuidePlace EnemyPlace(bool isForFiefs) const;  // where he fights, else where a rested team can go
    CameraViewPort BelowBars(engine::Vec2 place) const;

    Member<Node> nodeMap{*this, "nodeMap"}, nodeUi{*this, "nodeUi"}, nodeSideBar{*this, "nodeSideBar"};
    Member<engine::Button> btSeason{*this, "btSeason"}, btMinimap{*this, "btMinimap"},
        btnEnterCity{*this, "btnEnterCity"}, btOutCity{*this, "btOutCity"};
    SeasonBanner banner{*this};
    WarTeamBar teams{*this};
    CitySigns signs{*this};

    script::Function onLeave;
    std::vector<engine::PicturePtr> pictures;  // those out of sight stay loaded too
    ViewPtr miniMapView;
    std::vector<engine::NodePtr> hiddenByMiniMap;
    double sinceEnter = 0;
};

// Orders of the country's officials: an arrow to the marked city while it is off
// screen, and a button that leads to the assembly.
#pragma once
#include "app/views/worldmap/ui/mappointer.h"
#include "engine/button.h"
#include "engine/text.h"
#include "packages/mvc/viewbase.h"

class CampaignMap;

class CountryOrders {
  public:
    explicit CountryOrders(ViewBase& scene) : scene_(scene) {}
    void Start(CampaignMap& map);

  private:
    class MarkedCityTarget;  // target of the arrow
    void updateSignCityPoint();
    void GoToMarkedCity(int64_t city);
    void RefreshAssembly();
    void GoToAssembly();

    ViewBase& scene_;
    Member<engine::Node> playerPointer{scene_, "playerPointer"}, pointerAnchor{scene_, "pointerAnchor"},
        btnPointerRed{scene_, "btnPointerRed"}, btnPointerBlue{scene_, "btnPointerBlue"},
        btOrders{scene_, "btOrders"};
    Members<engine::Node> route{scene_, "route"};
    Member<engine::Button> btnPointer{scene_, "btnPointer"}, btAssemble{scene_, "btAssemble"};
    Member<engine::Text> lbAssemble{scene_, "lbAssemble"};

    CampaignMap* map_ = nullptr;
    std::optional<MapPointer> pointer_;
    std::shared_ptr<MarkedCityTarget> marked_;
    engine::NodePtr circle_;
};

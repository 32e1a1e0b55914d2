// A war city's picture for panels: "campaignmap.nodecity" (callback for taps or nil, bit mask of the parts to
// show: 1 above the picture, 2 below it).
#pragma once
#include "app/views/campaignmap/mapcityparts.h"
#include "engine/panel.h"

class NodeCity final : public ViewBase {
  public:
    void onUpdate(const WarMapConfig::City& city);
    void onTouch();  // calls the callback with the city's entry and the picture's position on the screen
    void UpdateScale(float mapScale);
    const script::Methods* ScriptMethods() const override;
    const WarMapConfig::City* cityConfig = nullptr;

  protected:
    void onCreate(CallArgs args) override;

  private:
    std::shared_ptr<engine::Panel> lyIcon;
    engine::NodePtr nodeIcon;
    std::shared_ptr<MapCityPart> topView, bottomView;
    script::Function touchFunc;
};

// The picture of a war city for panels: "campaignmap.nodecity" (a function for taps or nothing, the sum of
// parts: 1 over it, 2 under it).
#pragma once
#include "app/views/campaignmap/mapcityparts.h"
#include "engine/panel.h"

class NodeCity final : public ViewBase {
  public:
    void onUpdate(const WarMapConfig::City& city);
    void onTouch();  // calls the function with the city's entry and the picture's place on the screen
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

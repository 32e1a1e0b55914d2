#pragma once
#include "app/views/worldmap/mapfigure.h"
#include "engine/text.h"
#include "packages/mvc/viewbase.h"

// The hero of one of the player's teams, who follows the marker. View "worldmap.heronode", args: team's
// place, ground, map height.
class HeroNode final : public ViewBase {
  public:
    MapFigure& Figure() { return *figure; }
    static std::vector<std::string> FigureResources();  // resource tags of the figures of all teams

  protected:
    void onCreate(CallArgs args) override;

  private:
    void onUpdate();
    Member<Node> ndHero{*this, "ndHero"};
    Member<engine::Text> lbStatus{*this, "lbStatus"};
    std::unique_ptr<MapFigure> figure;
    int64_t index = 0;
};

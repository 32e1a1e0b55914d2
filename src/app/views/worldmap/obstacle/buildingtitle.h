#pragma once
#include "engine/panel.h"
#include "engine/text.h"
#include "packages/mvc/viewbase.h"

// The plate under a building of the world map: "worldmap.buildingtitle".
class BuildingTitle final : public ViewBase {
  public:
    void SetName(const std::string& name,
                 const std::string& mark = {});  // "" hides the plate; the mark is a source text
    void SetIcon(const std::string& icon);                                // "" hides it
    void SetGray(bool gray);

  protected:
    void onCreate(CallArgs args) override;

  private:
    Member<engine::Image> imageIcon{*this, "imageIcon"}, imageLabel{*this, "imageLabel"};
    Member<engine::Text> labelName{*this, "labelName"}, labelLearn{*this, "labelLearn"};
    Member<Node> panelIcon{*this, "panelIcon"};
    engine::Vec2 iconPos, firstIconPos;  // beside the plate, which grows with the name
    engine::Size plateSize;
};

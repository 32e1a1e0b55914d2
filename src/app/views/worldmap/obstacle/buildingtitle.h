#pragma once
#include "engine/panel.h"
#include "engine/text.h"
#include "packages/mvc/viewbase.h"

// The plate under a building of the world map: "worldmap.buildingtitle".
class BuildingTitle final : public ViewBase {
  public:
    void SetName(const std::string& name,
                 const std::string& mark = {});  // "" hides the plate; `mark` is a source text
    void SetIcon(const std::string& icon);                                // "" hides it
    void SetGray(bool gray);

  protected:
    void onCreate(CallArgs args) override;

  private:
    engine::Image *frame = nullptr, *plate = nullptr;  // around the icon, and behind the name
    engine::Text *label = nullptr, *learned = nullptr;
    engine::Vec2 framePos, labelPos;
    engine::Size plateSize;
    float widened = 0;  // by how much the plate is wider than in the layout, for a long name
};

// One map in the list of destinations of a transfer circle.
#pragma once
#include "engine/loadingbar.h"
#include "engine/text.h"
#include "packages/mvc/viewbase.h"

class NodeTransfer final : public ViewBase {
  public:
    // `map` is {found, mapId, buildId, name, held, count}: the player holds `held` of the map's `count`
    // buildings to explore.
    void onUpdate(const script::Table& map, bool isCurrent);

  private:
    Member<engine::Text> labelName{*this, "labelName"}, labelDiscovery{*this, "labelDiscovery"};
    Member<engine::LoadingBar> barDiscovery{*this, "barDiscovery"};
    Member<engine::Node> sprSelf{*this, "sprSelf"};
    Maybe<engine::Node> ndMap{*this, "ndMap"};
};

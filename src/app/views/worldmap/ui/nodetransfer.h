// One map in the list of circles.
#pragma once
#include "engine/loadingbar.h"
#include "engine/text.h"
#include "packages/mvc/viewbase.h"

class NodeTransfer final : public ViewBase {
  public:
    // {found, mapId, buildId, name, held, count}: `held` of the `count` places to be discovered there.
    void onUpdate(const script::Table& map, bool isCurrent);

  private:
    Member<engine::Text> labelName{*this, "labelName"}, labelDiscovery{*this, "labelDiscovery"};
    Member<engine::LoadingBar> barDiscovery{*this, "barDiscovery"};
    Member<engine::Node> sprSelf{*this, "sprSelf"};
    Maybe<engine::Node> ndMap{*this, "ndMap"};
};

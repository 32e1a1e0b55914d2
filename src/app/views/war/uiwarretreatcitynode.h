// A city that the alliance could give up.
#pragma once
#include "app/views/war/guildcities.h"

class UIWarRetreatCityNode final : public ViewBase {
  public:
    void onUpdate(int64_t city, bool isGivenUp);

  private:
    CityPicture city_{*this, "ndIcon", "lbCityName"};
    Member<engine::Text> lbArmyAmt{*this, "lbArmyAmt"}, lbForce{*this, "lbForce"};
    Member<engine::Node> ndRoot{*this, "ndRoot"}, ndSelect{*this, "ndSelect"};
};

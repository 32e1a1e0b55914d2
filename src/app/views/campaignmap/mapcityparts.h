// Views above and below a city's picture in panels outside of the war map (nodecity.cpp).
#pragma once
#include "packages/mvc/viewbase.h"
#include "rules/war/warmapconfig.h"

class MapCityPart : public ViewBase {
  public:
    virtual void onUpdate(const WarMapConfig::City& city) = 0;
};

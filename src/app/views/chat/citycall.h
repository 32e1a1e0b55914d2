// The call of a country's official to a city that he has marked.
#pragma once
#include <optional>

#include "app/models/campaignmap/markedcity.h"
#include "engine/button.h"
#include "packages/mvc/scope.h"

struct CityCall : MarkedCity {
    explicit CityCall(const Record& country);
    std::string name, caller;  // the city's
    int64_t office;            // the caller's
};
// Nothing for players who haven't been through the war's first lesson.
std::optional<CityCall> TheCityCall();
void FollowCityCall(int64_t city);  // there shows what to do, also when the call is over

// Stands over the country's channel while there is a call.
class CityCallBanner {
  public:
    explicit CityCallBanner(Scope& page) : page_(page) {}
    bool Show(const script::Function& closeChat);  // false, and hidden, without a call
    void Hide() { ndTop_->SetVisible(false); }

  private:
    Scope& page_;
    Member<engine::Node> ndTop_{page_, "ndTop"}, icon_{page_, "icon"}, atkDesc_{page_, "atkDesc"},
        defDesc_{page_, "defDesc"};
    Member<engine::Text> filterName_{page_, "filterName"}, atkName_{page_, "atkName"},
        defName_{page_, "defName"};
    Member<engine::Button> btnMove_{page_, "btnMove"};
};

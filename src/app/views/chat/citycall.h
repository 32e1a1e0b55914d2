// A call to arms: an official of the country has marked a city to attack or defend.
#pragma once
#include <optional>

#include "engine/button.h"
#include "packages/mvc/scope.h"
#include "record/names/country.h"
#include "rules/war/markedcity.h"

struct CityCall : MarkedCity {
    explicit CityCall(const record::warcountry& country);
    std::string name, caller;  // names of the city and of the official
    int64_t office;  // the official's office
};
// The current call. Players who haven't finished the war's first tutorial get none.
std::optional<CityCall> CurrentCityCall();
// Opens the city and highlights the button to attack or defend it, even after the call has ended.
void FollowCityCall(int64_t city);

// Banner above the country's channel while there is a call.
class CityCallBanner {
  public:
    explicit CityCallBanner(Scope& page) : page_(page) {}
    bool Show(const script::Function& closeChat);  // without a call hides the banner and returns false
    void Hide() { ndTop_->SetVisible(false); }

  private:
    Scope& page_;
    Member<engine::Node> ndTop_{page_, "ndTop"}, icon_{page_, "icon"}, atkDesc_{page_, "atkDesc"},
        defDesc_{page_, "defDesc"};
    Member<engine::Text> filterName_{page_, "filterName"}, atkName_{page_, "atkName"},
        defName_{page_, "defName"};
    Member<engine::Button> btnMove_{page_, "btnMove"};
};

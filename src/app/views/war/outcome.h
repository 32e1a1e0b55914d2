// How something of the country war ended, in a layout made of <Outcome>.
#pragma once
#include <string>

#include "engine/text.h"
#include "packages/mvc/scope.h"

class Outcome {
  public:
    explicit Outcome(Scope& view);
    // A success is celebrated, anything else has a plain title.
    void Show(bool isSuccess, const std::string& title);

    Maybe<engine::Node> ndEmblem;  // stands on the title; a picture is put there first

  private:
    Maybe<engine::Node> ndCelebration_, imgPlain_;
    Maybe<engine::Text> lbOutcome_;
};

// Of a battle at a city: its picture stands on the title, its name and who holds it now below.
class CityOutcome : public Outcome {
  public:
    explicit CityOutcome(Scope& view);
    void ShowCity(int64_t city);

  private:
    Member<engine::Node> ndFlag_;
    Member<engine::Text> lbCityName_, lbWinCountryName_;
};

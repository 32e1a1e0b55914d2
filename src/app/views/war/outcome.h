// Shows a result of the country war, such as the end of a battle. The layout consists of an <Outcome>.
#pragma once
#include <string>

#include "engine/text.h"
#include "packages/mvc/scope.h"

class Outcome {
  public:
    explicit Outcome(Scope& view);
    // A success has a celebration, anything else a plain title.
    void Show(bool isSuccess, const std::string& title);

    Maybe<engine::Node> ndEmblem;  // picture above the title, to be set before Show()

  private:
    Maybe<engine::Node> ndCelebration_, imgPlain_;
    Maybe<engine::Text> lbOutcome_;
};

// The result of a battle at a city. The city's picture is above the title, its name and its present owner are
// below.
class CityOutcome : public Outcome {
  public:
    explicit CityOutcome(Scope& view);
    void ShowCity(int64_t city);

  private:
    Member<engine::Node> ndFlag_;
    Member<engine::Text> lbCityName_, lbWinCountryName_;
};

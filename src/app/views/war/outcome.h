// How something of the country war ended, in a layout made of <Outcome>.
#pragma once
#include <string>

#include "engine/text.h"
#include "packages/mvc/scope.h"

class Outcome {
  public:
    explicit Outcome(Scope& view);
    void ShowCity(int64_t city);  // on the title
    // A success is celebrated, anything else has a plain title.
    void Show(bool isSuccess, const std::string& title);

    Member<engine::Node> ndEmblem;  // stands on the title; a picture is put there first

  private:
    Maybe<engine::Node> ndCelebration_;
    Member<engine::Node> imgPlain_;
    Member<engine::Text> lbOutcome_;
};

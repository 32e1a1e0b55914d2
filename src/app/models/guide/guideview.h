// What the guide manager asks of the views that it shows.
#pragma once
#include "engine/node.h"
#include "script/value.h"

// Shows one step of a guide over its target. Taken off the scene it keeps its state, and may be put back.
class GuideOverlay {
  public:
    virtual ~GuideOverlay() = default;
    virtual const script::Table& tmpl() const = 0;  // the step, compared by identity
    virtual void SetTarget(engine::Node& target) = 0;
    virtual void AddToScene() = 0;
    virtual bool IsPressed() const = 0;  // off the scene a finger would lose it
};

// The bar that leads to the player's tasks: lit as long as one reason is left.
class TaskLights {
  public:
    virtual ~TaskLights() = default;
    virtual void LightTasks(const std::string& reason, bool on) = 0;
};

// A map on which a marker shows where a guide leads to.
class TargetMap {
  public:
    virtual ~TargetMap() = default;
    // As a map's editor counts: from the upper left corner
    virtual void SetPlayerTarget(const script::Table& point) = 0;
    virtual bool HasPlayerTarget() const = 0;
};

// Attached to a view over a scene that takes no taps, and to a button that would refuse him.
struct GuidesLookPast {};

// Interfaces of the views that the guide manager uses.
#pragma once
#include "engine/node.h"
#include "script/value.h"

// Shows one step of a guide over its target. It keeps its state when it is taken off
// the scene, and may be put back.
class GuideOverlay {
  public:
    virtual ~GuideOverlay() = default;
    virtual const script::Table& tmpl() const = 0;  // the step, compared by identity
    virtual void SetTarget(engine::Node& target) = 0;
    virtual void AddToScene() = 0;
    virtual bool IsPressed() const = 0;  // a pressed overlay must stay on the scene, or it loses the touch
};

// The bar that leads to the player's tasks. It is lit while there is at least one reason.
class TaskLights {
  public:
    virtual ~TaskLights() = default;
    virtual void HighlightTaskBar(const std::string& reason, bool on) = 0;
};

// A map with a marker that shows where a guide leads to.
class TargetMap {
  public:
    virtual ~TargetMap() = default;
    // `point` counts from the upper left corner, as in the map's editor.
    virtual void SetPlayerTarget(const script::Table& point) = 0;
    virtual bool HasPlayerTarget() const = 0;
};

// Guides ignore nodes to which this is attached: views that cover a scene but take no taps, and buttons that
// would refuse the player.
struct IgnoredByGuides {};

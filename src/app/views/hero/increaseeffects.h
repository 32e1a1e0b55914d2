// Particle effects on values that have risen while the same hero is displayed. They wait until
// no popup covers the hero.
#pragma once
#include <map>
#include <string>

#include "engine/node.h"

class IncreaseEffects {
  public:
    // Call this before PlayIfChanged(), with the hero that is displayed now. If it is another hero than
    // before, all pending and running effects end, and the next values are only stored.
    void SetSubject(const std::string& subject);
    // Plays the effect on the node if the value has changed since the last call. Without a node, the value is
    // only stored.
    void PlayIfChanged(const std::string& what, int64_t value, engine::Node* node,
                       const std::string& particles, engine::Vec2 position = {}, float scale = 1);

  private:
    std::string subject_;
    std::map<std::string, int64_t> values_;
    std::map<std::string, std::weak_ptr<engine::Node>> marked_;
};

// Particles that mark what has risen while the same hero stays on the screen. They wait until no popup lies over it.
#pragma once
#include <map>
#include <string>

#include "engine/node.h"

class RisingMarks {
  public:
    // From now on another hero shows: what still waits or plays ends, and what comes next is only remembered.
    void Begin(const std::string& subject);
    // Plays the effect on the node when this value has changed. Null: only remembered.
    void Watch(const std::string& what, int64_t value, engine::Node* node, const std::string& particles,
               engine::Vec2 position = {}, float scale = 1);

  private:
    std::string subject_;
    std::map<std::string, int64_t> values_;
    std::map<std::string, std::weak_ptr<engine::Node>> marked_;
};

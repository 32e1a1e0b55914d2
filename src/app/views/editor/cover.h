#pragma once
#include "engine/node.h"

// A dark layer over the whole screen for what must be answered first. It keeps every touch to itself. A tap
// that none of its children takes closes it, unless somebody else wants it.
class Cover : public engine::Node {
  public:
    explicit Cover(uint8_t darkness);
    static std::shared_ptr<Cover> Open(uint8_t darkness = 128);
    void OnTap(std::function<void()> handler) { tapped_ = std::move(handler); }
    void Close();  // with the next frame: one of its rows may ask for it

  private:
    std::function<void()> tapped_;
};

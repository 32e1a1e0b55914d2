#pragma once
#include "engine/node.h"

// A dark layer over the whole screen for a modal dialog. It blocks all touches below. A tap outside its
// children closes it, unless OnTap sets another handler.
class ModalLayer : public engine::Node {
  public:
    explicit ModalLayer(uint8_t darkness);
    static std::shared_ptr<ModalLayer> Open(uint8_t darkness = 128);
    void OnTap(Kept<void()> handler) { tapped_ = std::move(handler); }
    void Close();  // closes in the next frame, since a row inside the layer may call this

  private:
    std::function<void()> tapped_;
};

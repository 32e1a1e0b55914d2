#pragma once
#include "engine/node.h"
#include "engine/atlas.h"

namespace engine {

// A texture that nodes are drawn into, once.
class RenderTexture {
  public:
    RenderTexture(Size space, float density = 2);  // design units, and pixels for each of them
    ~RenderTexture();

    // The part of the world that starts at `origin` is drawn over what the texture shows, or in place of it.
    void Draw(Node& node, Vec2 origin = {}, bool clear = true);
    TexturePtr GetTexture() const { return texture_; }
    PicturePtr GetPicture() const;  // upright, for sprites
    Pixels Read() const;

  private:
    Size space_;
    TexturePtr texture_;
    unsigned frame_ = 0, stencil_ = 0;
};

// The running scene as a picture: what the player sees on a screen of this many pixels.
Pixels Shot(Size pixels);
void SaveShot(const std::string& path, Size pixels = {1136, 640});

}  // namespace engine

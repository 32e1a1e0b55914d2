#pragma once
#include <functional>

#include "engine/atlas.h"
#include "engine/node.h"

namespace engine {

// A texture that nodes are drawn into. After a lost graphics context it can be drawn into again, but is
// empty.
class RenderTexture {
  public:
    explicit RenderTexture(Size space, float density = 2);  // design units, and pixels for each of them
    ~RenderTexture();
    RenderTexture(const RenderTexture&) = delete;

    // The part of the world that starts at `origin` is drawn over what the texture shows, or in place of it.
    void Draw(Node& node, Vec2 origin = {}, bool clear = true);
    // The same for whatever `content` draws, in the texture's own space.
    void Draw(const std::function<void(Renderer& renderer)>& content, bool clear = true);

    Size Space() const { return space_; }
    TexturePtr GetTexture() const { return texture_; }
    PicturePtr GetPicture() const;  // upright, for sprites
    Pixels Read() const;
    bool IsLost() const;  // what it showed went with the graphics context; nothing was drawn since

  private:
    void NeedFrame();

    Size space_;
    TexturePtr texture_;
    unsigned frame_ = 0, stencil_ = 0, generation_ = 0;
};

// The running scene as a picture: what the player sees on a screen of this many pixels.
Pixels Shot(Size pixels);
void SaveShot(const std::string& path, Size pixels = {1136, 640});

}  // namespace engine

// Pixels that the graphics processor holds. They are sent when they are first drawn, so that a texture can be made without
// a graphics context, and sent again when the context was lost.
#pragma once
#include <functional>
#include <memory>

#include "base/geometry.h"
#include "engine/pixels.h"

namespace engine {

class Texture {
  public:
    explicit Texture(Pixels image);
    // Made again from its source after a lost context, instead of keeping the pixels.
    Texture(Pixels image, std::function<Pixels()> source);
    ~Texture();
    Texture(const Texture&) = delete;

    int Width() const { return width_; }
    int Height() const { return height_; }
    void SetSmooth(bool smooth);
    // Replaces a part of the pixels: an atlas that grows, a fog that clears.
    void Update(const Pixels& part, int x, int y);
    const Pixels& Content() const { return image_; }  // empty when a source makes them again
    unsigned Id();  // for the renderer; sends what is new

    static int Count();        // textures that exist
    static size_t ByteCount();

  private:
    friend class RenderTexture;
    Texture(int width, int height, unsigned id) : width_(width), height_(height), id_(id) {}  // takes the id over

    int width_, height_;
    unsigned id_ = 0, generation_ = 0;
    bool dirty_ = true, smooth_ = true;
    Pixels image_;
    std::function<Pixels()> source_;
};
using TexturePtr = std::shared_ptr<Texture>;

}  // namespace engine

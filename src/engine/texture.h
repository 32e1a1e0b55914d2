// Pixels on the GPU. They are uploaded when they are first drawn, so that a texture can be created without a
// graphics context, and again after the context was lost. With a source, the pixels come from there and
// aren't kept in main memory.
#pragma once
#include <functional>
#include <memory>

#include "base/geometry.h"
#include "engine/pixels.h"

namespace engine {

class Texture {
  public:
    explicit Texture(Pixels image) : Texture(std::move(image), nullptr) {}
    Texture(Pixels image, std::function<Pixels()> source);
    ~Texture();
    Texture(const Texture&) = delete;

    int Width() const { return width_; }
    int Height() const { return height_; }
    // Halves the memory of a picture without transparent parts, by reducing it to 65,536 colours.
    void ReduceColorDepth();
    // Replaces a part of the pixels, as for an atlas that grows or a fog that clears. If the
    // texture has a `source`, that must already return the new pixels.
    void Update(const Pixels& part, int x, int y);
    struct Box {
        int x, y, width, height;
    };
    // Copies a part of another texture on the GPU. This texture's source must return the new pixels already.
    void Copy(Texture& other, const Box& part, int x, int y);
    bool IsUploaded() const;
    unsigned Id();  // the texture's number in OpenGL, for the renderer; uploads new pixels

    static int Count();  // number of existing textures
    static size_t ByteCount();

  private:
    size_t Bytes() const;
    void Upload();

    int width_, height_;
    unsigned id_ = 0, generation_ = 0;
    bool dirty_ = true, fewerBits_ = false;
    Pixels image_;
    std::function<Pixels()> source_;
};
using TexturePtr = std::shared_ptr<Texture>;

// Returns the pixels of a source. If its file has been deleted, reports this and returns none.
Pixels PixelsFrom(const std::function<Pixels()>& source);

}  // namespace engine

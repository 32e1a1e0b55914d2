// Pixels that the graphics processor holds. They are sent when they are first drawn, so that a texture can be made without
// a graphics context, and sent again when the context was lost: from a source, where there is one, so that main memory needn't
// keep them.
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
    // Half the memory for a picture without transparent parts, its colours mixed from 65,536.
    void UseFewerBits();
    // Replaces a part of the pixels: an atlas that grows, a fog that clears. A source must know of it already.
    void Update(const Pixels& part, int x, int y);
    struct Box {
        int x, y, width, height;
    };
    // A part of another texture, without a way through main memory; its source must know of it already.
    void Copy(Texture& other, const Box& part, int x, int y);
    bool IsSent() const;
    unsigned Id();  // for the renderer; sends what is new

    static int Count();        // textures that exist
    static size_t ByteCount();

  private:
    size_t Bytes() const;
    void Send();

    int width_, height_;
    unsigned id_ = 0, generation_ = 0;
    bool dirty_ = true, fewerBits_ = false;
    Pixels image_;
    std::function<Pixels()> source_;
};
using TexturePtr = std::shared_ptr<Texture>;

}  // namespace engine

// Many small images on few large textures.
#pragma once
#include <functional>
#include <memory>
#include <vector>

#include "engine/texture.h"

namespace engine {

struct Picture {
    TexturePtr texture;
    base::Rect uv{0, 0, 1, 1};   // its part of the texture, from the top
    base::Size size;             // in design units
    base::Rect ink{0, 0, 1, 1};  // what isn't transparent, each from 0 to 1, from the lower left corner
    std::function<Pixels()> pixels;  // makes them again, on any thread; only packed ones have it
    // The same with half as many pixels, made when it is needed (Fitting); what it points to is null until then.
    mutable std::shared_ptr<std::shared_ptr<const Picture>> half;
};
using PicturePtr = std::shared_ptr<const Picture>;

class Atlas {
  public:
    static constexpr int pageSize = 1024;
    // No side longer than a page. The place is given to others when the picture goes. Without a way to make its pixels again they
    // are kept for a lost graphics context.
    PicturePtr Pack(const Pixels& image, std::function<Pixels()> pixels = nullptr);
    // Gives back pages whose pictures are all gone. Pictures move from half empty ones to others: read their place when you draw.
    void PurgeUnused();
    size_t PageCount() const { return pages_.size(); }

  private:
    struct Packed;
    struct Page;
    void Settle(Packed& picture, int width, int height);
    void JoinSparse();
    std::vector<std::shared_ptr<Page>> pages_;
};

}  // namespace engine

// Many small images on few large textures.
#pragma once
#include <memory>
#include <vector>

#include "engine/texture.h"

namespace engine {

struct Picture {
    TexturePtr texture;
    base::Rect uv{0, 0, 1, 1};   // its part of the texture, from the top
    base::Size size;             // in design units
    base::Rect ink{0, 0, 1, 1};  // what isn't transparent, each from 0 to 1, from the lower left corner
    bool isPacked = false;       // its pixels never change
    mutable std::shared_ptr<const Picture>
        half;  // the same with half as many pixels, made when it is needed (Fitting)
};
using PicturePtr = std::shared_ptr<const Picture>;

class Atlas {
  public:
    static constexpr int pageSize = 2048;
    // No side longer than a page. The place is given to others when the picture goes.
    PicturePtr Pack(const Pixels& image);
    void PurgeUnused();  // pages whose pictures are all gone
    size_t PageCount() const { return pages_.size(); }

  private:
    struct Page;
    std::vector<std::shared_ptr<Page>> pages_;
};

}  // namespace engine

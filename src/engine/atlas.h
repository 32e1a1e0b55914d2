// Many small images on few large textures.
#pragma once
#include <memory>
#include <vector>

#include "engine/texture.h"

namespace engine {

struct Picture {
    TexturePtr texture;
    base::Rect uv{0, 0, 1, 1};  // its part of the texture, from the top
    base::Size size;            // in design units
};
using PicturePtr = std::shared_ptr<const Picture>;

class Atlas {
  public:
    static constexpr int pageSize = 2048;
    PicturePtr Pack(const Pixels& image);  // no side longer than a page
    void PurgeUnused();                   // pages whose pictures are all gone

  private:
    struct Page;
    std::vector<std::shared_ptr<Page>> pages_;
};

}  // namespace engine

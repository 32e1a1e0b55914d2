// Packs many small images into a few large textures.
#pragma once
#include <functional>
#include <memory>
#include <vector>

#include "engine/texture.h"

namespace engine {

struct Picture {
    TexturePtr texture;
    base::Rect uv{0, 0, 1, 1};   // its part of the texture, from 0 to 1, with y from the top
    base::Size size;             // in design units
    base::Rect ink{0, 0, 1, 1};  // the part that isn't transparent, from 0 to 1, from the lower left corner
    std::function<Pixels()> pixels;  // recreates the pixels, on any thread; only packed pictures have it
    // The same picture with half the width and height, made when it is first needed (VersionForWidth). The
    // inner pointer is null until then.
    mutable std::shared_ptr<std::shared_ptr<const Picture>> half;
};
using PicturePtr = std::shared_ptr<const Picture>;

class Atlas {
  public:
    static constexpr int pageSize = 1024;
    // Copies an image into a page, and returns the picture that shows it. No side of the image may be longer
    // than a page. The place in the page is reused once the picture is destroyed. `pixels` recreates the
    // image after the graphics context is lost; without it, a copy of the image is kept for that.
    PicturePtr Pack(const Pixels& image, std::function<Pixels()> pixels = nullptr);
    // Frees pages without pictures and joins half-empty ones. This moves pictures: read their texture and
    // `uv` when drawing, don't store them.
    void PurgeUnused();
    size_t PageCount() const { return pages_.size(); }

  private:
    struct PackedPicture;
    struct Page;
    void AssignPlace(PackedPicture& picture, int width, int height);
    void MergeSparsePages();
    std::vector<std::shared_ptr<Page>> pages_;
};

}  // namespace engine

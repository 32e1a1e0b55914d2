#include "engine/atlas.h"

namespace engine {
namespace {
constexpr int gap = 2;
}

// Filled shelf by shelf.
struct Atlas::Page {
    TexturePtr texture = std::make_shared<Texture>(Pixels(pageSize, pageSize));
    int x = gap, y = gap, shelf = 0;

    bool Place(int width, int height, int& left, int& top) {
        if (x + width + gap > pageSize) {
            x = gap;
            y += shelf + gap;
            shelf = 0;
        }
        if (y + height + gap > pageSize) return false;
        left = x;
        top = y;
        x += width + gap;
        shelf = std::max(shelf, height);
        return true;
    }
};

PicturePtr Atlas::Pack(const Pixels& image) {
    int left = 0, top = 0;
    if (pages_.empty() || !pages_.back()->Place(image.width, image.height, left, top)) {
        pages_.push_back(std::make_shared<Page>());
        if (!pages_.back()->Place(image.width, image.height, left, top))
            throw std::runtime_error("an image is too large for an atlas");
    }
    const TexturePtr& texture = pages_.back()->texture;
    texture->Update(image, left, top);
    constexpr float unit = 1.f / pageSize;
    auto width = static_cast<float>(image.width), height = static_cast<float>(image.height);
    return std::make_shared<const Picture>(
        Picture{texture, {static_cast<float>(left) * unit, static_cast<float>(top) * unit, width * unit, height * unit},
                {width / image.density, height / image.density}});
}

void Atlas::PurgeUnused() {
    if (pages_.size() < 2) return;
    // The last page is still being filled.
    auto unused = [](const auto& page) { return page->texture.use_count() == 1; };
    pages_.erase(std::remove_if(pages_.begin(), pages_.end() - 1, unused), pages_.end() - 1);
}

}  // namespace engine

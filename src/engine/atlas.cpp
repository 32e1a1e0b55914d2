#include "engine/atlas.h"

#include <optional>

namespace engine {
namespace {

constexpr int gap = 2;

struct Place {
    int x, y, width, height;
};

// With one more pixel to each side, which smooth sampling reaches.
base::Rect Ink(const Pixels& image) {
    int left = image.width, right = 0, top = image.height, bottom = 0;
    for (int y = 0; y < image.height; ++y)
        for (int x = 0; x < image.width; ++x)
            if (image.At(x, y)[3]) {
                left = std::min(left, x);
                right = std::max(right, x + 1);
                top = std::min(top, y);
                bottom = std::max(bottom, y + 1);
            }
    if (right == 0) return {};
    auto width = static_cast<float>(image.width), height = static_cast<float>(image.height);
    auto x = static_cast<float>(std::max(0, left - 1)),
         y = static_cast<float>(std::min(image.height, bottom + 1));
    return {x / width, 1 - y / height, (static_cast<float>(std::min(image.width, right + 1)) - x) / width,
            (y - static_cast<float>(std::max(0, top - 1))) / height};
}

}  // namespace

// Filled shelf by shelf; places that were given back are used again for images of about their size.
struct Atlas::Page {
    using Sources = std::map<std::pair<int, int>, std::function<Pixels()>>;  // by place
    std::shared_ptr<Sources> sources = std::make_shared<Sources>();
    TexturePtr texture = std::make_shared<Texture>(Pixels(pageSize, pageSize), [sources = sources] {
        Pixels whole(pageSize, pageSize);
        for (const auto& [place, pixels] : *sources) whole.Copy(pixels(), place.first, place.second);
        return whole;
    });
    int x = gap, y = gap, shelf = 0;
    int used = 0, usedPixels = 0;
    std::vector<Place> free;

    void Clear() {
        x = y = gap;
        shelf = 0;
        free.clear();
    }

    std::optional<Place> TakeFree(int width, int height) {
        auto fits = [&](const Place& place) {
            return place.width >= width && place.height >= height &&
                   place.width * place.height <= width * height * 3 / 2;
        };
        auto found = std::find_if(free.begin(), free.end(), fits);
        if (found == free.end()) return std::nullopt;
        Place place = *found;
        *found = free.back();
        free.pop_back();
        return place;
    }

    std::optional<Place> TakeNew(int width, int height) {
        bool wraps = x + width + gap > pageSize;
        Place place{wraps ? gap : x, wraps ? y + shelf + gap : y, width, height};
        if (place.x + width + gap > pageSize || place.y + height + gap > pageSize) return std::nullopt;
        x = place.x + width + gap;
        y = place.y;
        shelf = std::max(wraps ? 0 : shelf, height);
        return place;
    }
};

PicturePtr Atlas::Pack(const Pixels& image, std::function<Pixels()> pixels) {
    if (!pixels) pixels = [kept = std::make_shared<Pixels>(image)] { return *kept; };
    std::shared_ptr<Page> page;
    std::optional<Place> place;
    for (size_t i = 0; i < pages_.size() && !place; ++i)
        place = (page = pages_[i])->TakeFree(image.width, image.height);
    if (!place) {
        for (size_t i = 0; i < pages_.size() && !place; ++i)
            place = (page = pages_[i])->TakeNew(image.width, image.height);
        if (!place) {
            page = std::make_shared<Page>();
            place = page->TakeNew(image.width, image.height);
            if (!place) throw std::runtime_error("an image is too large for an atlas");
            pages_.push_back(page);
        }
    }
    (*page->sources)[{place->x, place->y}] = pixels;
    Pixels framed(place->width + 2, place->height + 2);  // over all that was there; smooth sampling reaches one pixel further
    framed.Copy(image, 1, 1);
    page->texture->Update(framed, place->x - 1, place->y - 1);
    ++page->used;
    page->usedPixels += place->width * place->height;
    constexpr float unit = 1.f / pageSize;
    auto width = static_cast<float>(image.width), height = static_cast<float>(image.height);
    auto* picture = new Picture{page->texture,
                                {static_cast<float>(place->x) * unit, static_cast<float>(place->y) * unit,
                                 width * unit, height * unit},
                                {width / image.density, height / image.density},
                                Ink(image),
                                std::move(pixels)};
    return {picture, [page = std::weak_ptr(page), place = *place](const Picture* gone) {
                if (auto from = page.lock()) {
                    from->free.push_back(place);
                    from->sources->erase({place.x, place.y});
                    from->usedPixels -= place.width * place.height;
                    if (--from->used == 0) from->Clear();
                }
                delete gone;
            }};
}

void Atlas::PurgeUnused() {
    std::erase_if(pages_, [](const auto& page) { return page->used == 0; });
    // What comes next fills the fullest pages, so that the others become empty in time.
    std::ranges::stable_sort(pages_, std::ranges::greater(), [](const auto& page) { return page->usedPixels; });
}

}  // namespace engine

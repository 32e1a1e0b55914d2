#include "engine/atlas.h"

#include <optional>

namespace engine {
namespace {

constexpr int gap = 2;

struct Place {
    int x, y, width, height;
};

Pixels BlankPixels() {
    Pixels measures;
    measures.width = measures.height = Atlas::pageSize;
    return measures;
}

// The part of an image that isn't transparent, with one more pixel on each side, since smooth
// sampling reaches that far.
base::Rect VisibleBox(const Pixels& image) {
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

struct Atlas::PackedPicture : Picture {
    std::weak_ptr<Page> page;
    Place place{};
};

// A texture that is filled shelf by shelf. Released places are reused for images of about the same size.
struct Atlas::Page {
    // Creates the texture while it has no pixels, so that only packed pictures are uploaded.
    Page() { texture->Id(); }

    std::shared_ptr<std::set<PackedPicture*>> pictures = std::make_shared<std::set<PackedPicture*>>();
    TexturePtr texture = std::make_shared<Texture>(BlankPixels(), [pictures = pictures] {
        if (pictures->empty()) return BlankPixels();
        Pixels whole(pageSize, pageSize);
        for (const PackedPicture* picture : *pictures)
            whole.Copy(PixelsFrom(picture->pixels), picture->place.x, picture->place.y);
        return whole;
    });
    int x = gap, y = gap, shelf = 0;
    int usedPixels = 0;
    std::vector<Place> free;

    void AddPicture(PackedPicture& picture) {
        pictures->insert(&picture);
        usedPixels += picture.place.width * picture.place.height;
        picture.texture = texture;
    }

    void RemovePicture(PackedPicture& picture) {
        pictures->erase(&picture);
        usedPixels -= picture.place.width * picture.place.height;
        free.push_back(picture.place);
        if (!pictures->empty()) return;
        x = y = gap;
        shelf = 0;
        free.clear();
    }

    std::optional<Place> ReuseReleasedPlace(int width, int height) {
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

    std::optional<Place> ReserveNewPlace(int width, int height) {
        bool wraps = x + width + gap > pageSize;
        Place place{wraps ? gap : x, wraps ? y + shelf + gap : y, width, height};
        if (place.x + width + gap > pageSize || place.y + height + gap > pageSize) return std::nullopt;
        x = place.x + width + gap;
        y = place.y;
        shelf = std::max(wraps ? 0 : shelf, height);
        return place;
    }
};

void Atlas::AssignPlace(PackedPicture& picture, int width, int height) {
    std::shared_ptr<Page> page;
    std::optional<Place> place;
    for (size_t i = 0; i < pages_.size() && !place; ++i)
        place = (page = pages_[i])->ReuseReleasedPlace(width, height);
    for (size_t i = 0; i < pages_.size() && !place; ++i)
        place = (page = pages_[i])->ReserveNewPlace(width, height);
    if (!place) {
        page = std::make_shared<Page>();
        place = page->ReserveNewPlace(width, height);
        if (!place) throw std::runtime_error("an image is too large for an atlas");
        pages_.push_back(page);
    }
    picture.page = page;
    picture.place = *place;
    constexpr float unit = 1.f / pageSize;
    picture.uv = base::Rect{static_cast<float>(place->x) * unit, static_cast<float>(place->y) * unit,
                            static_cast<float>(width) * unit, static_cast<float>(height) * unit};
    page->AddPicture(picture);
}

PicturePtr Atlas::Pack(const Pixels& image, std::function<Pixels()> pixels) {
    if (!pixels) pixels = [kept = std::make_shared<Pixels>(image)] { return *kept; };
    auto picture = std::make_unique<PackedPicture>();
    picture->size = {static_cast<float>(image.width) / image.density,
                     static_cast<float>(image.height) / image.density};
    picture->ink = VisibleBox(image);
    picture->pixels = std::move(pixels);
    AssignPlace(*picture, image.width, image.height);
    const Place& place = picture->place;
    // With a border of one pixel, which smooth sampling reaches.
    Pixels framed(place.width + 2, place.height + 2);
    framed.Copy(image, 1, 1);
    picture->texture->Update(framed, place.x - 1, place.y - 1);
    return {picture.release(), [](PackedPicture* gone) {
                if (auto page = gone->page.lock()) page->RemovePicture(*gone);
                delete gone;
            }};
}

void Atlas::PurgeUnused() {
    std::erase_if(pages_, [](const auto& page) { return page->pictures->empty(); });
    // New pictures go to the fullest pages, so that the others become empty in time.
    std::ranges::stable_sort(pages_, std::ranges::greater(),
                             [](const auto& page) { return page->usedPixels; });
    MergeSparsePages();
}

// Moves the pictures of the emptiest pages to one new page, so that a few long-lived pictures don't keep a
// page each. Creates only one new page per call, because clearing its memory takes time.
void Atlas::MergeSparsePages() {
    constexpr int full = pageSize * pageSize / 4 * 3;  // gaps take up the rest
    int pixels = 0;
    const auto fits = [&](const auto& page) {
        return page->texture->IsUploaded() && (pixels += page->usedPixels) <= full;
    };
    // The emptiest pages are last.
    const auto sparse = std::find_if_not(pages_.rbegin(), pages_.rend(), fits).base();
    if (pages_.end() - sparse < 2) return;
    std::vector<PackedPicture*> moving;
    for (auto page = sparse; page != pages_.end(); ++page)
        moving.insert(moving.end(), (*page)->pictures->begin(), (*page)->pictures->end());
    const std::vector<std::shared_ptr<Page>> former(sparse, pages_.end());
    pages_.erase(sparse, pages_.end());
    std::ranges::sort(moving, std::ranges::greater(),
                      [](const PackedPicture* picture) { return picture->place.height; });
    for (PackedPicture* picture : moving) {
        const Place from = picture->place;
        const TexturePtr texture = picture->texture;
        const auto width = static_cast<int>(std::lround(picture->uv.width * pageSize)),
                   height = static_cast<int>(std::lround(picture->uv.height * pageSize));
        picture->page.lock()->RemovePicture(*picture);
        AssignPlace(*picture, width, height);
        picture->texture->Copy(*texture, {from.x - 1, from.y - 1, width + 2, height + 2},
                               picture->place.x - 1, picture->place.y - 1);
    }
}

}  // namespace engine

#include "engine/picture.h"

#include <filesystem>

#include "base/files.h"
#include "base/log.h"
#include "engine/background.h"
#include "engine/font.h"

namespace engine {
namespace {

constexpr int largestPacked = 512;  // pixels; larger ones have a texture of their own

std::string FrameFile(const std::string& sheet, const std::string& frame) {
    return sheet.substr(0, sheet.size() - std::string_view(".plist").size()) + "/" + frame;
}

}  // namespace

Pictures& ThePictures() {
    static auto* pictures = new Pictures;
    return *pictures;
}

Pixels Pictures::Read(const std::string& file) const { return readsWhenDrawn ? MeasurePixels(file) : ReadPixels(file); }

PicturePtr Pictures::Store(const std::string& name, Pixels image, std::function<Pixels()> source) {
    PicturePtr picture;
    if (image && std::max(image.width, image.height) <= largestPacked) {
        picture = atlas_.Pack(image, std::move(source));
    } else {
        bool isOpaque = image && image.IsOpaque();
        base::Size size{static_cast<float>(image.width) / image.density, static_cast<float>(image.height) / image.density};
        auto texture = std::make_shared<Texture>(std::move(image), std::move(source));
        if (isOpaque) texture->UseFewerBits();
        picture = std::make_shared<const Picture>(Picture{texture, {0, 0, 1, 1}, size});
    }
    return pictures_[name] = picture;
}

PicturePtr Pictures::Find(const std::string& name) {
    auto found = pictures_.find(name);
    if (found != pictures_.end()) return found->second;
    std::string file = name;
    if (!base::TheFiles().Exists(file)) {  // "common/star1.png" lies in a sheet of which nothing is loaded, or not all any more
        auto sheet = std::ranges::find_if(sheets_, [&](const auto& sheet) { return sheet.second.contains(name); });
        file = FrameFile(sheet == sheets_.end() ? "spritesheets/" + name.substr(0, name.find('/')) + ".plist" : sheet->first, name);
        if (!base::TheFiles().Exists(file)) return nullptr;
    }
    try {
        return Store(name, Read(file), [file] { return ReadPixels(file); });
    } catch (const std::exception& error) {
        printFlaw("%s", error.what());
        return nullptr;
    }
}

PicturePtr Pictures::Get(const std::string& name) {
    if (PicturePtr picture = Find(name)) return picture;
    printFlaw("can't find picture %s", name);
    return Store(name, MissingPixels(name));
}

bool Pictures::IsLoaded(const std::string& name) const { return pictures_.contains(name); }

void Pictures::LoadInBackground(const std::string& name, std::function<void(bool)> then) {
    if (IsLoaded(name) || !base::TheFiles().Exists(name)) return then(IsLoaded(name));
    auto image = std::make_shared<Pixels>();
    ReadOnce(
        name, [this, image, name] { *image = Read(name); },
        [this, image, name] {
            if (image->width > 0 && !IsLoaded(name)) Store(name, std::move(*image), [name] { return ReadPixels(name); });
        },
        [this, name, then = std::move(then)] { then(IsLoaded(name)); });
}

void Pictures::ReadOnce(const std::string& name, std::function<void()> read, std::function<void()> store, std::function<void()> then) {
    auto [waiting, isFirst] = waiting_.try_emplace(name);
    waiting->second.push_back(std::move(then));
    if (!isFirst) return;
    InBackground(std::move(read), [this, name, store = std::move(store)] {
        auto all = waiting_.extract(name);
        store();
        for (const auto& each : all.mapped()) base::Guarded("a loaded picture", each);
    });
}

std::vector<PicturePtr> Pictures::OfSheet(const std::string& name) const {
    std::vector<PicturePtr> found;
    if (const auto sheet = sheets_.find(name); sheet != sheets_.end())
        for (const std::string& frame : sheet->second)
            if (const auto picture = pictures_.find(frame); picture != pictures_.end()) found.push_back(picture->second);
    return found;
}

// May run on any thread. A missing sheet has no frames.
Pictures::Frames Pictures::ReadSheet(const std::string& name, const std::set<std::string>& without) const {
    std::string folder = name.substr(0, name.size() - std::string_view(".plist").size());
    std::set<std::string> names;
    for (const std::string& file : base::TheFiles().List(folder, true)) names.insert(std::filesystem::path(file).replace_extension(".png"));
    Frames frames;
    for (const std::string& frame : names)
        if (!without.contains(frame)) frames.emplace_back(frame, Read(FrameFile(name, frame)));
    return frames;
}

void Pictures::StoreSheet(const std::string& name, Frames frames) {
    if (frames.empty()) printFlaw("can't find sprite sheet %s", name);
    std::set<std::string>& names = sheets_[name];
    for (const auto& [frame, pixels] : frames) names.insert(frame);
    // Pictures of about one height fill a texture well; what shares one is drawn in one call.
    std::stable_sort(frames.begin(), frames.end(), [](const auto& a, const auto& b) { return a.second.height > b.second.height; });
    for (auto& [frame, pixels] : frames)
        if (!pictures_.contains(frame)) Store(frame, std::move(pixels), [file = FrameFile(name, frame)] { return ReadPixels(file); });
}

void Pictures::LoadSheet(const std::string& name) {
    if (!HasSheet(name)) StoreSheet(name, ReadSheet(name));
}

void Pictures::LoadSheetInBackground(const std::string& name, std::function<void()> then) {
    std::set<std::string> loaded;
    if (const auto sheet = sheets_.find(name); sheet != sheets_.end()) {  // its large frames may have gone
        std::ranges::copy_if(sheet->second, std::inserter(loaded, loaded.end()), [this](const std::string& frame) { return IsLoaded(frame); });
        if (loaded.size() == sheet->second.size()) return then();
    }
    auto frames = std::make_shared<Frames>();
    ReadOnce(
        name, [this, frames, name, loaded = std::move(loaded)] { *frames = ReadSheet(name, loaded); },
        [this, frames, name] { StoreSheet(name, std::move(*frames)); }, std::move(then));
}

void Pictures::RemoveSheet(const std::string& name) {
    auto sheet = sheets_.extract(name);
    if (sheet)
        for (const std::string& frame : sheet.mapped()) pictures_.erase(frame);
}

bool Pictures::HasFrame(const std::string& name) const {
    return std::any_of(sheets_.begin(), sheets_.end(), [&](const auto& sheet) { return sheet.second.contains(name); });
}

const Picture& Pictures::Fitting(const Picture& picture, float width) {
    float own = picture.uv.width * Atlas::pageSize;
    if (!picture.pixels || own <= width * 2.01f || own < 8) return picture;
    if (!picture.half) {
        picture.half = std::make_shared<PicturePtr>();
        auto image = std::make_shared<Pixels>();
        auto read = [whole = picture.pixels] { return whole().Half(); };
        InBackground([image, read] { *image = read(); },
                     [this, image, read, half = picture.half] {
                         if (*image) *half = atlas_.Pack(*image, read);
                     });
    }
    return *picture.half ? Fitting(**picture.half, width) : picture;
}

void Pictures::Remove(const std::string& name) { pictures_.erase(name); }

void Pictures::PurgeUnused() {
    auto isKept = [this](const std::string& name, const Picture& picture) {  // a small one of a sheet: scenes come back to them
        return picture.pixels && HasFrame(name);
    };
    std::erase_if(pictures_, [&](const auto& entry) { return entry.second.use_count() == 1 && !isKept(entry.first, *entry.second); });
    atlas_.PurgeUnused();
    Font::PurgeUnused();
}

std::string Pictures::Describe() const {
    return base::Format("%d pictures, %d textures, %.1f MB", pictures_.size(), Texture::Count(), static_cast<double>(Texture::ByteCount()) / 1e6);
}

}  // namespace engine

#include "engine/picture.h"

#include <filesystem>

#include "base/files.h"
#include "base/log.h"
#include "base/scheduler.h"
#include "engine/background.h"
#include "engine/font.h"
#include "engine/packedsheet.h"

namespace engine {
namespace {

constexpr int largestPacked = 512;  // pixels; larger ones have a texture of their own

std::string FolderOf(const std::string& sheet) {
    return sheet.substr(0, sheet.size() - std::string_view(".plist").size());
}

// The file of a frame: a single picture, else a picture in a packed sheet, else an SVG drawing.
// Empty when there is none.
std::string FrameFile(const std::string& sheet, const std::string& frame) {
    const std::string single = FolderOf(sheet) + "/" + frame, path = base::TheFiles().FullPath(single);
    if (path.empty() || path.ends_with(".svg"))
        if (const std::string packed = PackedName(sheet, frame); !packed.empty()) return packed;
    return path.empty() ? path : single;
}

// The file of a picture. "common/star1.png" may belong to a sheet that isn't loaded, or is loaded only in
// part. Empty when there is no such file.
std::string FileOf(const std::string& name, const std::map<std::string, std::set<std::string>>& sheets) {
    if (name.empty() || base::TheFiles().Exists(name)) return name;
    const auto sheet =
        std::ranges::find_if(sheets, [&](const auto& sheet) { return sheet.second.contains(name); });
    return FrameFile(
        sheet == sheets.end() ? "spritesheets/" + name.substr(0, name.find('/')) + ".plist" : sheet->first,
        name);
}

int HeightOf(const std::string& file) {
    try {
        return MeasurePixels(file).height;
    } catch (const std::exception&) {  // logged when the picture is loaded
        return 0;
    }
}

// The names of a sheet's pictures, sorted by height. In this order, they need few textures, and pictures on
// the same texture are drawn in one call. May run on any thread.
std::vector<std::string> FramesOf(const std::string& sheet) {
    const std::vector<std::string> packed = PackedFrames(sheet);
    std::set<std::string> names(packed.begin(), packed.end());
    for (const std::string& file : base::TheFiles().List(FolderOf(sheet), true)) {
        std::string name = std::filesystem::path(file).replace_extension();
        if (name.ends_with("@2x")) name.resize(name.size() - 3);
        names.insert(name + ".png");
    }
    std::vector<std::pair<int, std::string>> frames;
    for (const std::string& name : names) frames.emplace_back(-HeightOf(FrameFile(sheet, name)), name);
    std::ranges::sort(frames);
    std::vector<std::string> sorted;
    for (auto& [height, name] : frames) sorted.push_back(std::move(name));
    return sorted;
}

// Frees the textures of packed sheets that are loaded as a whole, once nothing is being read from them. Single
// pictures of other sheets may still be needed.
void ForgetTexturesOf(const std::map<std::string, std::set<std::string>>& sheets) {
    if (CountBackgroundJobs() > 0) return;
    for (const auto& [name, frames] : sheets) ForgetPackedTexture(name);
}

// Uploads large textures one second after they were loaded, one per frame. Otherwise, a picture that isn't
// drawn would keep its pixels in main memory.
void UploadSoon(const TexturePtr& texture) {
    constexpr double soon = 1;
    static std::deque<std::weak_ptr<Texture>> waiting;
    const auto sendNext = [](const auto& again) -> void {
        bool isSent = false;
        for (; !waiting.empty() && !isSent; waiting.pop_front())
            if (const TexturePtr next = waiting.front().lock(); next && !next->IsUploaded())
                isSent = next->Id() != 0;
        if (!waiting.empty()) base::TheScheduler().Once(0, [again] { again(again); });
    };
    waiting.push_back(texture);
    if (waiting.size() == 1) base::TheScheduler().Once(soon, [sendNext] { sendNext(sendNext); });
}

}  // namespace

Pictures& ThePictures() {
    static auto* pictures = new Pictures;
    return *pictures;
}

Pixels Pictures::Read(const std::string& file) const {
    return readsWhenDrawn ? MeasurePixels(file) : ReadPixels(file);
}

PicturePtr Pictures::StorePicture(const std::string& name, Pixels image, std::function<Pixels()> source) {
    PicturePtr picture;
    if (image && std::max(image.width, image.height) <= largestPacked) {
        picture = atlas_.Pack(image, std::move(source));
    } else {
        bool isOpaque = image && image.IsOpaque();
        base::Size size{static_cast<float>(image.width) / image.density,
                        static_cast<float>(image.height) / image.density};
        auto texture = std::make_shared<Texture>(std::move(image), std::move(source));
        if (isOpaque) texture->ReduceColorDepth();
        if (!readsWhenDrawn) UploadSoon(texture);
        picture = std::make_shared<const Picture>(Picture{texture, {0, 0, 1, 1}, size});
    }
    return pictures_[name] = picture;
}

PicturePtr Pictures::Find(const std::string& asked) {
    const std::string name = LocalizedName(asked);
    auto found = pictures_.find(name);
    if (found != pictures_.end()) return found->second;
    const std::string file = FileOf(name, sheets_);
    if (file.empty()) return nullptr;
    try {
        return StorePicture(name, Read(file), [file] { return ReadPixels(file); });
    } catch (const std::exception& error) {
        printFlaw("%s", error.what());
        return nullptr;
    }
}

PicturePtr Pictures::Get(const std::string& name) {
    if (PicturePtr picture = Find(name)) return picture;
    printFlaw("can't find picture %s", name);
    return StorePicture(name, PlaceholderPixels(name));
}

// The picture's variant for the current language, if there is one.
std::string Pictures::LocalizedName(const std::string& name) const {
    const std::string variant = base::TheFiles().VariantOf(name);
    return variant == name || pictures_.contains(variant) || !FileOf(variant, sheets_).empty() ? variant
                                                                                               : name;
}

bool Pictures::Has(const std::string& name) const { return !FileOf(LocalizedName(name), sheets_).empty(); }
bool Pictures::IsLoaded(const std::string& name) const { return pictures_.contains(LocalizedName(name)); }

void Pictures::LoadInBackground(const std::string& asked, Kept<void(bool)> then) {
    const std::string name = LocalizedName(asked);
    const std::string file = IsLoaded(name) ? std::string() : FileOf(name, sheets_);
    if (file.empty()) return then(IsLoaded(name));
    auto image = std::make_shared<Pixels>();
    ReadOnceInBackground(
        name, [this, image, file] { *image = Read(file); },
        [this, image, name, file] {
            if (image->width > 0 && !IsLoaded(name))
                StorePicture(name, std::move(*image), [file] { return ReadPixels(file); });
        },
        [this, name, then = std::move(then)] { then(IsLoaded(name)); });
}

void Pictures::ReadOnceInBackground(const std::string& name, std::function<void()> read,
                                    std::function<void()> store, std::function<void()> then) {
    auto [waiting, isFirst] = waiting_.try_emplace(name);
    waiting->second.push_back(std::move(then));
    if (!isFirst) return;
    RunInBackground(std::move(read), [this, name, store = std::move(store)] {
        auto all = waiting_.extract(name);
        store();
        for (const auto& each : all.mapped()) base::RunGuarded("a loaded picture", each);
        ForgetTexturesOf(sheets_);
    });
}

std::vector<PicturePtr> Pictures::PicturesOfSheet(const std::string& name) const {
    std::vector<PicturePtr> found;
    if (const auto sheet = sheets_.find(name); sheet != sheets_.end())
        for (const std::string& frame : sheet->second)
            if (const auto picture = pictures_.find(frame); picture != pictures_.end())
                found.push_back(picture->second);
    return found;
}

void Pictures::LoadSheet(const std::string& name) {
    if (HasSheet(name)) return;
    const std::vector<std::string> frames = FramesOf(name);
    AddSheet(name, frames);
    for (const std::string& frame : frames) Find(frame);
}

void Pictures::LoadSheetInBackground(const std::string& name, Kept<void()> then) {
    const auto loadAll = [this, name, then = std::move(then)] {
        const auto sheet = sheets_.find(name);
        if (sheet == sheets_.end()) return then();
        LoadAll({sheet->second.begin(), sheet->second.end()}, then);
    };
    if (HasSheet(name)) return loadAll();  // its large frames may have been freed
    auto frames = std::make_shared<std::vector<std::string>>();
    ReadOnceInBackground(
        name, [frames, name] { *frames = FramesOf(name); },
        [this, frames, name] {
            AddSheet(name, *frames);
            LoadAll(*frames, [] {});  // in the order of their heights
        },
        loadAll);
}

void Pictures::AddSheet(const std::string& name, const std::vector<std::string>& frames) {
    if (frames.empty()) printFlaw("can't find sprite sheet %s", name);
    sheets_[name] = {frames.begin(), frames.end()};
}

// Each picture is packed as soon as it is read: packing a whole sheet at once would hold up a frame.
void Pictures::LoadAll(const std::vector<std::string>& names, Kept<void()> then) {
    const auto loaded = [left = std::make_shared<size_t>(names.size() + 1), then = std::move(then)](bool) {
        if (--*left == 0) then();
    };
    for (const std::string& name : names) LoadInBackground(name, loaded);
    loaded(true);
}

void Pictures::RemoveSheet(const std::string& name) {
    auto sheet = sheets_.extract(name);
    if (sheet)
        for (const std::string& frame : sheet.mapped()) Remove(frame);
}

bool Pictures::HasFrame(const std::string& name) const {
    return std::any_of(sheets_.begin(), sheets_.end(),
                       [&](const auto& sheet) { return sheet.second.contains(name); });
}

const Picture& Pictures::VersionForWidth(const Picture& picture, float width) {
    float own = picture.uv.width * Atlas::pageSize;
    if (!picture.pixels || own <= width * 2.01f || own < 8) return picture;
    if (!picture.half) {
        picture.half = std::make_shared<PicturePtr>();
        auto image = std::make_shared<Pixels>();
        auto read = [whole = picture.pixels] { return whole().HalfSized(); };
        RunInBackground([image, read] { *image = read(); },
                        [this, image, read, half = picture.half] {
                            if (*image) *half = atlas_.Pack(*image, read);
                            ForgetTexturesOf(sheets_);
                        });
    }
    return *picture.half ? VersionForWidth(**picture.half, width) : picture;
}

void Pictures::Remove(const std::string& name) {  // a picture that is still shown stays, for the next request
    if (const auto found = pictures_.find(name); found != pictures_.end() && found->second.use_count() == 1)
        pictures_.erase(found);
}

void Pictures::Forget() {
    pictures_.clear();
    sheets_.clear();
    ForgetPackedSheets();
}

void Pictures::PurgeUnused() {
    // Small pictures of a sheet stay, because scenes use them again.
    auto isKept = [this](const std::string& name, const Picture& picture) {
        return picture.pixels && HasFrame(name);
    };
    std::erase_if(pictures_, [&](const auto& entry) {
        return entry.second.use_count() == 1 && !isKept(entry.first, *entry.second);
    });
    ForgetPackedTextures();
    atlas_.PurgeUnused();
    Font::PurgeUnused();
}

std::string Pictures::Describe() const {
    return base::Format("%d pictures, %d textures, %.1f MB", pictures_.size(), Texture::Count(),
                        static_cast<double>(Texture::ByteCount()) / 1e6);
}

}  // namespace engine

#include "engine/packedsheet.h"

#include <cmath>
#include <map>
#include <memory>
#include <mutex>

#include "base/files.h"
#include "base/log.h"
#include "base/scheduler.h"
#include "engine/propertylist.h"

namespace engine {
namespace {

constexpr std::string_view sheetEnding = ".plist";

// Pictures are read on several threads, but flaws are reported only on the game thread.
void PostFlaw(const std::string& text) {
    base::PostToMainThread([text] { base::ReportFlaw(text); });
}

struct PackedFrame {
    int x = 0, y = 0, width = 0, height = 0;  // place in the texture; size before it was rotated
    // Size before it was trimmed, and the trimmed picture's place in it.
    int wholeWidth = 0, wholeHeight = 0, left = 0, top = 0;
    bool isTurned = false;  // clockwise
};

class PackedSheet {
  public:
    explicit PackedSheet(const std::string& name) : name_(name) {}

    // Empty for a broken sheet. The first call reads the list; only others for the same sheet wait for that.
    const std::map<std::string, PackedFrame>& Frames() {
        std::call_once(isRead_, [this] {
            try {
                ReadList();
            } catch (const std::exception& error) {
                frames_.clear();
                PostFlaw(base::Format("can't read %s: %s", base::TheFiles().FullPath(name_), error.what()));
            }
        });
        return frames_;
    }

    Pixels Read(const std::string& frame) {
        const PackedFrame& place = Frames().at(frame);
        const std::shared_ptr<const Pixels> texture = Texture();
        Pixels whole(place.wholeWidth, place.wholeHeight);
        whole.density = texture->density;
        for (int y = 0; y < place.height; ++y)
            for (int x = 0; x < place.width; ++x) {
                const uint8_t* from = place.isTurned
                                          ? texture->At(place.x + place.height - 1 - y, place.y + x)
                                          : texture->At(place.x + x, place.y + y);
                std::copy_n(from, 4, whole.At(place.left + x, place.top + y));
            }
        return whole;
    }

    void ForgetTexture() {
        const std::unique_lock lock(mutex_, std::try_to_lock);
        if (lock) pixels_.reset();  // else the loader is reading it
    }

  private:
    void ReadList() {
        const auto text = base::TheFiles().Read(name_);
        const PropertyList list(text.value_or(""));
        const pugi::xml_node root = list.Root();
        for (const pugi::xml_node key : EntryOf(root, "frames").children("key"))
            AddFrame(key.text().get(), key.next_sibling());
        FindTexture(EntryOf(root, "metadata"));
        std::lock_guard lock(mutex_);
        const auto texture = std::make_shared<const Pixels>(MeasurePixels(texture_));
        if (*texture) pixels_ = texture;  // was read as a whole, since it isn't a PNG file
        std::erase_if(frames_, [&](const auto& entry) { return !Fits(entry.first, entry.second, *texture); });
        if (frames_.empty()) throw std::runtime_error("it contains no pictures");
    }

    void AddFrame(const std::string& name, pugi::xml_node dict) {
        const auto whole = [&](const char* key, const char* other, size_t number) {
            std::vector<float> numbers = NumbersOf(dict, key);
            if (numbers.empty()) numbers = NumbersOf(dict, other);
            return number < numbers.size() ? numbers[number] : 0.f;
        };
        constexpr float longest = 8192;
        const auto box = [&](size_t number) {
            return static_cast<int>(std::clamp(whole("frame", "textureRect", number), 0.f, longest));
        };
        PackedFrame frame{.x = box(0), .y = box(1), .width = box(2), .height = box(3)};
        if (frame.width < 1 || frame.height < 1) return;
        const auto before = [&](size_t number, int now) {
            return std::max(
                now, static_cast<int>(std::min(whole("sourceSize", "spriteSourceSize", number), longest)));
        };
        frame.wholeWidth = before(0, frame.width), frame.wholeHeight = before(1, frame.height);
        // The offset is the distance between the middles of the whole and the trimmed
        // picture, with y upwards.
        const int right = frame.wholeWidth - frame.width, bottom = frame.wholeHeight - frame.height;
        const float x = static_cast<float>(right) / 2 + whole("offset", "spriteOffset", 0);
        const float y = static_cast<float>(bottom) / 2 - whole("offset", "spriteOffset", 1);
        frame.left = std::clamp(static_cast<int>(std::floor(x)), 0, right),
        frame.top = std::clamp(static_cast<int>(std::floor(y)), 0, bottom);
        const auto isTrue = [&](const char* key) {
            return std::string_view(EntryOf(dict, key).name()) == "true";
        };
        frame.isTurned = isTrue("rotated") || isTrue("textureRotated");
        frames_[name] = frame;
        for (const pugi::xml_node alias : EntryOf(dict, "aliases").children("string"))
            frames_[alias.text().get()] = frame;
    }

    bool Fits(const std::string& name, const PackedFrame& frame, const Pixels& texture) const {
        const int width = frame.isTurned ? frame.height : frame.width,
                  height = frame.isTurned ? frame.width : frame.height;
        const bool fits = frame.x + width <= texture.width && frame.y + height <= texture.height;
        if (!fits) PostFlaw(base::Format("%s: %s lies outside %s", name_, name, texture_));
        return fits;
    }

    // Uses the texture that the list names, else the one with the sheet's name.
    void FindTexture(pugi::xml_node metadata) {
        const std::string folder = name_.substr(0, name_.rfind('/') + 1),
                          stem = name_.substr(0, name_.size() - sheetEnding.size());
        for (const char* key : {"realTextureFileName", "textureFileName"})
            if (const std::string named = EntryOf(metadata, key).text().get(); !named.empty())
                if (texture_ = folder + named.substr(named.rfind('/') + 1); base::TheFiles().Exists(texture_))
                    return;
        for (const char* ending : {".pvr.ccz", ".png", ".jpg"})
            if (texture_ = stem + ending; base::TheFiles().Exists(texture_)) return;
        throw std::runtime_error("its texture is missing");
    }

    std::shared_ptr<const Pixels> Texture() {
        std::lock_guard lock(mutex_);
        if (!pixels_) pixels_ = std::make_shared<const Pixels>(ReadPixels(texture_));
        return pixels_;
    }

    const std::string name_;
    std::once_flag isRead_;
    std::string texture_;
    std::map<std::string, PackedFrame> frames_;
    std::mutex mutex_;
    std::shared_ptr<const Pixels> pixels_;
};

struct PackedSheets {
    std::mutex mutex;
    std::map<std::string, std::shared_ptr<PackedSheet>> byPath;
};
PackedSheets& Sheets() {
    static auto* sheets = new PackedSheets;
    return *sheets;
}

std::shared_ptr<PackedSheet> SheetOf(const std::string& name) {
    const std::string path = base::TheFiles().FullPath(name);
    if (!path.ends_with(sheetEnding)) return nullptr;
    std::lock_guard lock(Sheets().mutex);
    std::shared_ptr<PackedSheet>& sheet = Sheets().byPath[path];
    if (!sheet) sheet = std::make_shared<PackedSheet>(name);
    return sheet;
}

}  // namespace

std::string PackedName(const std::string& sheet, const std::string& frame) {
    const auto packed = SheetOf(sheet);
    return packed && packed->Frames().contains(frame) ? sheet + "#" + frame : std::string();
}

bool IsPackedName(const std::string& name) { return name.find(".plist#") != std::string::npos; }

Pixels ReadPacked(const std::string& name) {
    const size_t mark = name.find('#');
    const auto sheet = SheetOf(name.substr(0, mark));
    if (!sheet || !sheet->Frames().contains(name.substr(mark + 1)))
        throw std::runtime_error("there is no picture " + name);
    return sheet->Read(name.substr(mark + 1));
}

std::vector<std::string> PackedFrames(const std::string& sheet) {
    std::vector<std::string> names;
    if (const auto packed = SheetOf(sheet))
        for (const auto& [name, frame] : packed->Frames()) names.push_back(name);
    return names;
}

void ForgetPackedTexture(const std::string& sheet) {
    if (const auto packed = SheetOf(sheet)) packed->ForgetTexture();
}

void ForgetPackedTextures() {
    std::lock_guard lock(Sheets().mutex);
    for (const auto& [path, sheet] : Sheets().byPath) sheet->ForgetTexture();
}

void ForgetPackedSheets() {
    std::lock_guard lock(Sheets().mutex);
    Sheets().byPath.clear();
}

}  // namespace engine

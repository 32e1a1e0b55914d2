// How each type of art and sound is loaded: pictures, sheets and skeletons on the
// loader thread, sounds at once.
#include "base/files.h"
#include "base/log.h"
#include "engine/audio.h"
#include "engine/picture.h"
#include "engine/skeletondata.h"
#include "packages/resource/resource.h"
#include "script/script.h"

using engine::TheAudio;
using engine::ThePictures;

namespace {

class ImageAnalyzer final : public ResAnalyzer {
  public:
    // A missing picture is replaced by a labelled tile and reported once.
    void loadItem(const ResItem& item) override {
        LogLoading("direct load", item);
        ThePictures().Get(item.url);
    }
    void loadItemAsync(const ResItem& item, Kept<void()> loaded) override {
        LogLoading("load", item);
        ThePictures().LoadInBackground(item.url, [url = item.url, loaded = std::move(loaded)](bool found) {
            if (!found) ThePictures().Get(url);
            loaded();
        });
    }
    void unloadRes(const ResItem& item) override { ThePictures().Remove(item.url); }
    void dump() override { printInfo("%s", ThePictures().Describe()); }

  private:
    static void LogLoading(const char* how, const ResItem& item) {
        if (!ThePictures().IsLoaded(item.url))
            printInfo("%s image %s", how, base::TheFiles().FullPath(item.url));
    }
};

// The sheet's pictures are packed when they are loaded, so its texture file isn't needed. An item with the
// name of one of them ("#campaign/504.png") loads only that picture.
class SpriteSheetAnalyzer final : public ResAnalyzer {
  public:
    void loadItem(const ResItem& item) override {
        if (IsSinglePicture(item))
            ThePictures().Get(item.name.substr(1));
        else
            ThePictures().LoadSheet(LocalizedFile(item));
    }
    void loadItemAsync(const ResItem& item, Kept<void()> loaded) override {
        if (IsSinglePicture(item))
            ThePictures().LoadInBackground(item.name.substr(1),
                                           [loaded = std::move(loaded)](bool) { loaded(); });
        else
            ThePictures().LoadSheetInBackground(LocalizedFile(item), std::move(loaded));
    }
    void unloadRes(const ResItem& item) override { ThePictures().RemoveSheet(LocalizedFile(item)); }

  private:
    static bool IsSinglePicture(const ResItem& item) { return item.name.starts_with('#'); }
    static std::string LocalizedFile(const ResItem& item) {
        return base::TheFiles().ExistingVariantOf(item.url);
    }
};

class SkeletonAnalyzer final : public ResAnalyzer {
  public:
    void loadItem(const ResItem& item) override {
        if (auto data = engine::LoadSkeletonData(item.url))
            for (const std::string& sheet : data->sheets) ThePictures().Find(sheet);
    }
    void loadItemAsync(const ResItem& item, Kept<void()> loaded) override {
        engine::LoadSkeletonDataAsync(item.url, [url = item.url, loaded = std::move(loaded)] {
            auto data = engine::LoadSkeletonData(url);
            if (!data) return loaded();
            ThePictures().LoadAll(data->sheets, loaded);
        });
    }
    void unloadRes(const ResItem& item) override {  // the skeleton data is small and stays loaded
        if (auto data = engine::LoadSkeletonData(item.url))
            for (const std::string& sheet : data->sheets) ThePictures().Remove(sheet);
    }
    void dump() override { printInfo("%s", engine::DescribeSkeletonData()); }
};

class SoundAnalyzer final : public ResAnalyzer {
  public:
    void loadItem(const ResItem& item) override {
        if (item.type == RES_TYPE::SE) TheAudio().PreloadEffect(item.url);  // music is streamed
    }
    void loadItemAsync(const ResItem& item, Kept<void()> loaded) override {
        loadItem(item);
        loaded();
    }
    void unloadRes(const ResItem& item) override {
        if (item.type == RES_TYPE::SE) TheAudio().UnloadEffect(item.url);
    }
};

}  // namespace

void ResLoader::SetDefaultAnalyzers() {
    setAnalyzer(RES_TYPE::IMAGE, std::make_shared<ImageAnalyzer>());
    setAnalyzer(RES_TYPE::SHEET, std::make_shared<SpriteSheetAnalyzer>());
    setAnalyzer(RES_TYPE::SKELETON, std::make_shared<SkeletonAnalyzer>());
    auto sound = std::make_shared<SoundAnalyzer>();
    setAnalyzer(RES_TYPE::BGM, sound);
    setAnalyzer(RES_TYPE::SE, sound);
}

void ResLoader::gc() {
    ThePictures().PurgeUnused();
    printInfo("%s", ThePictures().Describe());
    printInfo("scripts hold %d KB", script::MemoryBytes() / 1024);  // after a full garbage collection
}

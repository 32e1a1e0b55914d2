// Pictures by their game names: files ("icon/item/1.png") and frames of sprite sheets ("mainmenu/fnt48.png").
//
// Small pictures share large textures, so that a screen full of them is drawn in few calls.
#pragma once
#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "base/kept.h"
#include "engine/atlas.h"

namespace engine {

class Pictures {
  public:
    // Never null: a missing picture is logged once and shown as a tile with its name.
    PicturePtr Get(const std::string& name);
    PicturePtr Find(const std::string& name);  // null when there is none
    bool Has(const std::string& name) const;  // whether there is a file for it
    bool IsLoaded(const std::string& name) const;
    void LoadInBackground(const std::string& name, Kept<void(bool loaded)> then);
    // Loads several pictures in the background. Calls `then` immediately when all of them are loaded already.
    void LoadAll(const std::vector<std::string>& names, Kept<void()> then);

    // Sprite sheets: "spritesheets/mainmenu.plist" is a folder of pictures, whose frame names are their paths
    // inside it, or a packed sheet (packedsheet.h).
    void LoadSheet(const std::string& name);
    // Calls `then` immediately if the sheet is already loaded.
    void LoadSheetInBackground(const std::string& name, Kept<void()> then);
    std::vector<PicturePtr> PicturesOfSheet(
        // The loaded pictures of a sheet, which stay loaded while the caller keeps them.
        const std::string& name) const;
    bool HasSheet(const std::string& name) const { return sheets_.contains(name); }
    void RemoveSheet(const std::string& name);
    bool HasFrame(const std::string& name) const;

    // The version of a picture to show with a width of this many screen pixels. This is the picture itself,
    // unless it is shown much smaller. Then it is a copy with fewer pixels, because sampling the original
    // would skip pixels and flicker.
    const Picture& VersionForWidth(const Picture& picture, float width);

    void Remove(const std::string& name);
    void PurgeUnused();  // frees pictures and glyphs that nothing shows any more
    void Forget();  // clears the cache when files were replaced; nodes keep the pictures that they show
    std::string Describe() const;

    // True in tests, which draw little: at first only the size of an SVG drawing or a PNG file is read, and
    // its pixels when it is first drawn.
    bool readsWhenDrawn = false;

  private:
    std::string LocalizedName(const std::string& name) const;
    // Calls `read` in the background, then `store` and `then`. If the name is being read already, the request
    // only waits for that result.
    void ReadOnceInBackground(const std::string& name, std::function<void()> read,
                              std::function<void()> store, std::function<void()> then);
    Pixels Read(const std::string& file) const;
    void AddSheet(const std::string& name, const std::vector<std::string>& frames);
    PicturePtr StorePicture(const std::string& name, Pixels image, std::function<Pixels()> source = nullptr);

    std::unordered_map<std::string, PicturePtr> pictures_;
    std::map<std::string, std::set<std::string>> sheets_;
    Atlas atlas_;
    // Callbacks by the name that is being read.
    std::map<std::string, std::vector<std::function<void()>>> waiting_;
};

Pictures& ThePictures();

}  // namespace engine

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

#include "engine/atlas.h"

namespace engine {

class Pictures {
  public:
    // Never null: a missing picture is a labelled tile, reported once.
    PicturePtr Get(const std::string& name);
    PicturePtr Find(const std::string& name);  // null when there is none
    bool Has(const std::string& name) const;   // somebody has drawn or delivered it
    bool IsLoaded(const std::string& name) const;
    void LoadInBackground(const std::string& name, std::function<void(bool loaded)> then);
    void LoadAll(const std::vector<std::string>& names, std::function<void()> then);  // so, too; in this call when all are there

    // Sprite sheets: "spritesheets/mainmenu.plist" is a folder of pictures, whose paths inside it are their frame names, or a packed
    // one (packedsheet.h).
    void LoadSheet(const std::string& name);
    void LoadSheetInBackground(const std::string& name, std::function<void()> then);  // at once when all of it is loaded
    std::vector<PicturePtr> OfSheet(const std::string& name) const;  // those that are loaded; whoever keeps them keeps them loaded
    bool HasSheet(const std::string& name) const { return sheets_.contains(name); }
    void RemoveSheet(const std::string& name);
    bool HasFrame(const std::string& name) const;

    // For a picture that covers this many pixels of the screen from left to right: itself, or a copy with fewer pixels when
    // it is shown much smaller, where sampling would skip pixels and flicker.
    const Picture& Fitting(const Picture& picture, float width);

    void Remove(const std::string& name);
    void PurgeUnused();  // what nothing shows any more, glyphs too
    void Forget();  // their files were replaced: what shows them keeps them
    std::string Describe() const;

    // For tests, which draw little: a drawing's size is known at once, its pixels come when it is first drawn.
    bool readsWhenDrawn = false;

  private:
    std::string Own(const std::string& name) const;
    // One reading serves all who ask for a name while it goes on.
    void ReadOnce(const std::string& name, std::function<void()> read, std::function<void()> store, std::function<void()> then);
    Pixels Read(const std::string& file) const;
    void AddSheet(const std::string& name, const std::vector<std::string>& frames);
    PicturePtr Store(const std::string& name, Pixels image, std::function<Pixels()> source = nullptr);

    std::unordered_map<std::string, PicturePtr> pictures_;
    std::map<std::string, std::set<std::string>> sheets_;
    Atlas atlas_;
    std::map<std::string, std::vector<std::function<void()>>> waiting_;  // by what is being read
};

Pictures& ThePictures();

}  // namespace engine

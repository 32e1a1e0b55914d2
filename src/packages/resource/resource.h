// Art and sound that is loaded before it is shown, and released when it isn't needed any more.
#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "base/kept.h"
#include "script/value.h"

namespace RES_TYPE {
constexpr const char* IMAGE = "image";
constexpr const char* SHEET = "spritesheet";
constexpr const char* SKELETON = "skeleton";
constexpr const char* BGM = "bgmusic";
constexpr const char* SE = "soundeffect";
}  // namespace RES_TYPE

struct ResItem {
    std::string name, type;
    std::string url;       // the picture, frame list, skeleton data or sound
    std::string textures;  // picture files of sheets and skeletons, joined by ","
    std::string atlas;     // atlas file of skeletons
    std::string param;     // free for the caller

    // Converts to and from a script table with these names as keys.
    static ResItem From(const script::Value& value);
    operator script::Value() const;
};
using ResGroup = std::vector<ResItem>;
using ResLoaded = Kept<void(const std::string& name)>;

// Loads and releases items of one type.
class ResAnalyzer {
  public:
    virtual ~ResAnalyzer() = default;
    virtual void loadItem(const ResItem& item) = 0;
    virtual void loadItemAsync(const ResItem& item, Kept<void()> loaded) = 0;
    virtual void unloadRes(const ResItem& item) = 0;
    virtual void dump() {}
};

// The registered items and groups.
class ResConfig {
  public:
    static ResConfig& Instance();  // the `config` of the ResourceManager
    // Registers an item and replaces one of the same name.
    ResItem createCustomItem(const std::string& name, const std::string& type, const std::string& url,
                             const std::string& textures = "", const std::string& atlas = "");
    // Creates an item without registering it.
    ResItem makeCustomItem(const std::string& name, const std::string& type, const std::string& url,
                           const std::string& textures = "", const std::string& atlas = "") const;
    // Registers the items and groups of a JSON file. Existing items aren't replaced. The format is
    // {"resources": [{"name", "type", "url", "textures", "atlas"}], "groups": [{"name", "keys": "a,b"}]}.
    void loadConfig(const std::string& path);
    void parseConfig(const std::string& json, const std::string& path = "resource configuration");

    const ResItem* getResItemInfo(const std::string& name) const;
    // Creates a group from the names of items and other groups. Returns false without names, or if the group
    // exists and `replace` is false.
    bool createGroup(const std::string& name, const std::vector<std::string>& keys, bool replace = false);
    const ResGroup* getGroupByName(const std::string& name) const;
    void removeGroup(const std::string& name) { groups_.erase(name); }
    const std::map<std::string, ResItem>& Items() const { return items_; }
    const std::map<std::string, ResGroup>& Groups() const { return groups_; }

  private:
    std::map<std::string, ResItem> items_;
    std::map<std::string, ResGroup> groups_;
};

// Loads items and counts references for each url.
class ResLoader {
  public:
    static ResLoader& Instance();  // the `loader` of the ResourceManager
    // Sets the analyzer for this type, unless it already has one.
    void setAnalyzer(const std::string& type, std::shared_ptr<ResAnalyzer> analyzer);
    void SetDefaultAnalyzers();  // for all types that the engine supports

    void loadItem(const ResItem& item, bool count = true);
    // Returns false if there is no analyzer for the item's type. If the item is loaded already, `loaded` is
    // called before this returns.
    bool loadItemAsync(const ResItem& item, ResLoaded loaded = nullptr, bool count = true);
    void unloadRes(const ResItem& item);

    using Progress = Kept<void(int completedBefore, int total)>;
    // Calls back with the name once every item has completed.
    void loadGroup(const ResGroup& group, const std::string& name, Progress progress = nullptr,
                   ResLoaded loaded = nullptr, bool count = true);
    void loadGroupSync(const ResGroup& group, bool count = true);
    void unloadGroup(const ResGroup& group);
    int RefCount(const std::string& url) const;
    void gc();
    void dump();

  private:
    std::map<std::string, std::shared_ptr<ResAnalyzer>> analyzers_;
    std::map<std::string, int> refCount_;
};

class ResourceManager {
  public:
    static ResourceManager& Instance();
    ResConfig config;
    ResLoader loader;

    bool hasRes(const std::string& name) const { return config.getResItemInfo(name); }
    // Load a registered item by its name.
    void loadRes(const std::string& name, bool count = true) { loader.loadItem(Item(name), count); }
    void loadResAsync(const std::string& name, ResLoaded loaded = nullptr, bool count = true);
    void loadCustomItem(const ResItem& item, ResLoaded loaded = nullptr, bool count = true);

    void loadGroup(const std::string& name, ResLoaded loaded = nullptr, bool count = true) {
        loadGroupProgress(name, nullptr, std::move(loaded), count);
    }
    void loadGroupProgress(const std::string& name, ResLoader::Progress progress, ResLoaded loaded = nullptr,
                           bool count = true) {
        loader.loadGroup(Group(name), name, std::move(progress), std::move(loaded), count);
    }
    void loadGroupSync(const std::string& name, bool count = true) {
        loader.loadGroupSync(Group(name), count);
    }

    // Releases one reference of every item of the group, of the item, or of the picture with this path.
    void unloadRes(const std::string& name);
    void unloadResAll();  // releases one reference of every group's items, then of every registered item

  private:
    const ResItem& Item(const std::string& name) const;
    const ResGroup& Group(const std::string& name) const;
};

inline ResourceManager& RES = ResourceManager::Instance();

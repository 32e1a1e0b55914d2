// One part of a building. Show() replaces all items of the part at once. Items that the new look also
// contains keep their nodes.
#pragma once
#include <map>

#include "engine/node.h"
#include "packages/resource/resource.h"
#include "rules/world/mapconfig.h"

struct LookItem {
    enum Kind { Picture, Skeleton, Particles } kind;
    std::string file;  // name of a picture or particle effect, or folder of a skeleton
    std::string animation;  // the skeleton's animation
    bool Exists() const;
    // Returns the resource that must be loaded before the item is shown. Returns no value if it is loaded
    // already, or if showing the item loads it.
    std::optional<ResItem> ResourceToLoad() const;

    // Tags are e.g. "particles/secret.particle" or "skeleton/x.skeleton@idle".
    static std::optional<LookItem> FromTag(const std::string& tag);
};
using LookItems = std::vector<LookItem>;
LookItems ItemsOf(const BuildingPart::Look& look, bool withPicture = true);

class LookNode final : public engine::Node {
  public:
    struct Places {
        engine::Vec2 foot, particles;
        bool isFlip = false;
    };
    explicit LookNode(const Places& places) : places_(places) { SetCascadeOpacity(true); }
    void Show(const LookItems& items);

  private:
    engine::NodePtr Make(const LookItem& item);
    Places places_;
    std::map<std::string, engine::NodePtr> shown_;  // by file
};

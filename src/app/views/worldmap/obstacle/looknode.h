// One part of a building. What it shows changes as a whole; what the next look has too stays as it is.
#pragma once
#include <map>

#include "engine/node.h"
#include "packages/resource/resource.h"
#include "rules/world/mapconfig.h"

struct LookItem {
    enum Kind { Picture, Skeleton, Particles } kind;
    std::string file;       // a picture's or a particle effect's name, a skeleton's folder
    std::string animation;  // of the skeleton
    bool Exists() const;
    std::optional<ResItem> ToLoad() const;  // none for what is there, or comes when it is shown

    // "particles/secret.particle", "skeleton/x.skeleton@idle"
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

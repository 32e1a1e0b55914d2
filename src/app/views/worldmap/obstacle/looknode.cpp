#include "app/views/worldmap/obstacle/looknode.h"

#include "app/controls/portraitutil.h"
#include "base/files.h"
#include "engine/image.h"
#include "engine/particles.h"
#include "engine/picture.h"

using namespace engine;

bool LookItem::Exists() const {
    if (kind == Picture && ThePictures().HasFrame(file)) return true;
    return base::TheFiles().Exists(kind == Skeleton ? file + "/skeleton.json" : file);
}

std::optional<ResItem> LookItem::ResourceToLoad() const {
    if (!Exists() || kind == Particles || ThePictures().IsLoaded(file)) return {};
    if (kind == Picture) return RES.config.makeCustomItem(file, RES_TYPE::IMAGE, file);
    return RES.config.makeCustomItem(file, RES_TYPE::SKELETON, file + "/skeleton.json",
                                     file + "/skeleton.png", file + "/skeleton.atlas");
}

std::optional<LookItem> LookItem::FromTag(const std::string& tag) {
    const size_t at = std::min(tag.find('@'), tag.size()), dot = tag.rfind('.', at);
    if (dot == std::string::npos) return {};
    const std::string path = tag.substr(0, dot), kind = tag.substr(dot + 1, at - dot - 1);
    if (kind == "png" || kind == "jpg") return LookItem{Picture, tag.substr(0, at), ""};
    if (kind == "particle") return LookItem{Particles, path + ".plist", ""};
    if (kind == "skeleton")
        return LookItem{Skeleton, path, at < tag.size() ? tag.substr(at + 1) : "animation"};
    return {};
}

LookItems ItemsOf(const BuildingPart::Look& look, bool withPicture) {
    LookItems items;
    auto addIfThere = [&](const LookItem& item) {
        if (item.Exists()) items.push_back(item);
    };
    if (!look.image.empty()) {
        if (withPicture) items.push_back({LookItem::Picture, look.image, ""});
        addIfThere({LookItem::Skeleton, look.image.substr(0, look.image.rfind('.')), "animation"});
    }
    for (const std::string& spine : look.spines) {
        const size_t at = spine.find('@');
        addIfThere({LookItem::Skeleton, spine.substr(0, at),
                    at == std::string::npos ? "animation" : spine.substr(at + 1)});
    }
    for (const std::string& effect : look.particles)
        addIfThere({LookItem::Particles, effect.ends_with(".plist") ? effect : effect + ".plist", ""});
    for (const std::string& tag : look.shows)
        if (const auto item = LookItem::FromTag(tag)) items.push_back(*item);
    return items;
}

NodePtr LookNode::Make(const LookItem& item) {
    if (item.kind == LookItem::Skeleton) {
        auto skeleton = SetSimpleSkeleton(*this, item.file);
        skeleton->Play(item.animation, true);
        skeleton->SetPosition(places_.foot);
        return skeleton;
    }
    NodePtr node;
    if (item.kind == LookItem::Particles) {
        node = New<Particles>(item.file);
        node->SetPosition(places_.particles);
    } else {
        node = New<Image>(item.file);
        node->SetAnchor({places_.isFlip ? 1.f : 0.f, 0});
        node->SetScale(places_.isFlip ? -1 : 1, 1);
    }
    return node;
}

void LookNode::Show(const LookItems& items) {
    std::map<std::string, NodePtr> former = std::exchange(shown_, {});
    int z = 0;
    for (const LookItem& item : items) {
        if (!item.Exists()) continue;
        NodePtr& node = shown_[item.file];
        if (const auto known = former.find(item.file); known != former.end()) {
            node = std::move(known->second);
            former.erase(known);
            auto* figure = dynamic_cast<Skeleton*>(node.get());
            if (figure && figure->PlayingAnimation() != item.animation) figure->Play(item.animation, true);
        } else if (!node) {
            node = Make(item);
            if (!node->Parent()) AddChild(node);
        }
        node->SetZ(z++);
    }
    for (const auto& [file, node] : former) node->RemoveFromParent();
}

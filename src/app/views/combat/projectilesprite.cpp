#include "app/views/combat/projectilesprite.h"

#include "app/controls/portraitutil.h"
#include "app/views/combat/battleeffect.h"
#include "base/files.h"
#include "base/log.h"

ProjectileSprite::ProjectileSprite(int resid) {
    const std::string path = "projectile/" + std::to_string(resid);
    if (base::TheFiles().Exists(path + ".png")) {
        auto picture = engine::New<engine::Node>();
        AddChild(picture);
        SetIcon(*picture, path + ".png", {.ext = "", .exact = true});
    } else if (IsSkeletonExist(path)) {
        const SkeletonPtr skeleton = NewSkeleton(path);
        skeleton->Play("effect", true);
        AddChild(skeleton);
    } else {
        printFlaw("can't find resource for projectile %.1f", static_cast<double>(resid));
    }
}

void PauseTree(engine::Node& node, bool held) {
    held ? node.Pause() : node.Resume();
    for (const engine::NodePtr& child : node.Children()) PauseTree(*child, held);
}

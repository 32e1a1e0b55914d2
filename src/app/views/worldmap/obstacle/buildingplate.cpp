// The plate under a building: its name and mark, the countdown of a dead monster, the progress of a
// gathering.
#include "app/controls/app.h"
#include "app/controls/portraitutil.h"
#include "app/controls/timeutil.h"
#include "app/views/worldmap/obstacle/building.h"
#include "config/lands.h"
#include "engine/loadingbar.h"
#include "engine/particles.h"
#include "record/world.h"
#include "rules/army/soldiermanager.h"
#include "rules/clock/servertime.h"
#include "rules/economy/currencytypes.h"
#include "rules/hero/heromanager.h"
#include "rules/tables/localization.h"
#include "rules/world/bootcamp.h"
#include "rules/world/buildingmanager.h"
#include "rules/world/guards.h"
#include "rules/world/respoint.h"

using namespace engine;

namespace {
constexpr int plateZ = 2;
}

Vec2 Building::TitlePoint() const {
    const Rect box = entry_.HintBox();
    return Vec2{box.x + box.width / 2, box.y + box.height / 2} + entry_.titleOffset;
}

std::string Building::TitleIcon() const {
    if (type_ == "respoint") {
        const config::field point = ResPoints().GetResPointTmpl(tmpl_.param());
        return point ? CurrencyIcon(point.yieldType()) : "";
    }
    if (type_ == "bootcamp") {
        const config::camp camp = BootCamps().GetBootCampTmpl(tmpl_.param());
        const auto soldier = camp ? Soldiers().GetSoldierTemplate(camp.soldierTmplId()) : nullptr;
        return soldier ? "head/" + soldier.resid() : "";
    }
    return type_ == "brush" || type_ == "monster" ? "other/battle" : "";
}

void Building::UpdateTitle() {
    if (!tmpl_) return;
    if (!title_) {
        title_ = AppStatic->createViewAs<BuildingTitle>("worldmap.buildingtitle");
        title_->SetPosition(TitlePoint());
        AddChild(title_, plateZ);
    }
    const std::string name = tmpl_.name() == "0" ? "" : tmpl_.name();
    const bool isHeld = Buildings().IsBuildingOccupied(entry_.id);
    std::string mark;
    if (isHeld && type_ == "respoint") mark = "已占";
    if (isHeld && type_ == "attrschool" && GetManager<HeroManager>().HasVisitAttrSchool(tmpl_.param()))
        mark = "已学";
    title_->SetName(name, name.empty() ? "" : mark);
    title_->SetIcon(isHeld ? TitleIcon() : "");
    title_->SetGray(!isHeld);
    if (type_ == "respoint" && !gather_) {
        gather_ = AppStatic->createView("worldmap.ui.uigatherbar", entry_.id, title_);
        gather_->SetPosition(TitlePoint());
        AddChild(gather_, plateZ);
    }
    title_->SetVisible(true);
    if (type_ == "monster") UpdateMonster();
    if (hidesTitle_) title_->SetVisible(false);
}

void Building::UpdateMonster() {
    const auto record = OneRecord<record::mapMonster>({.tmplId = entry_.id});
    const int64_t rises = record ? record->deadTime() : 0;
    const bool isDead = IsInFuture(rises);
    auto plate = [this](const char* layout, Vec2 place) {
        ViewPtr view = AppStatic->createView("base.view.uiemptyview", layout);
        view->SetPosition(place);
        AddChild(view, plateZ);
        return view;
    };
    if (isDead) {
        if (!countdown_) {
            countdown_ = plate("ui/worldmap/map_monster.csb", TitlePoint());
            ::SetIcon(countdown_->Part("ndIcon"), "other/battle");
        }
        const auto bar = countdown_->Part<LoadingBar>("timeBar").Self<LoadingBar>();
        const int64_t period = std::max<int64_t>(1, MonsterRest(tmpl_, record->deadCount()));
        SetTimeCountDown(countdown_->Part("lbTime"), {}, rises, nullptr, [bar, period](int64_t left) {
            bar->SetPercent(static_cast<float>(100 - 100 * left / period));
        });
    }
    title_->SetVisible(!isDead);
    if (countdown_) countdown_->SetVisible(isDead);
    const bool isFirst = !record && tmpl_.Has("firstDropList");
    if (isFirst && !firstKill_)
        firstKill_ = plate("ui/worldmap/map_monster_first.csb", TitlePoint() - Vec2{0, entry_.titleOffset.y});
    if (!isFirst && firstKill_) std::exchange(firstKill_, nullptr)->RemoveFromParent();
}

// ---- the effect after it has been taken

Vec2 Building::GetTitleIconPos() const {
    constexpr float besideName = 86;
    return ToWorld(TitlePoint() - Vec2{besideName, 0});
}

void Building::PlayOccupyEffect() {
    auto skeleton = SetSimpleSkeleton(*this, "skeleton/ui/capture");
    skeleton->SetPosition(entry_.hintposB);
    std::vector<std::shared_ptr<Particles>> sparks;
    for (const char* bone : {"anchorl", "anchorr"}) {
        auto spark = New<Particles>("particles/capture.plist");
        spark->Stop();
        spark->SetPosition(skeleton->BonePosition(bone));
        spark->SetScale(sparks.empty() ? -1 : 1, 1);
        skeleton->AddChild(spark);
        sparks.push_back(spark);
    }
    skeleton->SetEventHandler([sparks](const SkeletonEvent& event) {
        if (event.name == "play")
            for (const auto& spark : sparks) spark->Start();
    });
    skeleton->SetCompleteHandler(
        [skeleton = skeleton.get()](const SkeletonEvent&) { skeleton->RemoveFromParent(); });
    skeleton->Play("animation");
}

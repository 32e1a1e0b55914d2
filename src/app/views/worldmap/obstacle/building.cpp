#include "app/views/worldmap/obstacle/building.h"

#include "app/controls/keepcurrent.h"
#include "app/controls/timelineutil.h"
#include "app/models/mapnews.h"
#include "app/views/worldmap/groundlayer.h"
#include "app/views/worldmap/mapscene.h"
#include "app/views/worldmap/ui/buildingpicture.h"
#include "base/log.h"
#include "config/lands.h"
#include "engine/action.h"
#include "engine/touch.h"
#include "packages/mvc/viewresource.h"
#include "packages/resource/resource.h"
#include "record/world.h"
#include "rules/clock/servertime.h"
#include "rules/world/buildingmanager.h"
#include "rules/world/mapmanager.h"

using namespace engine;

Building::Building(GroundLayer& ground, const BuildEntry& entry)
    : ground_(ground), entry_(entry), hidesTitle_(entry.hidetitle) {
    const float height = ground.GetSize().height;
    SetPosition(entry.position);
    SetZ(entry.order.At(height, entry.position.y + entry.anchorPoint.y));
    SetCascadeOpacity(true);
    // Which of the building's pictures exist is only known after the sheets have been loaded.
    ViewResLoader.LoadViewRes(*this, MapSheets(ground.scene.m_nMapId), nullptr, WeakCallback([this] {
        // Spread over several frames, since an area creates many buildings at once.
        DelayCallQueue(WeakCallback([this] { init(); }));
    }));
}

void Building::init() {
    isReady_ = true;
    tmpl_ = Buildings().GetBuildingTmpl(entry_.id);
    type_ = tmpl_.buildingtype();
    AddParts();
    AddOwnEffect();
    sky_ = AddAnimations(entry_.skyAnima, *ground_.scene.upGroundNode, entry_.position + entry_.hintposT);
    shade_ = AddAnimations(entry_.groundAnima, *ground_.scene.downGroundNode,
                           entry_.position + entry_.anchorPoint);
    registerTouch();
    LoadArt();
}

// Loads what the map's sheets don't contain in the background, since many buildings come into sight during a
// walk.
void Building::LoadArt() {
    ResGroup art;
    for (const Part& part : parts_)
        for (const LookItems& look : part.looks)
            for (const LookItem& item : look)
                if (const auto needed = item.ResourceToLoad()) art.push_back(*needed);
    OnCleanup([art] { RES.loader.unloadGroup(art); });
    RES.loader.loadGroup(art, "building_" + std::to_string(entry_.id), nullptr,
                         WeakCallback([this](const std::string&) { UpdateDisplay(); }));
}

void Building::AddParts() {
    const LookNode::Places places{entry_.anchorPoint, ParticlesPlace(), entry_.isFlip};
    for (const BuildingPart& source : entry_.parts) {
        Part part;
        part.node = New<LookNode>(places);
        part.node->SetPosition(entry_.position + source.offset);
        ground_.AddChild(part.node, source.order.At(ground_.GetSize().height, entry_.position.y));
        part.looks[Normal] = ItemsOf(source.normal, !source.hidesImage);
        part.looks[Occupied] = source.occupied.image.empty() ? part.looks[Normal] : ItemsOf(source.occupied);
        if (!source.opened.image.empty()) part.looks[Opened] = ItemsOf(source.opened);
        amounts_[Normal] += static_cast<int>(part.looks[Normal].size());
        if (!source.occupied.image.empty())
            amounts_[Occupied] += static_cast<int>(part.looks[Occupied].size());
        amounts_[Opened] += static_cast<int>(part.looks[Opened].size());
        for (const LookItems& look : part.looks)
            for (const LookItem& item : look)
                if (!item.Exists()) printFlaw("building %d show url %s not exist", entry_.id, item.file);
        parts_.push_back(std::move(part));
    }
}

Vec2 Building::ParticlesPlace() const { return {entry_.HintBox().width / 2, entry_.hintposB.y + 64}; }

void Building::AddOwnEffect() {
    std::string tag = entry_.partical;
    if (tag.empty() && type_ == "secretdoor") tag = "particles/secret.particle";
    const auto item = LookItem::FromTag(tag);
    if (!item) return;
    ownNode_ = New<LookNode>(LookNode::Places{entry_.anchorPoint, ParticlesPlace(), false});
    AddChild(ownNode_);
    for (int look : {Normal, Occupied, Opened})
        if (amounts_[look] > 0) own_[look] = {*item};
}

// The name "ui3" stands for the layout "ui/worldmap/map_building_anima_3.csb".
NodePtr Building::AddAnimations(const std::vector<std::string>& names, Node& layer, Vec2 place) {
    if (names.empty()) return nullptr;
    auto holder = New<Node>();
    holder->SetPosition(place);
    holder->SetVisible(false);
    for (const std::string& name : names) {
        if (!name.starts_with("ui")) continue;
        ViewPtr view = AppStatic->createView("base.view.uiemptyview",
                                             "ui/worldmap/map_building_anima_" + name.substr(2) + ".csb");
        view->SetName(name);
        holder->AddChild(view);
        PlayTimeline(*view, "anima");
    }
    layer.AddChild(holder, 2);
    return holder;
}

Rect Building::HintBox() const {
    const Rect box = entry_.HintBox();
    return {entry_.position.x + box.x, entry_.position.y + box.y, box.width, box.height};
}

void Building::registerTouch() {
    constexpr float tapDistance = 10;
    if (type_ == "simple" || type_.empty()) return;
    const Rect box = entry_.HintBox();
    tapArea_ = New<Node>();
    tapArea_->SetAnchor({0, 0});
    tapArea_->SetPosition(box.x, box.y);
    tapArea_->SetSize({box.width, box.height});
    AddChild(tapArea_);
    auto isTap = std::make_shared<bool>(false);
    tapArea_->ListenTouch({[this, isTap](const Touch& touch) {
                               if (disappears_.value_or(false)) return false;
                               if (isOpen_ && (type_ != "transfer" || amounts_[*look_] == 0)) return false;
                               return *isTap = tapArea_->ContainsPoint(touch.position);
                           },
                           [isTap](const Touch& touch) {
                               if (touch.position.Distance(touch.start) > tapDistance) *isTap = false;
                           },
                           [this, isTap](const Touch&) {
                               if (std::exchange(*isTap, false) && !ground_.scene.Camera().m_bTouchMoved)
                                   OpenHint();
                               return false;
                           }});
}

// ---- appearance

void Building::UpdateDisplay() {
    const KeepCurrent kept(*this, [this] { UpdateDisplay(); });
    Look look = Normal;
    bool isOpen = tmpl_.isOpen() == 1;
    if (const auto record = BuildingManager::Find(entry_.id)) {
        if (record->status() & BUILDING_STATUS::OCCUPIED) look = Occupied;
        isOpen = record->status() & BUILDING_STATUS::OPENED;
    } else if (type_ == "monster") {
        const auto monster = OneRecord<record::mapMonster>({.tmplId = entry_.id});
        isOpen = isOpen || (monster && IsInFuture(monster->deadTime()));
    }
    if (isOpen) {
        if (!disappears_) {
            disappears_ = MapNews().PopBuildingOpen(entry_.id) && amounts_[Opened] == 0;
            if (*disappears_) FadeAway();
        }
        if (!*disappears_) look = Opened;
    }
    if (look_ == look) return UpdateTitle();
    isOpen_ = isOpen;
    ShowLook(look);
}

void Building::ShowLook(Look look) {
    look_ = look;
    for (const Part& part : parts_) part.node->Show(part.looks[look]);
    if (ownNode_) ownNode_->Show(own_[look]);
    hidesTitle_ = entry_.hidetitle || (isOpen_ && amounts_[look] == 0);
    UpdateTitle();
    if (sky_) {
        sky_->SetVisible(amounts_[look] > 0);
        if (const NodePtr first = sky_->ChildByName("ui1"))
            first->SetVisible(!Buildings().IsBuildingOccupied(entry_.id));
    }
    if (shade_) shade_->SetVisible(amounts_[look] > 0);
}

void Building::FadeAway() {
    constexpr double third = 1 / 3.0;
    auto fade = [] {
        return std::vector<ActionPtr>{FadeTo(third, 178), FadeTo(third, 255), FadeTo(2 * third, 0)};
    };
    for (const Part& part : parts_) part.node->Run(Sequence(fade()));
    std::vector<ActionPtr> own = fade();
    own.push_back(Call([this] {
        disappears_ = false;
        UpdateDisplay();
    }));
    Run(Sequence(std::move(own)));
}

void Building::changeVisible(bool visible) {
    SetVisible(visible);
    for (const Part& part : parts_) part.node->SetVisible(visible);
    const bool shows = visible && look_ && amounts_[*look_] > 0;
    if (shade_) shade_->SetVisible(shows);
    if (sky_) sky_->SetVisible(shows);
}

void Building::doDestroy() {
    for (const Part& part : parts_) part.node->RemoveFromParent();
    for (const NodePtr& node : {sky_, shade_})
        if (node) node->RemoveFromParent();
    RemoveFromParent();
}

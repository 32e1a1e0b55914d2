#include "app/views/campaignmap/barriershow.h"

#include "app/controls/askserver.h"
#include "app/controls/listening.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/popup.h"
#include "app/models/campaignmap/campaigncourse.h"
#include "app/views/campaignmap/campaignmap.h"
#include "app/views/campaignmap/citynodes.h"
#include "app/views/campaignmap/warclouds.h"
#include "engine/action.h"
#include "message/warmap.h"
#include "record/warmap.h"
#include "rules/records/playerdatamgr.h"
#include "rules/war/campaignmapmgr.h"

using namespace engine;

namespace {

void BlinkAway(Node& node, std::function<void()> then) {
    constexpr double step = 1 / 3.0;
    node.SetCascadeOpacity(true);
    node.Run(Sequence({FadeTo(step, 66), FadeTo(step, 255), FadeTo(step, 66), FadeTo(step, 255),
                       FadeTo(step, 0), Call(std::move(then)), RemoveSelf()}));
}

}  // namespace

BarrierShow::BarrierShow(CampaignMap& map) : map_(map) {
    ListenPlayerDataChange(map, {"warpathbreak"}, [this] { RequestScreen(); });
    RequestScreen();
}

void BarrierShow::RequestScreen() {
    ShowWhenScreenIsFree(ScreenPriority::News, map_, [this] { StartNextBarrier(); });
}

bool BarrierShow::StartNextBarrier() {
    opening_ = Campaign().PathBreakOpeningFront();
    if (!opening_) return false;
    const WarMapConfig::Barrier* barrier = War().GetWarPathBreakTmpl(opening_->pathKey());
    if (!barrier) {  // the barrier belongs to another map
        Campaign().PathBreakOpeningPop();
        return StartNextBarrier();
    }
    flight_.emplace(map_);
    const CameraViewPort home = map_.Camera().Current();
    map_.Camera().MoveCameraViewPort({barrier->pos, home.scale},
                                     map_.WeakCallback([this, barrier, home] { Open(*barrier, home); }));
    return true;
}

void BarrierShow::Open(const WarMapConfig::Barrier& barrier, const CameraViewPort& home) {
    const WarPlace* place = map_.Nodes().Find(WarNode::Barrier, barrier.tmplKey);
    PlayerDataMgr& data = GetManager<PlayerDataMgr>();
    data.PauseAutoNotify();  // keeps the clouds until the barrier has disappeared
    opening_->Set({.newOpen = 0});
    data.ResumeAutoNotify();
    if (!place) return RemoveClouds(home);
    if (UICampaignCity* standing = map_.Nodes().FindShownNode(*place)) standing->SetVisible(false);
    const auto node = map_.Nodes().Create(WarNode::Barrier);
    map_.nodeUi->AddChild(node, static_cast<int>(-place->pos.y));
    node->SetPosition(place->pos);
    node->onUpdate(*place);
    node->UpdateScale(map_.Camera().Current().scale);
    BlinkAway(*node, map_.WeakCallback([this, home] { RemoveClouds(home); }));
}

void BarrierShow::RemoveClouds(const CameraViewPort& home) {
    const WarClouds::Open before = map_.Clouds().OpenGroups();
    TellServer(request::War_PathBreakOpenAnima{.warpathbreakId = opening_->dataId()});
    Campaign().PathBreakOpeningPop();
    DispatchPlayerDataChangeImmediately("warpathbreak");  // updates the barriers, then the clouds
    const NodePtr gone = map_.Clouds().CopyOpenedClouds(before);
    if (!gone) return FlyBack(home);
    map_.nodeCloud->AddChild(gone);
    BlinkAway(*gone, map_.WeakCallback([this, home] { FlyBack(home); }));
}

void BarrierShow::FlyBack(const CameraViewPort& home) {
    map_.Camera().MoveCameraViewPort(home, map_.WeakCallback([this] {
        opening_ = nullptr;
        if (!StartNextBarrier()) flight_.reset();
    }));
}

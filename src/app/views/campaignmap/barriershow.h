// Animation for an opened barrier: the camera moves to the barrier, which blinks and disappears. Then the
// clouds behind it disappear.
#pragma once
#include "app/controls/screenturn.h"
#include "record/names/warmap.h"
#include "rules/records/records.h"
#include "rules/war/warmapconfig.h"

class CampaignMap;
struct CameraViewPort;

class BarrierShow {
  public:
    explicit BarrierShow(CampaignMap& map);

  private:
    void RequestScreen();
    bool StartNextBarrier();
    void Open(const WarMapConfig::Barrier& barrier, const CameraViewPort& home);
    void RemoveClouds(const CameraViewPort& home);
    void FlyBack(const CameraViewPort& home);

    CampaignMap& map_;
    PtrTo<record::warpathbreak> opening_;  // the opening that is currently shown
    std::optional<ScreenLock> flight_;
};

// Shows how a barrier has fallen: the camera flies there, the barrier blinks away, then the clouds behind it.
#pragma once
#include "app/controls/screenturn.h"
#include "rules/records/records.h"
#include "rules/war/warmapconfig.h"

class CampaignMap;
struct CameraViewPort;

class BarrierShow {
  public:
    explicit BarrierShow(CampaignMap& map);

  private:
    void Ask();
    bool StartNext();
    void Open(const WarMapConfig::Barrier& barrier, const CameraViewPort& home);
    void Clear(const CameraViewPort& home);
    void FlyBack(const CameraViewPort& home);

    CampaignMap& map_;
    RecordPtr opening_;  // that shows now
    std::optional<TakenScreen> flight_;
};

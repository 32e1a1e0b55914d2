#pragma once
#include <deque>
#include <string>

#include "app/controls/mapcamera.h"

class GroundLayer;

// Keeps the treasure boxes near the camera on the map: a few are looked at every now and then.
class TreasureSight {
  public:
    explicit TreasureSight(GroundLayer& ground) : ground_(ground) {}
    void Update(double elapsed, const CameraViewPort& camera);
    void LookAgain() { isOld_ = true; }  // some were taken

  private:
    void Look(const std::string& key, const CameraViewPort& camera);

    GroundLayer& ground_;
    std::deque<std::string> waiting_;
    engine::Vec2 seenFrom_;
    double waited_ = 1;
    bool isOld_ = true;
};

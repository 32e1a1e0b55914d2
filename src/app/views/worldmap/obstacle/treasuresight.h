#pragma once
#include <deque>
#include <string>

#include "app/controls/mapcamera.h"

class GroundLayer;

// Shows the treasure boxes near the camera. When the camera has moved, all boxes of the map are checked, a
// few at a time.
class TreasureSight {
  public:
    explicit TreasureSight(GroundLayer& ground) : ground_(ground) {}
    void Update(double elapsed, const CameraViewPort& camera);
    void MarkOutdated() { isOutdated_ = true; }  // call after boxes were taken

  private:
    void UpdateTreasure(const std::string& key, const CameraViewPort& camera);

    GroundLayer& ground_;
    std::deque<std::string> waiting_;
    engine::Vec2 seenFrom_;
    double waited_ = 1;
    bool isOutdated_ = true;
};

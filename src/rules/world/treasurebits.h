// Which treasure boxes of a map the player has taken: a bit for each in the map's "mapOpen" record, 31 to a
// field.
#pragma once
#include <string>

#include "rules/records/records.h"

class TreasureBoxId {
  public:
    explicit TreasureBoxId(int64_t id) : id_(id) {}
    int64_t MapId() const { return id_ / 1000; }
    std::string Field() const { return "treasure" + std::to_string((Number() - 1) / 31 + 1); }
    int64_t Mask() const { return int64_t{1} << (Number() - 1) % 31; }
    bool IsThere() const;   // the map is open and the box not taken
    void SetTaken() const;  // in the client's copy, ahead of the server's

  private:
    int64_t Number() const { return std::max<int64_t>(1, id_ % 1000); }
    RecordPtr Map() const { return OneRecord("mapOpen", {{"mapId", MapId()}}); }
    int64_t id_;
};

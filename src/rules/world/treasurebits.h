// Tells which treasure boxes of a map the player has taken. Each box has one bit in the map's "mapOpen"
// record, with 31 bits per field.
#pragma once
#include <string>

#include "record/world.h"
#include "rules/records/records.h"

class TreasureBoxId {
  public:
    explicit TreasureBoxId(int64_t id) : id_(id) {}
    int64_t MapId() const { return id_ / 1000; }
    std::string Field() const { return "treasure" + std::to_string((Number() - 1) / 31 + 1); }
    int64_t Mask() const { return int64_t{1} << (Number() - 1) % 31; }
    bool IsThere() const;   // true if the map is open and the box hasn't been taken
    void SetTaken() const;  // sets it in the client's copy, before the server does

  private:
    int64_t Number() const { return std::max<int64_t>(1, id_ % 1000); }
    PtrTo<record::mapOpen> Map() const { return OneRecord<record::mapOpen>({.mapId = MapId()}); }
    int64_t id_;
};

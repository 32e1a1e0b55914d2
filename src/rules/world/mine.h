// Mines on the world maps. Their stock regenerates.
#pragma once
#include <optional>

#include "config/lands.h"
#include "record/names/world.h"
#include "rules/records/records.h"
#include "rules/tables/config.h"

class MineManager final : public ManagerBase {
  public:
    ConfigTable<config::mine> GetMineTmpl(int64_t building) { return ConfigList<config::mine>(building); }
    struct Stock {
        std::string currency;
        int64_t amount;
    };
    std::optional<Stock> IsMineCollectable(int64_t building);  // nothing if the mine is empty
    struct MineState {
        PtrTo<record::ore> record;
        config::mine row;
        int64_t refills, amount;
    };
    std::optional<MineState> CurrentState(int64_t building);
};

inline MineManager& Mines() { return GetManager<MineManager>(); }

// The abyss: tiers that are unlocked by the war's level. Each tier has several guarded layers. The server
// keeps the player's progress.
#pragma once
#include "config/arena.h"
#include "record/modes.h"
#include "rules/records/records.h"
#include "rules/tables/config.h"

class AbyssMgr final : public ManagerBase {
  public:
    config::abyss getTmpl(int64_t tier) { return Config<config::abyss>().Sub(tier); }
    // Rows by layer, starting at 1.
    ConfigTable<config::abysslayer> getLayerTmpl(int64_t tier) {
        return ConfigList<config::abysslayer>(tier);
    }

    struct Tier {
        config::abyss tmpl;
        ConfigTable<config::abysslayer> layerTmpl;
        PtrTo<record::abyss> data;  // null if the player hasn't begun the tier
        bool IsCleared() const { return data && data->layer() == 0; }
        // The next layer to fight; one above the last layer if the tier is cleared.
        int64_t CurrentLayer() const;
        operator script::Value() const;
    };
    Tier GetTier(int64_t tier);
    std::vector<Tier> getAbyssList();

    struct Lock {
        bool locked;
        int64_t warLevel;  // war level of the current season; 0 if there is none
        operator script::Results() const { return {locked, warLevel}; }
    };
    Lock isLocked(int64_t tier);
    std::string WarLevelName(int64_t tier);  // name of the war level that unlocks the tier

    struct Layer {
        config::abysslayer tmpl;
        config::abyss abyssTmpl;
        int64_t currentLayer;
        operator script::Value() const;
    };
    std::vector<Layer> getLayerList(int64_t tier);  // deepest layer first

    bool IsOpening();
    bool IsHaveDot() const { return false; }

    const script::Methods* ScriptMethods() const override;
};

inline AbyssMgr& Abyss() { return GetManager<AbyssMgr>(); }

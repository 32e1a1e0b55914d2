// The abyss: tiers that open with the war's level, each a stack of guarded layers. The server keeps how deep
// the player is.
#pragma once
#include "rules/records/records.h"
#include "rules/tables/config.h"

class AbyssMgr final : public ManagerBase {
  public:
    script::Table getTmpl(int64_t tier) { return Config("abyss/abyss").Sub(tier); }
    script::Table getLayerTmpl(int64_t tier) {
        return Config("abyss/abysslayer", tier);
    }  // rows by layer, from 1

    struct Tier {
        script::Table tmpl, layerTmpl;
        RecordPtr data;  // none: not begun
        bool IsCleared() const { return data && data->Int("layer") == 0; }
        int64_t CurrentLayer() const;  // to fight next; below the last one when the tier is cleared
        operator script::Value() const;
    };
    Tier GetTier(int64_t tier);
    std::vector<Tier> getAbyssList();

    struct Lock {
        bool locked;
        int64_t warLevel;  // of the season that runs; 0: none does
        operator script::Results() const { return {locked, warLevel}; }
    };
    Lock isLocked(int64_t tier);
    std::string WarLevelName(int64_t tier);  // of the season that opens it

    struct Layer {
        script::Table tmpl, abyssTmpl;
        int64_t currentLayer;
        operator script::Value() const;
    };
    std::vector<Layer> getLayerList(int64_t tier);  // the deepest first

    bool IsOpening();
    bool IsHaveDot() const { return false; }

    const script::Methods* ScriptMethods() const override;
};

inline AbyssMgr& Abyss() { return GetManager<AbyssMgr>(); }

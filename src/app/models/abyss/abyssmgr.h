// The abyss: tiers that open with the war's level, each a stack of guarded layers. The server keeps how deep
// the player is; this tells it and sets up the battle of a layer.
#pragma once
#include "app/models/combat/modebattle.h"

class AbyssMgr final : public ManagerBase {
  public:
    script::Table getTmpl(int64_t tier) { return tiers_.Get().Sub(tier); }
    script::Table getLayerTmpl(int64_t tier) { return layers_.Get(tier); }  // rows by layer, from 1

    struct Tier {
        script::Table tmpl, layerTmpl;
        RecordPtr data;  // none: not begun
        bool IsCleared() const { return data && data->Int("layer") == 0; }
        int64_t CurrentLayer() const;  // to fight next; below the last one when the tier is cleared
    };
    Tier GetTier(int64_t tier);
    std::vector<Tier> getAbyssList();

    struct Lock {
        bool locked;
        int64_t warLevel;  // of the season that runs; 0: none does
    };
    Lock isLocked(int64_t tier);
    std::string WarLevelName(int64_t tier);  // of the season that opens it

    struct Layer {
        script::Table tmpl, abyssTmpl;
        int64_t currentLayer;
    };
    std::vector<Layer> getLayerList(int64_t tier);  // the deepest first

    // What the screen of layers shows.
    void setCurrentAbyss(int64_t tier) { currentAbyssID_ = tier; }
    int64_t getCurrentAbyss() const { return currentAbyssID_; }
    int64_t getCurrentLayer() { return currentAbyssID_ ? GetTier(currentAbyssID_).CurrentLayer() : 1; }
    void setAlreadyAnime(bool done) { alreadyAnime_ = done; }
    bool getAlreadyAnime() const { return alreadyAnime_; }

    bool IsOpening();
    bool IsHaveDot() const { return false; }

    void battlePrepare(TeamInfoList guards, const script::Table& layer, int64_t tier);
    void PumpCombatListener();
    void CombatSetAtkArmy(const TeamInfoList& teams, std::function<void(bool ok)> answer);
    void battleEnd() { Combats().field = nullptr; }

    const script::Methods* ScriptMethods() const override;

  private:
    ConfigTable tiers_{"abyss/abyss"};
    Templates layers_{"abyss/abysslayer"};
    int64_t currentAbyssID_ = 0;  // 0: none yet
    bool alreadyAnime_ = false;   // the heroes have walked in
    ModeBattle battle_;
    int64_t battleTier_ = 0;
};

inline AbyssMgr& Abyss() { return GetManager<AbyssMgr>(); }

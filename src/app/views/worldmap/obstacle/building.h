// A building of the world map: how it looks to this player, its name, and what a tap on it leads to.
#pragma once
#include "app/controls/mapcamera.h"
#include "app/views/worldmap/obstacle/buildingtitle.h"
#include "app/views/worldmap/obstacle/looknode.h"
#include "config/lands.h"
#include "rules/world/mapconfig.h"

class GroundLayer;

class Building final : public engine::Node {
  public:
    Building(GroundLayer& ground, const BuildEntry& entry);

    int64_t tmplId() const { return entry_.id; }
    const BuildEntry& Entry() const { return entry_; }
    // False until the building is initialised, shortly after its creation.
    bool IsReady() const { return isReady_; }
    engine::Rect HintBox() const;  // in map coordinates
    const engine::NodePtr& TapArea() const { return tapArea_; }  // null if the building can't be tapped
    engine::Vec2 MoveTarget() const { return entry_.position + entry_.moveTarget; }

    void UpdateDisplay();
    void UpdateTitle();
    void changeVisible(bool visible);
    void doDestroy();

    // Moves the camera, lets the marker walk to the building if necessary, and shows the building's hint.
    // `opened` gets the hint if no walk was needed.
    void OpenHint(std::function<void(ViewBase&)> opened = nullptr, bool noCamera = false);

    // For the effect that plays when the player has taken the building.
    engine::Vec2 GetTitleIconPos() const;  // in screen coordinates
    void PlayOccupyEffect();

    const script::Methods* ScriptMethods() const override;

  private:
    enum Look { Normal, Occupied, Opened };
    struct Part {
        std::shared_ptr<LookNode> node;
        LookItems looks[3];
    };
    void init();
    void AddParts();
    void AddOwnEffect();
    engine::Vec2 ParticlesPlace() const;
    void LoadArt();
    engine::NodePtr AddAnimations(const std::vector<std::string>& names, engine::Node& layer,
                                  engine::Vec2 place);
    void registerTouch();
    void ShowLook(Look look);
    void FadeAway();
    engine::Vec2 TitlePoint() const;
    std::string TitleIcon() const;
    void UpdateMonster();

    // From a tap to the building's hint (buildinghint.cpp).
    void WalkOrShowHint(std::function<void(ViewBase&)> opened);
    void EnterSecretDoor();
    void OnMarkerArrived();
    void ShowHintView(const std::function<void(ViewBase&)>& opened);
    CameraViewPort FittedViewPort() const;
    bool IsPlayerNear() const;

    GroundLayer& ground_;
    const BuildEntry& entry_;
    config::landplace tmpl_;
    std::string type_;
    std::vector<Part> parts_;
    LookItems own_[3];  // the building's own effect, by look
    std::shared_ptr<LookNode> ownNode_;
    engine::NodePtr tapArea_;
    int amounts_[3] = {};  // number of items that the parts show, by look
    std::optional<Look> look_;
    bool isReady_ = false, isOpen_ = false, hidesTitle_ = false;
    std::optional<bool> disappears_;  // true while the opened building fades away; empty before it opens
    engine::NodePtr sky_, shade_;  // animations above and below the building
    std::shared_ptr<BuildingTitle> title_;
    ViewPtr gather_, countdown_, firstKill_;
};

// Base class for everything on the war map that can be tapped: cities, fiefs, barriers, castles. The map
// reuses these nodes for other places when they leave the camera's view.
#pragma once
#include "app/views/campaignmap/maplabels.h"
#include "engine/widget.h"
#include "packages/mvc/viewbase.h"
#include "rules/war/warmapconfig.h"

class CampaignMap;

// The place that a node shows.
struct WarPlace {
    const char* view;  // view name of the node
    int64_t id;  // id of the city or the fief, or path key of the barrier
    base::Vec2 pos;
    const WarMapConfig::City* city = nullptr;
    const WarMapConfig::Plot* plot = nullptr;
    const WarMapConfig::Barrier* barrier = nullptr;
};
std::string NodeKey(std::string_view view, int64_t id);  // "campaignmap.uiwarcity_12"

// Scale for markers, which shrink less than the map.
inline float MarkerScale(float cameraScale) { return std::sqrt(1.666f * cameraScale) / cameraScale; }
// Scale for labels, which keep their size on the screen.
inline float LabelScale(float cameraScale) { return 0.6f / cameraScale; }
// Whether the camera is so far away that there isn't enough room for all labels.
inline bool IsZoomedOut(float cameraScale) { return cameraScale < 0.45f; }

// The options of an opened place. `doClose` removes them with an animation.
class OptionView : public ViewBase {
  public:
    virtual void doClose() = 0;
    const script::Methods* ScriptMethods() const override;
};

// Arguments: the map's layer above the armies, for option views and bubbles; the map; its layer below all
// cities; its layer for names. While the node is shown, its bubble and its name plate are in these layers.
class UICampaignCity : public ViewBase, public LabelOwner {
  public:
    virtual ViewPtr onTouch();  // returns the opened tooltip, or null
    virtual void onUpdate(const WarPlace& place);
    virtual void UpdateScale(float cameraScale);
    // Called before the node is shown for a place, and before it is returned to the map for reuse.
    virtual void beforeSetVisible(bool visible);
    engine::Rect ShowLabels(LabelLevel most) override;
    void MarkUnused() { cityConfig = nullptr; }
    const ViewPtr& Options() const { return optView; }  // null while they are closed

    const WarPlace* cityConfig = nullptr;  // null while the node is unused
    const script::Methods* ScriptMethods() const override;

  protected:
    void onCreate(CallArgs args) override;
    bool ConsumeTap();  // false at the end of a drag; otherwise consumes the tap, so that the map ignores it
    virtual bool customVisible() { return true; }
    void Appear();  // shows the node after its picture was loaded
    virtual void FitTouchPanel();  // fits the touch area to the picture and the name plate
    // Returns true once after the node was created or cleaned up, when it has to add its listeners.
    bool BeginListeningOnce() { return !std::exchange(listening, true); }

    engine::NodePtr uiNode, bgNode, txtNode;
    CampaignMap* uiWarMap = nullptr;
    bool style = false;  // whether its options are open
    bool iconLoaded = false;

    std::function<ViewPtr()> optViewFunc;  // creates the options
    std::function<void()> clickViewFunc;

    Member<engine::Widget> lyIcon{*this, "lyIcon"};
    Member<engine::Node> ndIcon{*this, "ndIcon"};
    Maybe<engine::Node> ndNameBg{*this, "ndNameBg"}, ndFlag{*this, "ndFlag"},
        ndBubble{*this, "ndBubble"};  // `ndBubble`: things to collect

  private:
    struct Look {
        std::string icon;
        base::Vec2 offset, anchorT, anchorB;
        std::optional<base::Vec2> flag;
    };
    static Look LookOf(const WarPlace& place);
    void PlaceAttachedNodes();
    void PlaceNamePlate();
    bool isNamed = true;  // whether there is room for its name plate
    void ShowOptions();
    void CloseOptions();

    std::string icon;
    bool listening = false;
    float oriScale = 0;
    base::Vec2 bubblePlace;
    ViewPtr optView;
    script::Table Entry() const;  // entry in the map's configuration, for scripts in the game data
    int Style() const { return style ? 1 : 0; }
};

// Whatever stands on the war map and can be tapped: cities, fiefs, barriers, castles. The map keeps these
// nodes, shows them for one place after another, and takes them back when the camera leaves.
#pragma once
#include "app/views/campaignmap/letters.h"
#include "engine/widget.h"
#include "packages/mvc/viewbase.h"
#include "rules/war/warmapconfig.h"

class CampaignMap;

// What a node stands for.
struct WarPlace {
    const char* view;  // the node's
    int64_t id;        // of the city or the fief, or the barrier's path key
    base::Vec2 pos;
    const WarMapConfig::City* city = nullptr;
    const WarMapConfig::Plot* plot = nullptr;
    const WarMapConfig::Barrier* barrier = nullptr;
};
std::string NodeKey(std::string_view view, int64_t id);  // "campaignmap.uiwarcity_12"

// Things that shrink less than the map does.
inline float MarkerScale(float cameraScale) { return std::sqrt(1.666f * cameraScale) / cameraScale; }
// Letters keep their size on the screen.
inline float LetterScale(float cameraScale) { return 0.6f / cameraScale; }
// From higher up not all letters have room.
inline bool IsFar(float cameraScale) { return cameraScale < 0.45f; }

// What an open place shows to choose from; it goes with a movement of its own.
class OptionView : public ViewBase {
  public:
    virtual void doClose() = 0;
    const script::Methods* ScriptMethods() const override;
};

// Created with the map's layer for option views and bubbles, which lie over armies, the map, and its layers for what lies below
// all cities and for names: there its bubble and its plate lie while it is shown.
class UICampaignCity : public ViewBase, public Lettered {
  public:
    virtual ViewPtr onTouch();  // gives the tooltip that it opened, if any
    virtual void onUpdate(const WarPlace& place);
    virtual void UpdateScale(float cameraScale);
    virtual void beforeSetVisible(bool visible);  // shown for a place, or taken back
    engine::Rect ShowLetters(Lettering most) override;
    void Forget() { cityConfig = nullptr; }
    const ViewPtr& Options() const { return optView; }  // null while they are closed

    const WarPlace* cityConfig = nullptr;  // none while the map keeps it
    const script::Methods* ScriptMethods() const override;

  protected:
    void onCreate(CallArgs args) override;
    bool TakesTap();  // a tap that isn't the end of a drag; the map itself gets none then
    virtual bool customVisible() { return true; }
    void Appear();  // once its picture is there
    // True once after the node was made or taken back: the time to listen to records.
    bool StartsListening() { return !std::exchange(listening, true); }

    engine::NodePtr uiNode, bgNode, txtNode;
    CampaignMap* uiWarMap = nullptr;
    bool style = false;  // its option view is open
    bool iconLoaded = false;

    std::function<ViewPtr()> optViewFunc;  // what an open node shows
    std::function<void()> clickViewFunc;

    Member<engine::Widget> lyIcon{*this, "lyIcon"};
    Member<engine::Node> ndIcon{*this, "ndIcon"};
    Maybe<engine::Node> ndNameBg{*this, "ndNameBg"}, ndFlag{*this, "ndFlag"},
        ndBubble{*this, "ndBubble"};  // what the player collects there

  private:
    struct Look {
        std::string icon;
        base::Vec2 offset, anchorT, anchorB;
        std::optional<base::Vec2> flag;
    };
    static Look LookOf(const WarPlace& place);
    void FitTouchPanel();
    void PlaceAbove();
    void PlacePlate();
    bool isNamed = true;  // its plate has room
    void ShowOptions();
    void CloseOptions();

    std::string icon;
    bool listening = false;
    float oriScale = 0;
    base::Vec2 bubblePlace;
    ViewPtr optView;
    script::Table Entry() const;  // of the map's configuration, for data texts
    int Style() const { return style ? 1 : 0; }
};

// A team on a battle line: its hero among its soldiers, its name and its country. A tap tells more about it.
#pragma once
#include "app/views/war/battle/battleteam.h"
#include "engine/image.h"
#include "engine/text.h"
#include "packages/mvc/viewbase.h"

class TeamFigure : public ViewBase {
  public:
    void setDefaultAnima(const std::string& name) { defaultAnima = name; }  // animation between actions
    void turnToDefault() { Play(defaultAnima); }
    const script::Methods* ScriptMethods() const override;
    std::function<bool()> isDragged;  // the field is being dragged, so no tap is meant

  protected:
    void ShowTeam(const WarTeam& team, bool defends,
                  const char* attackLayout = "ui/campaign_battle/campaign_main_node.csb",
                  const char* defenceLayout = "ui/campaign_battle/campaign_main_nodedef.csb");
    virtual void Play(const std::string& animation);  // loops the animation for the hero and all soldiers
    virtual void Face(float side);  // 1: to the right, -1: to the left
    virtual void AddSoldier(engine::Node& slot, const WarTeam::Stack& stack);
    virtual bool TakesTaps() const { return !isDragged || !isDragged(); }

    Member<engine::Node> ndIcon{*this, "ndIcon"}, bgHpBar{*this, "bgHpBar"};
    Maybe<engine::Node> debuffBg{*this, "debuffBg"}, ndTitle{*this, "ndTitle"}, imgShadow{*this, "imgShadow"};
    Members<engine::Node> ndSoldier{*this, "ndSoldier"};
    Member<engine::Image> imgStar{*this, "imgStar"};
    Member<engine::Text> lbStar{*this, "lbStar"}, lbcityName{*this, "lbcityName"},
        lbHeroName{*this, "lbHeroName"};
    Member<engine::Widget> lyBg{*this, "lyBg"};

    WarTeam team;
    const char* hintName = "campaignmap.hintbattleteam";
    float soldierScaleX = 1;
    std::string heroSkPath, defaultAnima = "idle";
};

// Turns a part of the layout to the right (`side` 1) or mirrors it to the left (-1). Its size in the layout
// is kept.
void Mirror(engine::Node& part, float side);
// The skeleton with this name, or the folder's default one ("0").
std::string SkeletonOrDefault(const std::string& folder, const std::string& name);
// Plays an effect on a node once, then removes it.
void PlayOnce(engine::Node& node, const std::string& skeleton, std::function<void()> ended = nullptr,
              const std::string& animation = "effect");

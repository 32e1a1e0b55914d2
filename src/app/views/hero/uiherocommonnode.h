// Experience items for the hero on the detail page. A tap uses one item, holding uses more and more.
#pragma once
#include "app/views/hero/heroinfo.h"
#include "config/names/heroes.h"
#include "engine/text.h"
#include "packages/mvc/viewbase.h"

class UIHeroCommonNode final : public ViewBase {
  public:
    void OnUpdae(const HeroInfo& hero);  // shows this hero, and ends a press that began for another one

  private:
    struct ItemPanel : Scope {
        Member<engine::Widget> btnAdd{*this, "btnAdd"};
        Member<engine::Text> lbAmt{*this, "lbAmt"}, lbexpVal{*this, "lbexpVal"};
    };
    struct Press {
        int panel = 0;  // the pressed panel; 0: none
        int64_t chosen = 0, limit = 0;
        double held = 0;
        int repeats = 0;
    };
    struct Progress {
        int64_t level, exp;
    };

    // args: preview functions for (quality, level, exp) and for (level), function that closes the popup
    void onCreate(CallArgs args) override;
    void RefreshPanels();
    bool BeginPress(int number);
    void UpdatePress(double elapsed);
    void SetItemCount(int64_t count);
    void EndPress(bool send);
    Progress ProgressAfter(int64_t gain) const;
    bool IsAtPlayerLevel() const;

    static config::experienceitem TableRowOfPanel(int panel);
    static int64_t ItemCount(int panel);
    static int64_t ExperienceOfItem(int panel);

    Members<ItemPanel> panel{*this, "panel"};
    Member<engine::Node> lbinfo{*this, "lbinfo"}, lblimitText{*this, "lblimitText"};
    Member<engine::Widget> lyTouch{*this, "lyTouch"};

    HeroInfo hero_;
    float middle_ = 0;  // centre of the panels in the layout
    Press press_;
    script::Function previewExp_, previewLevel_;
};

// Experience items for the hero on the detail page. A tap uses one item, holding uses more and more.
#pragma once
#include "app/views/hero/heroinfo.h"
#include "engine/text.h"
#include "packages/mvc/viewbase.h"

class UIHeroCommonNode final : public ViewBase {
  public:
    void OnUpdae(const HeroInfo& hero);  // shows that hero; a press that began for another hero ends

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
    bool Begin(int number);
    void Hold(double elapsed);
    void Choose(int64_t count);
    void End(bool send);
    Progress ProgressAfter(int64_t gain) const;
    bool AtLordsLevel() const;

    static script::Table TableRowOfPanel(int panel);
    static int64_t Stock(int panel);
    static int64_t ExperienceOfItem(int panel);

    Members<ItemPanel> panel{*this, "panel"};
    Member<engine::Node> lbinfo{*this, "lbinfo"}, lblimitText{*this, "lblimitText"};
    Member<engine::Widget> lyTouch{*this, "lyTouch"};

    HeroInfo hero_;
    float middle_ = 0;  // centre of the panels in the layout
    Press press_;
    script::Function previewExp_, previewLevel_;
};

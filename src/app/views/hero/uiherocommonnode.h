// Experience items for the hero that the detail page shows: a tap uses one, holding uses more and more.
#pragma once
#include "app/views/hero/heroinfo.h"
#include "engine/text.h"
#include "packages/mvc/viewbase.h"

class UIHeroCommonNode final : public ViewBase {
  public:
    void OnUpdae(const HeroInfo& hero);  // shows that hero; a press for another one ends

  private:
    struct ItemPanel : Scope {
        Member<engine::Widget> btnAdd{*this, "btnAdd"};
        Member<engine::Text> lbAmt{*this, "lbAmt"}, lbexpVal{*this, "lbexpVal"};
    };
    struct Press {
        int panel = 0;  // 0: none is held
        int64_t chosen = 0, limit = 0;
        double held = 0;
        int repeats = 0;
    };
    struct Progress {
        int64_t level, exp;
    };

    void onCreate(
        CallArgs args) override;  // previews of (quality, level, exp) and of (level), what closes it
    void RefreshPanels();
    bool Begin(int number);
    void Hold(double elapsed);
    void Choose(int64_t count);
    void End(bool send);
    Progress After(int64_t gain) const;
    bool AtLordsLevel() const;

    static script::Table Entry(int panel);
    static int64_t Stock(int panel);
    static int64_t Worth(int panel);

    Members<ItemPanel> panel{*this, "panel"};
    Member<engine::Node> lbinfo{*this, "lbinfo"}, lblimitText{*this, "lblimitText"};
    Member<engine::Widget> lyTouch{*this, "lyTouch"};

    HeroInfo hero_;
    float middle_ = 0;  // of the layout's panels
    Press press_;
    script::Function previewExp_, previewLevel_;
};

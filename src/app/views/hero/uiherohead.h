// The small card of a hero that most screens use, scaled to fit into their layouts.
#pragma once
#include "config/names/heroes.h"
#include "engine/text.h"
#include "packages/mvc/viewbase.h"
#include "rules/records/records.h"

struct HeroMarks {
    std::function<void()> onClick = nullptr;  // without it the card ignores touches
    bool checked = false;
    bool busy = false;      // shows whether the hero is gathering or training, and for how long
    bool addable = false;   // shows a plus sign while there is no hero
    bool inTeam = false;    // shows whether the hero leads a team
    bool dot = false;       // shows whether the hero can be upgraded
    bool removable = false;
};

class UIHeroHead final : public ViewBase {
  public:
    // `hero`: a "hero" record, or a table with at least `tmplId`, `level` and `star`; nil: an empty slot. The
    // marks `busy`, `inTeam` and `dot` read the player's records and are only for owned heroes.
    void Update(const script::Value& hero, const HeroMarks& marks = {});
    const script::Methods* ScriptMethods() const override;  // scripts pass the marks as separate arguments

    Member<engine::Widget> heroLayout{*this, "heroLayout"};
    Member<engine::Node> imgInTeam{*this, "imgInTeam"};
    Maybe<engine::Node> heroQuality{*this, "heroQuality"};

  private:
    void reCreate() override;
    void ShowHero(const script::Value& hero, const HeroMarks& marks);
    void ShowEmpty(const HeroMarks& marks);
    void ShowBusyState(int64_t heroId, const HeroMarks& marks);

    Member<engine::Node> heroIcon{*this, "heroIcon"}, heroStar{*this, "heroStar"}, nostar{*this, "nostar"},
        heroType{*this, "heroType"}, heroLvBG{*this, "heroLvBG"}, heroGou{*this, "heroGou"},
        sprAdd{*this, "sprAdd"}, heroDot{*this, "heroDot"}, cha{*this, "cha"}, sprNew{*this, "sprNew"},
        inTeam{*this, "inTeam"}, nodeBusy{*this, "nodeBusy"};
    Maybe<engine::Node> heroQualityBG{*this, "heroQualityBG"};
    Members<engine::Node> heroheadbg{*this, "heroheadbg"};  // one for each quality from 3 on
    Member<engine::Text> heroName{*this, "heroName"}, heroStarNum{*this, "heroStarNum"},
        heroLevel{*this, "heroLevel"}, labelTimeRemain{*this, "labelTimeRemain"};
};

// Adds an empty card. Its scale is `small` for our own card and `artists` for a card by an artist
// (layoutlook.h).
std::shared_ptr<UIHeroHead> AddHeroHead(engine::Node& parent, float small = 1, float artists = 1);
// Shows a hero in a layout's holder. If the holder has the new design, adds this card and returns it.
// Otherwise shows the portrait, fills the layout's other parts for a hero (heroparts.h) and returns null.
std::shared_ptr<UIHeroHead> ShowHero(const Scope& layout, engine::Node& holder, const script::Value& hero,
                                     float scale = 1);

// Shows the large portrait, which is animated if the game has an animation for it.
void ShowHeroPortrait(engine::Node& node, const config::hero& tmpl, const char* animation = "idle");
void ClearHeroPortrait(engine::Node& node);
void ShowSmallPortrait(engine::Node& node, const config::hero& tmpl);
// Shows the hero's full figure, 400 high, with its feet at the node's position. It greets when it appears.
// Without a template nothing is shown.
void ShowHeroFigure(engine::Node& node, const config::hero& tmpl);

// The small picture of a hero that most screens use. They put it into their own layouts, smaller or larger.
#pragma once
#include "engine/text.h"
#include "packages/mvc/viewbase.h"
#include "rules/records/records.h"

struct HeroMarks {
    std::function<void()> onClick = nullptr;  // without it the card takes no touches
    bool checked = false;
    bool busy = false;      // shows whether the hero gathers or trains, and for how long
    bool addable = false;   // a plus sign while there is no hero
    bool inTeam = false;    // shows whether it leads a team
    bool dot = false;       // shows whether it can be raised
    bool removable = false;
};

class UIHeroHead final : public ViewBase {
  public:
    // A "hero" record, or a table with at least `tmplId`, `level` and `star`; nil: an empty place. Marks that ask for the
    // player's records are for owned heroes only.
    void Update(const script::Value& hero, const HeroMarks& marks = {});
    const script::Methods* ScriptMethods() const override;  // of data texts, which name the marks in turn

    Member<engine::Widget> heroLayout{*this, "heroLayout"};
    Member<engine::Node> imgInTeam{*this, "imgInTeam"};
    Maybe<engine::Node> heroQuality{*this, "heroQuality"};

  private:
    void reCreate() override;
    void ShowHero(const script::Value& hero, const HeroMarks& marks);
    void ShowEmpty(const HeroMarks& marks);
    void ShowWork(int64_t heroId, const HeroMarks& marks);

    Member<engine::Node> heroIcon{*this, "heroIcon"}, heroStar{*this, "heroStar"}, nostar{*this, "nostar"},
        heroType{*this, "heroType"}, heroLvBG{*this, "heroLvBG"}, heroGou{*this, "heroGou"},
        sprAdd{*this, "sprAdd"}, heroDot{*this, "heroDot"}, cha{*this, "cha"}, sprNew{*this, "sprNew"},
        inTeam{*this, "inTeam"}, nodeBusy{*this, "nodeBusy"};
    Maybe<engine::Node> heroQualityBG{*this, "heroQualityBG"};
    Members<engine::Node> heroheadbg{*this, "heroheadbg"};  // for quality 3 and up
    Member<engine::Text> heroName{*this, "heroName"}, heroStarNum{*this, "heroStarNum"},
        heroLevel{*this, "heroLevel"}, labelTimeRemain{*this, "labelTimeRemain"};
};

// The scales are those of our card and of an artist's (layoutlook.h).
std::shared_ptr<UIHeroHead> AddHeroHead(engine::Node& parent, float small = 1, float artists = 1);
// In a layout's holder: as this card where the layout marks it as new, else as his portrait, with what else the layout has for a
// hero (heroparts.h).
std::shared_ptr<UIHeroHead> ShowHero(const Scope& layout, engine::Node& holder, const script::Value& hero,
                                     float scale = 1);

// The large portrait: it moves when the game has it so.
void ShowHeroPortrait(engine::Node& node, const script::Table& tmpl, const char* animation = "idle");
void ClearHeroPortrait(engine::Node& node);
void ShowSmallPortrait(engine::Node& node, const script::Table& tmpl);
// The hero on his feet, which stand at the node's place; he greets when he comes. 400 high. Without a template the place is empty.
void ShowHeroFigure(engine::Node& node, const script::Table& tmpl);

// Fills the parts of a layout that show one troop of a team.
#pragma once
#include "app/views/hero/starrows.h"
#include "config/soldiers.h"
#include "engine/loadingbar.h"
#include "engine/text.h"
#include "engine/widget.h"

class TroopCard {
  public:
    explicit TroopCard(Scope& layout) : layout_(layout) {}
    TroopCard(const TroopCard&) = delete;

    struct Options {
        bool hidesHints = false;  // hides the marks for possible actions
        int defaultStar = 0;  // used if the slot has no `star`
        script::Value hero = {};  // the team's hero; can raise the soldiers' level or have a matching talent
        std::optional<double> amount = {};  // shown instead of the slot's own amount
        bool isEdited = false;  // shows full amounts, and doesn't mark an empty slot as a loss
    };
    // `slot`: {tmplId, level, amount, star, deadAmt}; the last two are optional. Nil
    // leaves the card unchanged.
    void Update(const script::Value& slot, double capacity, const Options& options);
    bool LacksSoldiers() const;  // whether soldiers are missing
    engine::Widget& TouchNode() const { return *bgContainer; }

  private:
    void ShowAmount(double amount, bool isEdited);
    void ShowHints(int64_t level, int64_t typeLevel);
    void ShowMatchWithHero(const config::soldiertype& tmpl, int64_t level, int stars,
                           const script::Value& hero);

    Scope& layout_;
    Member<engine::Widget> bgContainer{layout_, "bgContainer"};
    Member<engine::Node> nodeIcon{layout_, "nodeIcon"}, sprMax{layout_, "sprMax"},
        exclamation{layout_, "exclamation"}, nodeLvUp{layout_, "nodeLvUp"},
        imgSkillMatch{layout_, "imgSkillMatch"};
    Maybe<engine::Node> ndSkillIcon{layout_, "ndSkillIcon"};
    Members<engine::Node> cardBg{layout_, "cardBg"};
    Members<engine::Image> nodeStar{layout_, "nodeStar"};
    Member<engine::Text> labelLevel{layout_, "labelLevel"}, lbSubLevel{layout_, "lbSubLevel"},
        labelAmount{layout_, "labelAmount"};
    Member<engine::LoadingBar> loadingBar{layout_, "loadingBar"};

    script::Value slot_;
    double capacity_ = 0;
    CardStars stars_;
};

// One troop position of a team as battles, raids and the wall show it. Pages that edit teams have a card of their own.
#pragma once
#include "app/views/hero/starrows.h"
#include "engine/loadingbar.h"
#include "engine/text.h"
#include "engine/timeline.h"
#include "packages/mvc/viewbase.h"

class UITeamSoldier : public ViewBase {
  public:
    struct Options {
        bool hidesHints = false;  // no marks for what the player could do
        int defaultStar = 0;  // for positions that don't say theirs
        script::Value hero = {};  // who leads the team: raises levels, and may suit the soldiers
        std::optional<double> amount = {};  // shown in place of the position's own
        bool isEdited = false;  // amounts stand in full, and no soldiers are no loss
    };
    // {tmplId, level, amount, star, deadAmt}; the last two may be absent. Nil leaves the card as it looks.
    void Update(const script::Value& slot, double capacity, const Options& options);
    void Update(const script::Value& slot, double capacity) { Update(slot, capacity, {}); }

    bool CheckNotFullAnimation();  // blinks while soldiers are missing
    void PlayAnimation();
    void StopAnimation();
    engine::Widget& GetTouchNode() const { return *bgContainer; }

  private:
    void ShowAmount(double amount, bool isEdited);
    void ShowHints(int64_t level, int64_t typeLevel);
    void ShowMatch(const script::Table& tmpl, int64_t level, int stars, const script::Value& hero);

    Member<engine::Widget> bgContainer{*this, "bgContainer"};
    Member<engine::Node> nodeIcon{*this, "nodeIcon"}, sprMax{*this, "sprMax"},
        exclamation{*this, "exclamation"}, nodeLvUp{*this, "nodeLvUp"}, imgSkillMatch{*this, "imgSkillMatch"},
        ndSkillIcon{*this, "ndSkillIcon"};
    Members<engine::Node> cardBg{*this, "cardBg"};
    Members<engine::Image> nodeStar{*this, "nodeStar"};
    Member<engine::Text> labelLevel{*this, "labelLevel"}, lbSubLevel{*this, "lbSubLevel"},
        labelAmount{*this, "labelAmount"};
    Member<engine::LoadingBar> loadingBar{*this, "loadingBar"};

    script::Value slot_;
    double capacity_ = 0;
    CardStars stars_;
};

std::shared_ptr<UITeamSoldier> AddTeamSoldier(engine::Node& parent, float scale = 1);

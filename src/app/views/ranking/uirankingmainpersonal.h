// The list of players in a ranking, and the player's own rank.
#pragma once
#include "app/controls/tableviewutil.h"
#include "engine/text.h"

class UIRankingMainPersonal final : public ViewBase {
  public:
    void onUpdate(int kind);  // 1: by level, 2: by the highest fight power

  private:
    void onCreate(CallArgs args) override;
    void Refresh();

    Member<engine::Node> lyList{*this, "lyList"};
    Member<engine::Text> lbRank{*this, "lbRank"}, lbLevel{*this, "lbLevel"},
        lbFightPower{*this, "lbFightPower"};
    std::shared_ptr<ListView> list_;
    int kind_ = 1;
};

// A list of teams at the edge of the screen that can be folded away.
#pragma once
#include "app/controls/tableviewutil.h"
#include "engine/button.h"
#include "engine/text.h"

class UIWarCityRank final : public ViewBase {
  public:
    void update(ListRows teams, int64_t count);  // `teams`: rows of {team = {name, heroTmplId}, idx}
    const script::Methods* ScriptMethods() const override;

  private:
    void onCreate(CallArgs args) override;
    Member<engine::Node> tableView{*this, "tableView"};
    Member<engine::Text> leftamt{*this, "leftamt"};
    Member<engine::Button> btShow{*this, "btShow"}, btHide{*this, "btHide"};
    std::shared_ptr<ListView> list;
};

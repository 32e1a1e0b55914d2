#pragma once
#include "engine/text.h"
#include "packages/mvc/viewbase.h"

class UIWarCityRankNode final : public ViewBase {
  public:
    void onUpdate(const script::Value& entry);

  private:
    void onCreate(CallArgs) override;
    Member<engine::Text> lbName{*this, "lbName"}, lbHeroName{*this, "lbHeroName"},
        teamIndex{*this, "teamIndex"};
};

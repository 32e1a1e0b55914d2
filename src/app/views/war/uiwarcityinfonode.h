// A member who resides in a city of the alliance.
#pragma once
#include "engine/text.h"
#include "packages/mvc/viewbase.h"
#include "record/names/alliance.h"
#include "rules/records/records.h"

class UIWarCityInfoNode final : public ViewBase {
  public:
    void onUpdate(int64_t cityLevel, const record::dsplayercity& resident);

  private:
    void onCreate(CallArgs args) override;
    Member<engine::Node> ndDevote{*this, "ndDevote"};
    Member<engine::Text> lbWork{*this, "lbWork"}, lbIncome{*this, "lbIncome"}, lbName{*this, "lbName"},
        lbLevel{*this, "lbLevel"}, lbDevote{*this, "lbDevote"};
};

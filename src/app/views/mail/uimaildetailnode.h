// One fight of a summary.
#pragma once
#include "app/views/mail/dropline.h"
#include "engine/button.h"
#include "engine/text.h"
#include "packages/mvc/viewbase.h"
#include "record/names/mail.h"
#include "rules/social/battlesummary.h"

class UIMailDetailNode final : public ViewBase {
  public:
    void onUpdate(const PtrTo<record::maildetail>& detail);

  private:
    struct Star : Scope {
        Member<engine::Text> lbStar{*this, "lbStar"};
    };
    void onCreate(CallArgs args) override;
    void ShowHero(int side, const script::Table& team);
    void Replay();
    void CompareTeams();

    Member<engine::Text> lbEnemy{*this, "lbEnemy"}, lbDate{*this, "lbDate"}, lbTime{*this, "lbTime"};
    Members<engine::Text> lbHero{*this, "lbHero"};
    Members<Star> star{*this, "star"};
    Members<engine::Text> lbResult{*this, "lbResult"};
    Members<DropLine> lyDrops{*this, "lyDrops"};
    Member<engine::Node> lbNoLosses{*this, "lbNoLosses"}, lbNoKills{*this, "lbNoKills"};
    Member<engine::Button> btCompare{*this, "btCompare"}, btReplay{*this, "btReplay"};
    std::optional<Fight> fight_;
};

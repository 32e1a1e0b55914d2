// One place on the wall: the team that defends there, or a way to choose one.
#pragma once
#include "app/views/hero/uiherohead.h"
#include "app/views/soldier/uiteamsoldier.h"
#include "engine/button.h"

class UIWallNode final : public ViewBase {
  public:
    void Show(int64_t place);

  private:
    struct Option : Scope {
        Member<engine::Text> btnTitle{*this, "btnTitle"};
    };
    void onCreate(CallArgs) override;
    void ShowPosted(const RecordPtr& posted);
    void ShowFree();
    void ShowPower(double power);
    void Choose();
    void Post(int64_t teamId);

    Member<engine::Node> nodeHero{*this, "nodeHero"};
    Members<engine::Node> nodeSoldier{*this, "nodeSoldier"};
    Member<engine::Text> lbTeamFightPower{*this, "lbTeamFightPower"}, labelStatus{*this, "labelStatus"};
    Members<Option> btnOpt{*this, "btnOpt"};

    int64_t place_ = 0;
    std::shared_ptr<UIHeroHead> nodeTeamHero;
    std::vector<std::shared_ptr<UITeamSoldier>> cards_;
};

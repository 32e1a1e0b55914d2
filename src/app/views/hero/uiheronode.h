// A cell of the hero list. Shows the hero's portrait or, while the hero is selected for dismissal,
// what the dismissal returns.
#pragma once
#include "packages/mvc/viewbase.h"
#include "rules/records/records.h"

class UIHeroHead;
class UIHeroSacrifice;

class UIHeroNode final : public ViewBase {
  public:
    void Update(const RecordPtr& hero, bool selected, bool gray);
    void PlayDismissEffect();

  private:
    void onCreate(CallArgs) override;
    std::shared_ptr<UIHeroHead> head_;
    std::shared_ptr<UIHeroSacrifice> returns_;
    engine::NodePtr cards_, effect_;
};

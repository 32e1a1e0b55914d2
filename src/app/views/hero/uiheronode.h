// A cell of the hero list: the hero's portrait, or what it gives back while it is picked for dismissal.
#pragma once
#include "packages/mvc/viewbase.h"
#include "rules/records/records.h"

class UIHeroHead;
class UIHeroSacrifice;

class UIHeroNode final : public ViewBase {
  public:
    void Update(const RecordPtr& hero, bool selected, bool gray);
    void Vanish();  // it is gone: the card bursts

  private:
    void onCreate(CallArgs) override;
    std::shared_ptr<UIHeroHead> head_;
    std::shared_ptr<UIHeroSacrifice> returns_;
    engine::NodePtr cards_, effect_;
};

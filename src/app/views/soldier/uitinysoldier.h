// A card of the soldier list: a type that the player owns, or how to get the type.
#pragma once
#include "app/views/hero/starrows.h"
#include "config/soldiers.h"
#include "engine/button.h"
#include "packages/mvc/viewbase.h"

class UITinySoldier final : public ViewBase {
  public:
    void Show(const script::Value& entry, bool isNew);

  private:
    void onCreate(CallArgs args) override;
    void ShowOwned();
    void ShowMissing(const config::soldiertype& tmpl);
    void Open();
    void Train();

    Member<engine::Widget> ndBg{*this, "ndBg"};
    Member<engine::Node> nodeIcon{*this, "nodeIcon"}, imgNew{*this, "imgNew"}, imgDot{*this, "imgDot"},
        ndUnlock{*this, "ndUnlock"}, ndItem{*this, "ndItem"}, ndObtain{*this, "ndObtain"};
    Members<engine::Node> cardBg{*this, "cardBg"}, gradeBadge{*this, "gradeBadge"};
    Members<engine::Image> nodeStar{*this, "nodeStar"};
    Member<engine::Text> lbName{*this, "lbName"}, labelLevel{*this, "labelLevel"},
        lbSubLevel{*this, "lbSubLevel"}, labelAmount{*this, "labelAmount"}, lbFormer{*this, "lbFormer"},
        lbObtain{*this, "lbObtain"}, lbItemAmount{*this, "lbItemAmount"}, lbUnlock{*this, "lbUnlock"};
    Member<engine::Button> btTrain{*this, "btTrain"};

    script::Value entry_;
    CardStars stars_;
    bool hasBarracks_ = false;
};

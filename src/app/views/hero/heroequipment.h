// The five places for a hero's equipment, the last for a treasure, and the choice of what goes there.
#pragma once
#include "app/views/hero/heroinfo.h"
#include "engine/image.h"
#include "engine/text.h"
#include "packages/mvc/scope.h"
#include "rules/economy/artifacts.h"
#include "rules/hero/equipment.h"

// Opens the selection for that place; the piece worn there is taken off when it is chosen itself.
void ChooseEquipment(const HeroInfo& hero, int type, const RecordPtr& worn);

class EquipSlot : public Scope {
  public:
    void ShowClosed();
    void Show(int type, const RecordPtr& worn);
    void ExposeFields();  // guides read `heroEquip` and `bagEquip`
    const RecordPtr& heroEquip() const { return worn_; }
    int bagEquip() const { return free_; }

  private:
    void ShowOpen(bool open);
    void ShowStars(int stars, int maximum);

    Member<engine::Node> imgOpen{*this, "imgOpen"}, imgClose{*this, "imgClose"}, ndIcon{*this, "ndIcon"},
        imgAdd{*this, "imgAdd"}, imgDot{*this, "imgDot"}, imgQuality{*this, "imgQuality"},
        lyStar{*this, "lyStar"};
    Member<engine::Text> lbName{*this, "lbName"};
    Members<engine::Node> star{*this, "star"}, starGray{*this, "starGray"};
    RecordPtr worn_;
    int free_ = 0;
};

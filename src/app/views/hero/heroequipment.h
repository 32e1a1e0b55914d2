// The five slots for a hero's equipment, the last of which is for a treasure, and the
// selection of a piece for a slot.
#pragma once
#include "app/views/hero/heroinfo.h"
#include "engine/image.h"
#include "engine/text.h"
#include "packages/mvc/scope.h"
#include "record/names/goods.h"
#include "rules/economy/artifacts.h"
#include "rules/hero/equipment.h"

// Opens the selection of a piece for the hero's slot of this type. Selecting the worn piece takes it off.
void ChooseEquipment(const HeroInfo& hero, int type, const PtrTo<record::equip>& worn);

class EquipSlot : public Scope {
  public:
    void ShowClosed();
    void Show(int type, const PtrTo<record::equip>& worn);
    void ExposeFields();  // lets guides read `heroEquip` and `bagEquip`
    const PtrTo<record::equip>& heroEquip() const { return worn_; }
    int bagEquip() const { return free_; }

  private:
    void SetUnlocked(bool open);
    void ShowStars(int64_t stars, int64_t maximum);

    Member<engine::Node> imgOpen{*this, "imgOpen"}, imgClose{*this, "imgClose"}, ndIcon{*this, "ndIcon"},
        imgAdd{*this, "imgAdd"}, imgDot{*this, "imgDot"}, imgQuality{*this, "imgQuality"},
        lyStar{*this, "lyStar"};
    Member<engine::Text> lbName{*this, "lbName"};
    Members<engine::Node> star{*this, "star"}, starGray{*this, "starGray"};
    PtrTo<record::equip> worn_;
    int free_ = 0;
};

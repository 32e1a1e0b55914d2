// One page of the reserve. It creates one card per frame.
#pragma once
#include "app/controls/usedplaces.h"
#include "app/views/team/uihomesoldier.h"
#include "engine/button.h"
#include "record/names/army.h"

class UIHomeSoldierList final : public ViewBase {
  public:
    using Page = std::vector<Formation::Troop>;
    void Update(Page page, const PtrTo<record::hero>& hero);
    int Size() const { return nodeSoldier.Count(); }
    const std::vector<std::shared_ptr<UIHomeSoldier>>& Cards() const { return cards_; }

    Member<engine::Button> btSwapLeft{*this, "btSwapLeft"}, btSwapRight{*this, "btSwapRight"};

  private:
    void onCreate(CallArgs args) override;
    void AddCard();
    void ShowCard(size_t index);

    PlacesInOrder<engine::Node> nodeSoldier{*this, "nodeSoldier"};
    std::vector<std::shared_ptr<UIHomeSoldier>> cards_;
    Page soldierArray_;
    PtrTo<record::hero> hero_;
    script::Function complete_;
};

// A war city on the map with its owner, events and prizes: "campaignmap.uiwarcity".
#pragma once
#include "app/views/campaignmap/cityevents.h"
#include "app/views/campaignmap/cityprizes.h"
#include "app/views/campaignmap/citysign.h"
#include "app/views/campaignmap/uicampaigncity.h"
#include "config/names/warmap.h"
#include "engine/loadingbar.h"
#include "engine/text.h"
#include "record/names/warmap.h"

class UIWarCity final : public UICampaignCity {
  public:
    ViewPtr onTouch() override;  // opens the city's tooltip
    void onUpdate(const WarPlace& place) override;
    void beforeSetVisible(bool visible) override;
    void UpdateScale(float cameraScale) override;
    engine::Rect ShowLabels(LabelLevel most) override;
    void popJewelTaken(const std::string& player, int64_t jewel);
    const script::Methods* ScriptMethods() const override;

  protected:
    void onCreate(CallArgs args) override;

  private:
    // Returns the city that a tap selects. In the tutorial that is the tutorial city which replaces this one,
    // or 0 while it is closed.
    int64_t SelectableCity() const;
    void ListenToRecords();
    void ShowName(const config::warcity& row);
    void ShowOwner();
    void ScaleOwnerBackground();
    // Shows a large city's wall, which recovers while nobody attacks.
    void ShowDurable(const record::warcity& city);
    void ShowCastellan();
    void ShowFight();
    void ShowSign();
    void ShowTarget();  // shows swords if the player's country can attack the city
    void ShowPrizes();
    int64_t CityWithRecord() const;  // city whose record contains the owner and the fight

    Member<engine::Text> lastingText{*this, "lastingText"}, lbCastellanName{*this, "lbCastellanName"};
    Maybe<engine::Text> lbYieldTime{*this, "lbYieldTime"};
    Maybe<Node> ndName{*this, "ndName"}, ndReach{*this, "ndReach"}, ndSeat{*this, "ndSeat"},
        ndState{*this, "ndState"}, ndCountdowns{*this, "ndCountdowns"}, ndMarks{*this, "ndMarks"},
        namePlate{*this, "namePlate"}, ndTarget{*this, "ndTarget"};
    Member<Node> cityName{*this, "cityName"}, cityNameIcon{*this, "cityNameIcon"}, nddur{*this, "nddur"},
        ndCastellan{*this, "ndCastellan"}, ndCastellanEmpty{*this, "ndCastellanEmpty"},
        ndSkCbt1{*this, "ndSkCbt1"}, ndSkCbt2{*this, "ndSkCbt2"}, ndBox{*this, "ndBox"},
        ndSiege{*this, "ndSiege"};
    Member<engine::LoadingBar> lastingBar{*this, "lastingBar"};
    CitySign sign{*this};
    CityEvents events{*this};
    std::optional<CityPrizes> prizes;
    ViewPtr flag;
    engine::NodePtr ownerBackground;  // background in the owner's colour
    std::vector<ViewPtr> jewelTaken;
    std::map<engine::Node*, float> marksDrawnAt;  // y positions from the layout
    std::optional<engine::Vec2> castellanAt;  // the name's position, if the layout has it beside the marks
    bool isCapitalAttacked = false;  // only used in the war tutorial
};

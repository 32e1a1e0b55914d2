// What the player can do with a city of the war map.
#pragma once
#include "app/controls/hintbase.h"
#include "engine/button.h"
#include "engine/loadingbar.h"
#include "record/names/warmap.h"
#include "rules/records/records.h"

class UIHintCityWar final : public HintBase {
  public:
    // Guides and tasks refer to the buttons by these numbers.
    enum Option { MOVE = 1, LORD, BUILD, SHADOW, WAR, ORDER, BATTLE };
    void lightButton(int option);  // highlights the button if it is visible
    void lightChallengeButton();

  private:
    struct Defence;
    struct Choice : Scope {
        Maybe<engine::Node> ndMove{*this, "ndMove"}, ndTeleport{*this, "ndTeleport"},
            ndAttack{*this, "ndAttack"}, ndDefend{*this, "ndDefend"};
        engine::Button& Self() const { return RootAs<engine::Button>(); }
    };
    void onCreate(CallArgs args) override;
    script::Value ScriptGet(std::string_view name) override;
    const script::Methods* ScriptMethods() const override;
    void ShowName();
    void Refresh();
    void ShowStrength(const Defence& defence);
    void ShowRecovery(const Defence& defence);
    std::vector<int> AvailableOptions(const record::warcity& city) const;
    void PlaceOptions(const std::vector<int>& options);
    void ShowMoveButton();
    void Choose(int option);
    void ShowCastellan();
    void Challenge();

    Member<engine::Node> lyDurable{*this, "lyDurable"}, separator1{*this, "separator1"},
        jieduan{*this, "jieduan"}, weixian{*this, "weixian"}, zhuyi{*this, "zhuyi"},
        castellan{*this, "castellan"}, ndCastellanHead{*this, "ndCastellanHead"},
        lbCastellanTimeEmpty{*this, "lbCastellanTimeEmpty"}, ButtonVisible{*this, "ButtonVisible"};
    Member<engine::Text> lbName{*this, "lbName"}, lbForce{*this, "lbForce"}, lbDurable{*this, "lbDurable"},
        lbRecover{*this, "lbRecover"}, lbArmyAmt{*this, "lbArmyAmt"}, lbArmyLv{*this, "lbArmyLv"},
        lbPlayerArmyAmt{*this, "lbPlayerArmyAmt"}, lbCastellanName{*this, "lbCastellanName"},
        lbCastellanTime{*this, "lbCastellanTime"}, jieduanDesc{*this, "jieduanDesc"};
    Member<engine::LoadingBar> pgDurable{*this, "pgDurable"};
    Members<Choice> Button{*this, "Button"};
    Member<engine::Button> btCastellan{*this, "btCastellan"}, btInfo{*this, "btInfo"};

    int64_t cityId = 0, powerAmt = 0;  // `powerAmt`: number of its fiefs that are taken
    bool isBig = false, isTutorialCapital = false, hasOffice = false, isOwn = false;
    std::vector<engine::Vec2> places_;  // positions of the buttons in the layout
};

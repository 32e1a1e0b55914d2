// The page of one of the player's teams: its hero, its troops, the reserve they come from, and what the team
// is doing.
//
// Changes show immediately and are sent without waiting for earlier replies. After the last reply the page
// shows the server's state.
#pragma once
#include "app/models/guide/guideplaces.h"
#include "app/views/hero/uiherohead.h"
#include "app/views/team/lineup.h"
#include "app/views/team/teampower.h"
#include "app/views/team/uihomesoldierlist.h"
#include "app/views/team/uiteamsoldier.h"
#include "engine/button.h"
#include "engine/loadingbar.h"
#include "record/names/army.h"
#include "record/names/warmap.h"
#include "rules/army/formation.h"

class UITeamPage final : public ViewBase {
  public:
    void SetTeamIndex(int place);

    // Change the formation. If a change isn't allowed, the player is told why.
    void addSoldier(const Formation::Kind& kind, int place);
    void changeSoldier(int from, int to);
    void removeSoldier(int place);
    void AutoAdd();
    bool IsCanAutoAdd();
    void AutoRecover();
    void SwitchHero();

  private:
    struct Option : Scope {
        Member<engine::Text> btnTitle{*this, "btnTitle"};
        Maybe<engine::Node> dotAcitiviy{*this, "dotAcitiviy"};
        engine::Button& Self() const { return RootAs<engine::Button>(); }
    };
    struct Lock : Scope {
        Member<engine::Text> lbLock{*this, "lbLock"};
    };
    struct Status;

    void onCreate(CallArgs args) override;
    const script::Methods* ScriptMethods() const override;
    // Finds the card of this kind of soldiers in the reserve, or the button that leads towards its page.
    GuidePlace StackOf(const Formation::Kind& kind) const;
    void Refresh();
    void ResetTempData();
    void UpdateTeam();
    void ShowTroops();
    void ShowPower();
    void onUpdate();
    void Send(const TqrNetMsg& request);
    void AddSoldiers(const Formation::Plan& plan);
    void CheckSoldierAnimation();
    void StopSoldierAnimation();
    void AutoAddAndRefresh();

    // Status area (teamstates.cpp)
    void ShowState();
    void ShowTiredness();
    void ShowDeadState(const PtrTo<record::wararmy>& army);
    void ShowIdleState();
    void ShowGatheringState();
    void ShowWarState(const PtrTo<record::wararmy>& army);
    void ShowRaidState();
    void ShowStatusText(const std::string& text);
    void ShowOption(int number, const std::string& title, std::function<void()> tapped);
    void Revive(const PtrTo<record::wararmy>& army);

    // Touch gestures (teamgestures.cpp)
    struct Gesture;
    void registerTouch();
    void ListenGesture(engine::Widget& node, std::shared_ptr<Gesture> gesture);
    void MoveDraggedCard(const Gesture& gesture, engine::Vec2 place);
    void DropDraggedCard(const Gesture& gesture, engine::Vec2 place);
    void PutCardBack();  // removes the dragged card and shows the troop in its place again
    int PlaceAt(engine::Vec2 point) const;  // the unlocked place at this point; 0: none
    void ShowHighlights(int place);
    void OpenSoldierHint(engine::Node& node, const Formation::Troop& troop, bool isVeteran);

    Member<engine::Node> nodeHero{*this, "nodeHero"}, nodeSelectList{*this, "nodeSelectList"},
        lyTired{*this, "lyTired"}, speedUpCost{*this, "speedUpCost"}, speedUpFree{*this, "speedUpFree"};
    Maybe<engine::Node> nodeLineup{*this, "nodeLineup"};
    Members<engine::Node> nodeSoldier{*this, "nodeSoldier"}, imageHighlight{*this, "imageHighlight"};
    Members<Lock> imgLock{*this, "imgLock"};
    Members<Option> btnOpt{*this, "btnOpt"};
    TeamPower power{*this};
    Member<engine::Text> lbTired{*this, "lbTired"}, labelStatus{*this, "labelStatus"},
        labelTimes{*this, "labelTimes"};
    Member<engine::LoadingBar> tiredBar{*this, "tiredBar"};
    Member<engine::Button> btTiredHint{*this, "btTiredHint"}, btSpeedUp{*this, "btSpeedUp"};

    int m_nTeamIdx = 1, lockData = 0, homeSoldierPage = 0;
    PtrTo<record::team> team;  // null if the page shows none
    PtrTo<record::hero> hero;  // the team's hero, or null
    double capacity = 0;
    Formation formation;
    std::shared_ptr<UIHeroHead> nodeTeamHero;
    std::vector<std::shared_ptr<UITeamPageSoldier>> cards;
    std::shared_ptr<Lineup> lineup = engine::New<Lineup>();
    std::shared_ptr<UIHomeSoldierList> viewHomeSoldier;
    std::vector<UIHomeSoldierList::Page> pages;
    engine::NodePtr dragNode;
    int draggedPlace = 0;  // place of the dragged troop; 0: none
};

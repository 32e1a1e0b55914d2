// Picks teams for a city. The derived panels decide what happens with them.
#pragma once
#include "app/views/war/uiwardispatchteamnode.h"
#include "engine/button.h"
#include "record/names/army.h"
#include "rules/economy/cost.h"

class UIWarDispatchArmy : public ViewBase {
  public:
    using TeamIds = std::vector<int64_t>;  // in the order of the teams

  protected:
    enum Controls : unsigned { CLOSE = 1, FILL_UP = 2, DISPATCH = 4, TELEPORT = 8, ALL = 15 };
    struct Orders {
        unsigned controls = ALL;
        std::function<void(const TeamIds&)> dispatch = nullptr, teleport = nullptr;
    };
    void Start(int64_t city, Orders orders);

    Member<engine::Button> btClose{*this, "btClose"}, btAutoAdd{*this, "btAutoAdd"},
        btDispatch{*this, "btDispatch"}, btTrans{*this, "btTrans"};

  private:
    void AddRows();
    void Refresh();
    void ShowMarch(int64_t country);
    void ShowTeleport();
    void CenterButtons();
    bool CanTeleport() const;
    int64_t CountTravellingTeams() const;  // number of chosen teams that aren't in the city yet
    Cost TeleportPrice() const;  // for all chosen teams
    std::string Warning() const;
    bool IsTruce() const;
    TeamIds ChosenTeams() const;
    void Dispatch();
    void Teleport();
    void FillUpTeams();
    // Teams that can get soldiers, since they aren't in a battle.
    PtrsTo<record::team> TeamsOutOfBattle() const;

    Member<engine::Node> ndDispatch{*this, "ndDispatch"}, ndTrans{*this, "ndTrans"},
        ndTransCostTp{*this, "ndTransCostTp"}, lbCost{*this, "lbCost"}, ndTeamList{*this, "ndTeamList"};
    Member<engine::Text> lbTransCostVal{*this, "lbTransCostVal"}, lbSilver{*this, "lbSilver"};
    Maybe<engine::Node> ndMarch{*this, "ndMarch"};
    Maybe<engine::Text> lbMarch{*this, "lbMarch"};

    Orders orders_;
    int64_t cityId = 0;
    std::vector<DispatchTeam> teamAry;  // the teams that the player had when the panel opened
    std::vector<std::shared_ptr<UIWarDispatchTeamNode>> rows_;
    std::string warning_;
};

// Notices of the country war for the player: arriving armies, calls for defence, treasure, jewels. Also
// handles the messages that the server sends about battles.
#pragma once
#include <map>
#include <set>
#include <string>
#include <vector>

#include "app/models/campaignmap/armynews.h"
#include "app/models/campaignmap/defencecall.h"
#include "base/kept.h"
#include "packages/mvc/viewbase.h"
#include "rules/economy/droptypes.h"
#include "rules/records/initialsync.h"
#include "rules/records/perplayer.h"
#include "rules/records/records.h"

namespace reply {
struct War_CastellanFightConfirm;
}

// Waits for the result of a challenge, then offers to watch it.
class CastellanWait : public ViewBase {
  public:
    virtual void onUpdate(CallArgs args) = 0;  // called with the arguments that the view was opened with
    virtual void onUpdateTitle() = 0;          // called when the player has won the seat
};

class WarNotices {
  public:
    static WarNotices& Instance();
    void Start();  // called by CampaignCourse::Start, since the order of the listeners matters

    void OnWarMoveArmySent(const std::vector<int64_t>& teams) { defence_.ForgetAttacksOn(teams); }

    // Assassinations during a battle at a city's gate, the oldest first.
    struct Assassination {
        int64_t battleTeamId = 0, result = 0, devote = 0;
        bool isKnown = false;
        operator script::Value() const;
    };
    bool SetAssasinBattleTeam(int64_t battleTeamId);  // false if it is already in the list
    const Assassination* AssasinBattleTeamFront() const {
        return assassinations_->empty() ? nullptr : &assassinations_->front();
    }
    std::optional<Assassination> AssasinBattleTeamPop();

    std::optional<int64_t> GetBattleScreenChangeId(int64_t screen) const;
    void ClearBattleScreenChangeId() { screenChanges_->clear(); }

    // Set by the scene of a city battle while it is shown.
    Kept<void(int64_t battleTeamId, const DropList& drops, int64_t keepWin)> battleTeamDropCallBack;

    // Set before `War_CastellanFight` is sent: the hero to show as the opponent, and the
    // view that waits for the result.
    struct Castellan {
        script::Table heroData;
        int64_t cityId = 0;
        std::weak_ptr<CastellanWait> waitView;
    } castellan;
    script::Table mailExItem;  // the last replay of a castellan fight

    // The reminder about the treasure: CheckCountryBoxRefresh runs when the country's records change,
    // CheckHasBox about once a second.
    void CheckCountryBoxRefresh();
    void CheckHasBox();
    void OnNoticeRefreshTreasure();

  private:
    void CheckTakenJewels();
    void CheckOpenBoxes();
    void OnCastellanFight(const std::string& refusal);
    void WatchCastellanFight(const reply::War_CastellanFightConfirm& replay);
    void AwaitCastellanResult();
    void ShowCastellanResult();

    ArmyNews armies_;
    DefenceCall defence_;
    PerPlayer<std::vector<Assassination>> assassinations_;
    PerPlayer<std::map<int64_t, int64_t>> screenChanges_;
    PerPlayer<int64_t> boxTime_;
    PerPlayer<bool> isBoxWaiting_;  // the question about the treasure waits for a free screen
    std::weak_ptr<ViewBase> boxQuestion_;
    PerPlayer<std::set<int64_t>> takenJewels_, openBoxes_;
    PerPlayer<InitialSync> jewelsSync_, boxesSync_;
};

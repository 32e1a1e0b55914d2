// Tells the player where their armies on the war map have arrived, and how their battles have ended.
#pragma once
#include <functional>
#include <map>
#include <optional>
#include <string>

#include "record/names/warmap.h"
#include "rules/army/teamstate.h"
#include "rules/records/perplayer.h"
#include "rules/records/records.h"

class ArmyNews {
  public:
    void Start();

  private:
    struct Army {
        int64_t moveEndTime = 0, cityId = 0, warStatus = 0, deadTime = 0;
        TeamState team;
        std::string heroName;
    };
    enum class State { None, Marching, Dead, Fighting };
    struct WatchedArmy {
        State state = State::None;
        Army army;
    };
    struct Notice {
        std::string text;
        int64_t army = 0, city = 0;
        std::function<void()> closed = nullptr;
    };
    void CheckArmies();
    static Army ReadArmyRecord(const record::wararmy& army);
    static bool IsInState(State state, const Army& army);
    void ReportArmyChange(int64_t army, State ended, const Army& before, const Army& now);
    void AskToVisitCity(Notice news);
    void ShowArmyQuestion();

    PerPlayer<std::map<int64_t, WatchedArmy>> armies_;
    PerPlayer<std::optional<Notice>> news_;  // the latest news, until the screen is free
    bool asking_ = false;
};

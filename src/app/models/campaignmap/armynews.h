// Tells the player where their armies on the war map have arrived, and how their battles have ended.
#pragma once
#include <functional>
#include <map>
#include <optional>
#include <string>

#include "rules/army/teamstate.h"
#include "rules/records/records.h"

class ArmyNews {
  public:
    void Start();
    void Reset();  // called when another player has logged in

  private:
    struct Army {
        int64_t moveEndTime = 0, cityId = 0, warStatus = 0, deadTime = 0;
        TeamState team;
        std::string heroName;
    };
    enum class State { None, Marching, Dead, Fighting };
    struct Watched {
        State state = State::None;
        Army army;
    };
    struct News {
        std::string text;
        int64_t army = 0, city = 0;
        std::function<void()> closed = nullptr;
    };
    void Follow();
    static Army Snapshot(const Record& army);
    static bool IsIn(State state, const Army& army);
    void Tell(int64_t army, State ended, const Army& before, const Army& now);
    void AskToGo(News news);
    void Show();

    std::map<int64_t, Watched> armies_;
    std::optional<News> news_;  // the latest news, until the screen is free
    bool asking_ = false;
};

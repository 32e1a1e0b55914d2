// State that effects set on a unit and other code reads: counters, chances, flags, parameters, corrections.
#pragma once
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "battle/buff/corrections.h"

namespace battle {

struct ChanceTimes {
    double prob = 0, times = 0;  // ten-thousandths
};

// Sums of numbers by name. A unit has only a few, so a linear search is faster than a map.
class NamedNumbers {
  public:
    double Get(std::string_view name) const {
        for (const auto& [held, value] : values_)
            if (held == name) return value;
        return 0;
    }
    bool Has(std::string_view name) const;
    double& FindOrAdd(std::string_view name);  // adds the name with 0 when it is missing
    bool Empty() const { return values_.empty(); }
    const std::vector<std::pair<std::string, double>>& All() const { return values_; }

  private:
    std::vector<std::pair<std::string, double>> values_;
};

// Name of the parameter that extends the lifetime of a group's effects and lets the group's triggers fire
// more often.
std::string GroupTimeName(int group);

struct Streaks {
    std::map<int, ChanceTimes> byKey;
    double streak = 0;  // number of strikes in the attack that is being prepared
};

struct PursuitChance {
    double prob = 0;
    int skillid = 0;  // 0: none
};

struct Immunity {
    std::map<int, int> immuneList;  // group -> number of effects that grant the immunity
    double prob = 0;
};

// Marks attract attackers of certain soldier types within a certain distance.
class Marks {
  public:
    void Add(int group, int soldierType, double range);
    void Remove(int group, int soldierType, double range);
    // Whether a mark attracts an attacker of that type at that distance. Marks of groups to which the
    // attacker is immune don't count.
    bool Attracts(int soldierType, double distance, const Immunity& attacker) const;

    struct Mark {
        int group, soldierType;
        double range;
        int count;
    };
    const std::vector<Mark>& All() const { return marks_; }

  private:
    std::vector<Mark> marks_;
};

struct Conditions {
    int DISABLE = 0, DAZE = 0, MAX_DMG = 0, MIN_DMG = 0, STOP = 0, CONFUSED = 0, DECAY = 0, SHACKLES = 0,
        REFUSE_ACTION = 0;   // number of effects that hold each condition
    int PLAGUE_DIFFUSE = 0;  // id of the skill that reaches the whole board; 0: none
    std::optional<ChanceTimes> COUNTER, CRITICAL;
    std::optional<Streaks> STREAK;
    std::optional<PursuitChance> PURSUIT;
    Immunity BUFF_IMMUNE;
    Marks MARKED;
    NamedNumbers SP_PARAMS, SP_PARAMS_REF;
    Corrections corrections;
};

}  // namespace battle

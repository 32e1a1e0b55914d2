// What effects write on a unit for others to read: counters, chances, flags, parameters, corrections.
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

// Summed numbers by name. A unit holds a handful, so a walk beats a map.
class NamedNumbers {
  public:
    double Get(std::string_view name) const {
        for (const auto& [held, value] : values_)
            if (held == name) return value;
        return 0;
    }
    bool Has(std::string_view name) const;
    double& At(std::string_view name);  // 0 at first
    void Remove(std::string_view name);
    bool Empty() const { return values_.empty(); }
    const std::vector<std::pair<std::string, double>>& All() const { return values_; }

  private:
    std::vector<std::pair<std::string, double>> values_;
};

// The parameter that lengthens effects of a group and adds firings to its triggers.
std::string GroupTimeName(int group);

struct Streaks {
    std::map<int, ChanceTimes> byKey;
    double streak = 0;  // strikes of the attack being prepared
};

struct PursuitChance {
    double prob = 0;
    int skillid = 0;  // 0: none
};

struct Immunity {
    std::map<int, int> immuneList;  // group -> effects that grant it
    double prob = 0;
};

// Marks draw attackers of certain soldier types that stand near enough.
class Marks {
  public:
    void Add(int group, int soldierType, double range);
    void Remove(int group, int soldierType, double range);
    // Whether an attacker of that type at that distance sees one; groups it is immune to don't count.
    bool Seen(int soldierType, double distance, const Immunity& attacker) const;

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
        REFUSE_ACTION = 0;   // how many effects hold each
    int PLAGUE_DIFFUSE = 0;  // skill id
    std::optional<ChanceTimes> COUNTER, CRITICAL;
    std::optional<Streaks> STREAK;
    std::optional<PursuitChance> PURSUIT;
    Immunity BUFF_IMMUNE;
    Marks MARKED;
    NamedNumbers SP_PARAMS, SP_PARAMS_REF;
    Corrections corrections;
};

}  // namespace battle

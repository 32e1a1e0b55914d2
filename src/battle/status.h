// State of a battle between two rounds, for comparison with the server and for resuming the battle.
#pragma once
#include <cstdint>
#include <vector>

namespace battle {

class CombatField;

struct CombatStatus {
    struct Stack {
        double count;
        int initPos;
    };
    struct Team {
        std::vector<Stack> soldiers;
        bool isOut;
        int winTimes;
    };
    struct Army {
        std::vector<int> combatQueue, deadQueue;  // positions of teams in the army, from 1
        std::vector<Team> teams;
    };
    Army attack, defence;
    int fieldId = 0, source = 0;
    double maxTime = 0;
    uint32_t initSeed = 0, seed = 0;
    uint32_t checkTag = 0;

    uint32_t CheckTagHash() const;
};

}  // namespace battle

// How a battle stands between two rounds: compared with the server's, and put back to fight again from there.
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
        std::vector<int> combatQueue, deadQueue;  // places of teams, from 1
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

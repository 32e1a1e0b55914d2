// Preview of a team at the start of a fight: its stacks on their tiles, its hero behind them.
#pragma once
#include "engine/node.h"
#include "record/names/army.h"
#include "rules/army/formation.h"

std::map<int, int64_t> StartSlots(const Formation::Troops& troops);  // start slot -> soldier type

class Lineup final : public engine::Node {
  public:
    Lineup();
    void Show(const Formation::Troops& troops, const PtrTo<record::hero>& hero);

  private:
    struct Stack {
        engine::NodePtr node, head;
    };
    std::vector<Stack> stacks_;  // by start slot, beginning with slot 1
    engine::NodePtr hero_;
};

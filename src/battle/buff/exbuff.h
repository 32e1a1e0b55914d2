// Extended buff lists of skills. Each entry selects units and gives them effects and triggers.
#pragma once
#include <string>
#include <vector>

#include "battle/buff/formula.h"

namespace battle {

struct ExBuff {
    ExBuff(const script::Table& entry, const std::string& where);
    static std::vector<ExBuff> List(const script::Table& list, const std::string& where);

    struct Element {
        bool isTrigger;  // false: an effect
        int id;
    };
    // The unit that gets the effects and triggers: a function (owner) -> unit, or a mask of BUFF_OWNER that
    // selects all such units of both sides. Without a target it is the owner.
    Formula target;
    bool byMask;
    Formula filter;  // (owner, candidate) -> true
    std::vector<Element> tmpl;
};

}  // namespace battle

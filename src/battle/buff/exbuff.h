// Extended buff lists of skills: effects and triggers for units that an entry chooses.
#pragma once
#include <string>
#include <vector>

#include "battle/buff/formula.h"

namespace battle {

struct ExBuff {
    ExBuff(const script::Table& entry, const std::string& where);
    static std::vector<ExBuff> List(const script::Table& list, const std::string& where);

    struct Element {
        bool isTrigger;  // else an effect
        int id;
    };
    Formula
        target;  // (owner) -> unit, or a mask of BUFF_OWNER: all such units of both sides; absent: the owner
    bool byMask;
    Formula filter;  // (owner, candidate) -> true
    std::vector<Element> tmpl;
};

}  // namespace battle

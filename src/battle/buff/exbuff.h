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
    int owners =
        0;  // BUFF_OWNER bits: all such units of both sides; 0: by the formula, else the owner itself
    Formula target;  // (owner) -> unit
    Formula filter;  // (owner, candidate) -> true
    std::vector<Element> tmpl;
};

}  // namespace battle

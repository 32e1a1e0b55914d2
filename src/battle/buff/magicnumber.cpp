#include "battle/buff/magicnumber.h"

#include <span>

#include "battle/buff/corrections.h"
#include "battle/buff/effect.h"

namespace battle {
namespace {

// A range of levels in which each level adds `step`. It begins after the previous range's last level and ends
// with the level `to`.
struct Piece {
    int to;
    double step;
};
constexpr Piece first[] = {{15, 1},  {42, 2},  {48, 4},  {66, 8},  {72, 14},
                           {78, 20}, {84, 30}, {90, 40}, {100, 60}};
constexpr Piece second[] = {{36, 12}, {78, 18}, {100, 24}};

double ValueAtLevel(std::span<const Piece> pieces, double start, double level) {
    if (!(level >= 1 && level <= 100) || level != static_cast<int>(level)) return 0;
    double value = start;
    int from = 1;
    for (const Piece& piece : pieces) {
        const int to = std::min(piece.to, static_cast<int>(level));
        if (to > from) value += (to - from) * piece.step;
        from = piece.to;
        if (to < piece.to) break;
    }
    return value;
}

}  // namespace

double GetNum(double level) { return ValueAtLevel(first, 50, level); }

double GetNum2(double level, const BuffEffect& effect, BuffOwner& attacker, BuffOwner& target) {
    static const CorrectionKey factors = KeyOf("MagicNumber_Mul"), additions = KeyOf("MagicNumber_Abs");
    const StrikeType schools{
        .kind = DamageFilter::MAGIC, .subtypes = effect.m_tTmpl->schools, .filters = false};
    double number = ValueAtLevel(second, 32, level);
    // Corrections only apply to effects whose template has a "type". MergeStrikeCorrections is called for all
    // effects, because it also merges the target's entries into the attacker's table.
    const bool typed = effect.m_tTmpl->table.Sub("params").Has("type");
    for (const CorrectionPtr& entry : MergeStrikeCorrections(attacker, &target, factors))
        if (typed && schools.Includes(*entry))
            number = number * (COMBAT_CALC_UNIT + entry->value) / COMBAT_CALC_UNIT;
    for (const CorrectionPtr& entry : MergeStrikeCorrections(attacker, &target, additions))
        if (typed && schools.Includes(*entry)) number += entry->value;
    return number;
}

}  // namespace battle

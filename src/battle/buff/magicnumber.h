// Numbers of hero magic that depend on the level.
#pragma once

namespace battle {

class BuffEffect;
class BuffOwner;

// Returns the magic number of a level, which descriptions of skills ("magicNum") and some formulas use.
// Returns 0 for levels outside 1 to 100 and for levels that aren't whole numbers.
double GetNum(double level);

// Returns the magic number for the formulas of magic damage, healing and summons. Applies the custom
// corrections "MagicNumber_Mul" and "MagicNumber_Abs" of the attacking hero and of the target that cover the
// effect's schools.
double GetNum2(double level, const BuffEffect& effect, BuffOwner& attacker, BuffOwner& target);

}  // namespace battle

// The numbers of hero magic by level.
#pragma once

namespace battle {

class BuffEffect;
class BuffOwner;

// 0 outside the levels 1 to 100 and for levels that are no whole number.
double GetNum(double level);

// Changed by the custom corrections "MagicNumber_Mul" and "MagicNumber_Abs" of the striking hero and the
// struck unit that cover the effect's schools.
double GetNum2(double level, const BuffEffect& effect, BuffOwner& attacker, BuffOwner& target);

}  // namespace battle

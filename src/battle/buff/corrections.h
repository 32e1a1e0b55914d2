// Rates that effects add to the damage and healing that a unit deals or receives.
#pragma once
#include <array>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "battle/combatenum.h"

namespace battle {

class BuffOwner;

struct Correction {
    int tmplid = 0;                // template id of the effect that added it
    int type = 0;                  // damage type code of the hits that it applies to
    double value = 0;              // ten-thousandths
    std::function<bool()> filter;  // empty: always applies
};
using CorrectionPtr = std::shared_ptr<Correction>;

// One entry for each effect template, in ascending order of template ids.
class CorrectionList {
  public:
    CorrectionPtr Find(int tmplid) const;
    void Put(const CorrectionPtr& entry);  // replaces the entry of the same template
    void Remove(int tmplid);
    // Takes over every entry of `other`. The records are shared, not copied.
    void Merge(const CorrectionList& other);
    auto begin() const { return entries_.begin(); }
    auto end() const { return entries_.end(); }

  private:
    std::vector<CorrectionPtr> entries_;
};

// Identifies a table of corrections: DMG_ADD, DMG_MUL, DOT_ADD, HEAL_ADD, or a custom text that an effect and
// the code that reads it agree on.
using CorrectionKey = int;
constexpr CorrectionKey KeyOf(SP_CONDITION condition) { return static_cast<int>(condition); }
CorrectionKey KeyOf(std::string_view custom);
std::string CustomKeyName(CorrectionKey key);  // "" for an SP_CONDITION

class Corrections {
  public:
    struct Table {
        CorrectionKey key;
        std::array<std::optional<CorrectionList>, 3> byRole;
    };
    const std::vector<Table>& Tables() const { return tables_; }
    // Returns null until an effect has created the table of that key and role.
    CorrectionList* Find(CorrectionKey key, ROLE role);
    CorrectionList& FindOrAdd(CorrectionKey key, ROLE role);

  private:
    std::vector<Table> tables_;
};

// Returns the entries that apply to a strike: the attacker's attacking ones and the target's defending ones.
// If the attacker has a table for this key, the target's entries are merged into it and stay there, because
// the server's simulation does the same.
const CorrectionList& MergeStrikeCorrections(BuffOwner& attacker, BuffOwner* target, CorrectionKey key);

enum class DamageFilter { PHYSIC = 0, MAGIC = 1, ANY = 2 };
struct StrikeType {
    DamageFilter kind;
    int subtypes;  // mask; an entry only applies when it covers all of them
    bool filters = true;  // false: the entries' filters are ignored
    bool logged = false;  // logs every entry that applies, for the editor
    bool Includes(const Correction& entry) const;
};

// The sum of the entries that apply, and the product of their (10000 + value) / 10000.
double SumCorrections(BuffOwner& attacker, BuffOwner& target, CorrectionKey key, const StrikeType& strike);
double MultiplyCorrections(BuffOwner& attacker, BuffOwner& target, CorrectionKey key,
                           const StrikeType& strike);

}  // namespace battle

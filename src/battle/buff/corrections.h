// Rates that effects add to a unit's damage and healing, dealt or received.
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
    int tmplid = 0;                // of the effect that wrote it
    int type = 0;                  // damage type code of the hits that it counts for
    double value = 0;              // ten-thousandths
    std::function<bool()> filter;  // none: always counts
};
using CorrectionPtr = std::shared_ptr<Correction>;

// One entry for each effect template, in ascending order of their ids.
class CorrectionList {
  public:
    CorrectionPtr Find(int tmplid) const;
    void Put(const CorrectionPtr& entry);  // replaces the one of the same template
    void Remove(int tmplid);
    void Merge(const CorrectionList& other);  // takes over every entry of the other; the records are shared
    auto begin() const { return entries_.begin(); }
    auto end() const { return entries_.end(); }

  private:
    std::vector<CorrectionPtr> entries_;
};

// Names a table of corrections: DMG_ADD, DMG_MUL, DOT_ADD, HEAL_ADD, or a text that an effect and its reader
// agree on.
using CorrectionKey = int;
constexpr CorrectionKey KeyOf(SP_CONDITION condition) { return static_cast<int>(condition); }
CorrectionKey KeyOf(std::string_view custom);
std::string CustomText(CorrectionKey key);  // "" for a condition

class Corrections {
  public:
    struct Table {
        CorrectionKey key;
        std::array<std::optional<CorrectionList>, 3> byRole;
    };
    const std::vector<Table>& Tables() const { return tables_; }
    // Nothing until an effect made the table of that key and role.
    CorrectionList* Find(CorrectionKey key, ROLE role);
    CorrectionList& At(CorrectionKey key, ROLE role);

  private:
    std::vector<Table> tables_;
};

// The entries that count for a strike: the attacker's own ones and the target's defending ones. When the
// attacker has a table of this key, the target's entries move into it and stay there, as the server's run has
// it.
const CorrectionList& StrikeCorrections(BuffOwner& attacker, BuffOwner* target, CorrectionKey key);

enum class KindTest { PHYSIC = 0, MAGIC = 1, ANY = 2 };
struct StrikeType {
    KindTest kind;
    int subtypes;  // mask; an entry must cover all of them
    bool filters = true;  // false: entries count whatever their filter says
    bool logged = false;  // the editor sees every entry that counts
    bool Counts(const Correction& entry) const;
};

// The sum, or the product of (10000 + value) / 10000, of what counts.
double AddedRates(BuffOwner& attacker, BuffOwner& target, CorrectionKey key, const StrikeType& strike);
double Multipliers(BuffOwner& attacker, BuffOwner& target, CorrectionKey key, const StrikeType& strike);

}  // namespace battle

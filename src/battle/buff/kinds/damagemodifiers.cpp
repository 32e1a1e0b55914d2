// Effects that add a rate to one of their owner's correction tables while they last.
#include "base/log.h"
#include "battle/buff/effect.h"
#include "battle/buff/ids.h"
#include "battle/buff/kinds/kinds.h"
#include "battle/buff/kinds/strike.h"
#include "battle/field.h"
#include "battle/soldier.h"
#include "battle/team.h"

namespace battle {
namespace {

std::optional<CorrectionKey> KeyOfOperation(const KindParams& params, bool all) {
    const std::string optype = params.params.Text("optype");
    if (optype == "add") return KeyOf(SP_CONDITION::DMG_ADD);
    if (optype == "multiply") return KeyOf(SP_CONDITION::DMG_MUL);
    if (!all) return {};
    if (optype == "dotadd") return KeyOf(SP_CONDITION::DOT_ADD);
    if (optype == "healadd") return KeyOf(SP_CONDITION::HEAL_ADD);
    if (optype == "custom") return KeyOf(params.params.Text("opcustomtype", "custom"));
    return {};
}

ROLE RoleOf(int role) { return role == 1 ? ROLE::ATK : role == 2 ? ROLE::DEF : ROLE::NONE; }

class Modifier : public EffectKind {
  public:
    Modifier(const KindParams& params, bool everyOperation)
        : value(params.Value("value")),
          key_(KeyOfOperation(params, everyOperation)),
          role_(RoleOf(params.Int("role"))),
          dmgtype_(params.Int("dmgtype")) {}

    bool Run(BuffEffect& effect, TRIG_TYPE when) const final {
        BuffOwner& owner = *effect.m_tOwner;
        if (!key_ || !AppliesTo(owner)) return false;
        CorrectionList& list = owner.m_tSPCondition.corrections.FindOrAdd(*key_, role_);
        const int tmplid = effect.m_tTmpl->tmplid;
        if (when == TRIG_TYPE::EXIT) {
            UpdateOnExit(effect, list);
            list.Remove(tmplid);
            return true;
        }
        bool counts = true;
        const std::optional<double> rate = EvaluateRate(effect, counts);
        if (!rate) return false;
        const CorrectionPtr entry = UpdateEntry(effect, list, *rate);
        if (counts)
            list.Put(entry);
        else
            list.Remove(tmplid);
        return true;
    }

  protected:
    virtual bool AppliesTo(const BuffOwner& owner) const { return owner.m_nType != BUFF_OWNER::GRID; }
    // Returns the rate that the effect adds, or no value when it can't act now. Sets `counts` to false if the
    // entry must be removed from the table.
    virtual std::optional<double> EvaluateRate(BuffEffect& effect, bool& counts) const = 0;
    virtual void UpdateOnExit(BuffEffect&, CorrectionList&) const {}
    virtual void PrepareEntry(BuffEffect&, Correction&) const {}

    // Returns the effect's entry with the new rate. Changes the existing entry if there is one, so that units
    // which took it over in a strike see the new rate.
    CorrectionPtr UpdateEntry(BuffEffect& effect, CorrectionList& list, double rate) const {
        CorrectionPtr entry = list.Find(effect.m_tTmpl->tmplid);
        if (!entry) {
            entry = std::make_shared<Correction>();
            entry->tmplid = effect.m_tTmpl->tmplid;
        }
        entry->type = dmgtype_;
        entry->value = rate;
        PrepareEntry(effect, *entry);
        return entry;
    }

    const Formula value;

  private:
    const std::optional<CorrectionKey> key_;
    const ROLE role_;
    const int dmgtype_;
};

struct DamageCorrect final : Modifier {
    explicit DamageCorrect(const KindParams& params) : Modifier(params, true) {}
    std::optional<double> EvaluateRate(BuffEffect& effect, bool&) const override {
        return value.IsFunction() ? value(effect.m_nLevel, *effect.m_tOwner) : 0;
    }
    void UpdateOnExit(BuffEffect& effect, CorrectionList& list) const override {
        bool counts;
        UpdateEntry(effect, list, *EvaluateRate(effect, counts));
    }
};

// Returns true and reports an error when the owner has no enemy. The enemy is only known while a strike is
// computed.
bool LacksEnemy(const BuffOwner& owner) {
    if (owner.enemy) return false;
    printMismatch("BuffHandle.BUFFDEFINES.DMG_BY_RANGE can be trigger at damage calculate process.");
    return true;
}

struct DamageByRange final : Modifier {
    explicit DamageByRange(const KindParams& params) : Modifier(params, false) {}
    bool AppliesTo(const BuffOwner& owner) const override { return owner.m_nType == BUFF_OWNER::SOLDIER; }
    std::optional<double> EvaluateRate(BuffEffect& effect, bool&) const override {
        if (LacksEnemy(*effect.m_tOwner)) return {};
        const CombatSoldier* owner = effect.m_tOwner->AsSoldier();
        // Null for a hero, who isn't on the board.
        const CombatSoldier* enemy = effect.m_tOwner->enemy->AsSoldier();
        const bool both = enemy && enemy->Alive() && owner->Alive();
        const int range = both ? Distance(*owner, *enemy).value_or(0) : 0;
        return value.IsFunction() ? value(effect.m_nLevel, range) : 0;
    }
};

struct DamageByBuff final : Modifier {
    int owner;  // 1: counts groups on the effect's owner, 2: on its enemy
    std::vector<int> groups;
    explicit DamageByBuff(const KindParams& params)
        : Modifier(params, false), owner(params.Int("owner")), groups(params.Ints("grouplist")) {}
    std::optional<double> EvaluateRate(BuffEffect& effect, bool& counts) const override {
        const BuffOwner* unit = owner == 1 ? effect.m_tOwner : owner == 2 ? effect.m_tOwner->enemy : nullptr;
        if (!unit) return {};
        const int count = unit->CountBuffsInGroups(groups);
        counts = count > 0;
        return value.IsFunction() ? value(effect.m_nLevel, count) : 0;
    }
};

struct DamageByBuffedSoldier final : Modifier {
    int team;
    std::vector<int> groups;
    explicit DamageByBuffedSoldier(const KindParams& params)
        : Modifier(params, false), team(params.Int("team")), groups(params.Ints("grouplist")) {}
    std::optional<double> EvaluateRate(BuffEffect& effect, bool& counts) const override {
        if (team != static_cast<int>(TEAM_TYPE::SAME) && team != static_cast<int>(TEAM_TYPE::DIFFERENT))
            return {};
        const BuffOwner& owner = *effect.m_tOwner;
        const bool side = owner.isDefend == (team == static_cast<int>(TEAM_TYPE::SAME));
        int count = 0;
        for (const auto& soldier : owner.field->GetTeam(side)->m_tSoldiers)
            count += soldier->CountBuffsInGroups(groups) > 0;
        counts = count > 0;
        return value.IsFunction() ? value(effect.m_nLevel, count) : 0;
    }
};

// Applies to enemies whose template has certain values.
struct DmgByTargetTmpl final : Modifier {
    std::vector<script::Entry> filter;
    bool filtered;
    explicit DmgByTargetTmpl(const KindParams& params)
        : Modifier(params, false),
          filter(params.params.Sub("filter").Entries()),
          filtered(params.params.Sub("filter")) {}
    bool AppliesTo(const BuffOwner& owner) const override { return owner.m_nType == BUFF_OWNER::SOLDIER; }
    std::optional<double> EvaluateRate(BuffEffect& effect, bool&) const override {
        if (LacksEnemy(*effect.m_tOwner)) return {};
        return value.IsFunction() ? value.ForLevel(effect.m_nLevel) : 0;
    }
    void PrepareEntry(BuffEffect& effect, Correction& entry) const override {
        if (!filtered) return;
        entry.filter = [tmpl = effect.m_tTmpl, this,
                        owner = std::weak_ptr(effect.m_tOwner->shared_from_this())] {
            const auto alive = std::static_pointer_cast<BuffOwner>(owner.lock());
            return !alive || !alive->enemy || MatchesEnemy(*alive->enemy);
        };
    }

  private:
    bool MatchesEnemy(const BuffOwner& enemy) const {
        return std::all_of(filter.begin(), filter.end(), [&](const script::Entry& wanted) {
            const std::string& name = wanted.key.RawText();
            if (name == "type") return wanted.value.Number() == enemy.type;
            if (name == "race") return wanted.value.Number() == enemy.race;
            if (name == "grade") return wanted.value.Number() == enemy.grade;
            return enemy.tmplTable[name] == wanted.value;
        });
    }
};

}  // namespace

KindPtr MakeDamageCorrect(const KindParams& params) { return std::make_unique<DamageCorrect>(params); }
KindPtr MakeDamageByRange(const KindParams& params) { return std::make_unique<DamageByRange>(params); }
KindPtr MakeDamageByBuff(const KindParams& params) { return std::make_unique<DamageByBuff>(params); }
KindPtr MakeDamageByBuffedSoldier(const KindParams& params) {
    return std::make_unique<DamageByBuffedSoldier>(params);
}
KindPtr MakeDmgByTargetTmpl(const KindParams& params) { return std::make_unique<DmgByTargetTmpl>(params); }

}  // namespace battle

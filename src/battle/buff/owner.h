// The base of every battle unit: it holds effects and triggers, and the conditions that they write.
#pragma once
#include <array>
#include <memory>
#include <vector>

#include "battle/attributes.h"
#include "battle/buff/conditions.h"
#include "battle/buff/timing.h"
#include "battle/combatenum.h"
#include "battle/log.h"
#include "script/object.h"

namespace battle {

class BuffEffect;
class BuffTrigger;
class CombatField;
class CombatHero;
class CombatSkill;
class CombatSoldier;
struct ExBuff;
using EffectPtr = std::shared_ptr<BuffEffect>;
using TriggerPtr = std::shared_ptr<BuffTrigger>;

class BuffOwner : public script::Object {
  public:
    BuffOwner(BUFF_OWNER type, CombatLog& log);
    ~BuffOwner() override;
    bool ScriptHoldsWeakly() const override { return true; }  // it goes with its battle

    const BUFF_OWNER m_nType;
    int id = 0;  // place in the team, negative when defending; 0 for heroes
    CombatField* field = nullptr;
    bool isDefend = false;
    double level = 0, star = 0;                        // of the unit's own record
    int tmplid = 0, type = -1, race = -1, grade = -1;  // of its template; -1: it has none
    script::Table tmplTable;                           // the template as data texts read it

    // The strike in progress; set and cleared by what computes damage.
    ROLE role = ROLE::NONE;
    BuffOwner* enemy = nullptr;
    CombatSkill* m_curSkill = nullptr;
    std::optional<double> damageTaken, damageDealt;  // of the last hit

    Attributes attributes;       // now
    Attributes finalAttributes;  // at the start of the round
    Conditions m_tSPCondition;

    CombatSoldier* AsSoldier();  // nothing when the unit is of another kind
    CombatHero* AsHero();

    double GetSPParam(std::string_view name) const { return m_tSPCondition.SP_PARAMS.Get(name); }
    // Extra lifetime of effects and extra firings of triggers of that group
    double GroupTime(int group) const;
    bool IsSPParamRef(std::string_view name) const { return m_tSPCondition.SP_PARAMS_REF.Get(name) > 0; }

    // Held effects in ascending order of their template ids.
    const std::vector<EffectPtr>& Buffs() const { return m_tBuffs; }
    EffectPtr GetBuff(int tmplid) const;
    void AddBuff(const EffectPtr& effect);
    void RemoveBuff(int tmplid);
    void EndBuff(BuffEffect& effect);  // its kind takes back what it did, then it is removed

    int PopTriggerId() { return ++m_triggerIdSeq; }
    void AddTrigger(const TriggerPtr& trigger);
    void RemoveTrigger(BuffTrigger& trigger);
    std::vector<TriggerPtr> Triggers() const;               // armed ones by timing, then by age
    int CountGroups(const std::vector<int>& groups) const;  // held effects and armed triggers of these groups

    void CheckTrigger(TRIG_TIMING timing);

    // Each gives what the owner then holds; nothing when none was made.
    EffectPtr CreateBuff(BuffOwner& source, int tmplId, double level = 1, const script::Table& params = {});
    TriggerPtr CreateBuffTrigger(BuffOwner& source, int tmplId, double level = 1,
                                 const script::Table& params = {});
    void ExCreate(BuffOwner& source, const std::vector<ExBuff>& list, double level);

    void ResetBuff();  // forgets everything without ending it: a new round
    void ClearBuffs();  // death: every effect ends, those that survive it come back

    template <class... T>
    void Log(const char* module, std::string_view format, const T&... args) const {
        m_log.Write(module, format, args...);
    }

    void DumpTable(const char* module, std::string_view label, const script::Table& table) const {
        m_log.Dump(module, label, table);
    }
    bool InEditor() const { return m_log.editor; }

  protected:
    virtual void OnBuffChange() {}  // after an effect came or went

  private:
    CombatLog& m_log;
    std::vector<EffectPtr> m_tBuffs;
    std::array<std::vector<TriggerPtr>, TRIG_TIMING_COUNT + 1> m_tTriggerCheckList;  // in the order of arming
    int m_triggerIdSeq = 0;
};

}  // namespace battle

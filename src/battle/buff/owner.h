// Base class of all battle units. It holds effects, triggers and the conditions that effects set.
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
    bool IsHeldWeaklyByScripts() const override { return true; }  // destroyed with its battle

    const BUFF_OWNER m_nType;
    int id = 0;  // position in the team, negative for defenders; 0 for heroes
    CombatField* field = nullptr;
    bool isDefend = false;
    double level = 0, star = 0;                        // the unit's own level and star
    int tmplid = 0, type = -1, race = -1, grade = -1;  // values from its template; -1: no template
    script::Table tmplTable;                           // the template as scripts see it

    // The current strike. The damage code sets and clears these.
    ROLE role = ROLE::NONE;
    BuffOwner* enemy = nullptr;
    CombatSkill* m_curSkill = nullptr;
    std::optional<double> damageTaken, damageDealt;  // damage of the latest hit

    Attributes attributes;       // current values
    Attributes finalAttributes;  // values at the start of the round
    Conditions m_tSPCondition;

    CombatSoldier* AsSoldier();  // null when the unit is of another kind
    CombatHero* AsHero();

    double GetSPParam(std::string_view name) const { return m_tSPCondition.SP_PARAMS.Get(name); }
    // Extra lifetime of that group's effects and extra firings of its triggers.
    double AddedGroupTime(int group) const;
    bool IsSPParamRef(std::string_view name) const { return m_tSPCondition.SP_PARAMS_REF.Get(name) > 0; }

    // Effects on the unit, in ascending order of template ids.
    const std::vector<EffectPtr>& Buffs() const { return m_tBuffs; }
    EffectPtr GetBuff(int tmplid) const;
    void AddBuff(const EffectPtr& effect);
    void RemoveBuff(int tmplid);
    void EndBuff(BuffEffect& effect);  // lets its kind undo its changes, then removes it

    int PopTriggerId() { return ++m_triggerIdSeq; }
    void AddTrigger(const TriggerPtr& trigger);
    void RemoveTrigger(BuffTrigger& trigger);
    std::vector<TriggerPtr> Triggers() const;               // active triggers by timing, then by age
    // Number of effects and active triggers in these groups.
    int CountBuffsInGroups(const std::vector<int>& groups) const;

    void CheckTrigger(TRIG_TIMING timing);

    // Create an effect or a trigger on this unit. Return the one that the unit then holds, or null when
    // nothing was created.
    EffectPtr CreateBuff(BuffOwner& source, int tmplId, double level = 1, const script::Table& params = {});
    TriggerPtr CreateBuffTrigger(BuffOwner& source, int tmplId, double level = 1,
                                 const script::Table& params = {});
    void ExCreate(BuffOwner& source, const std::vector<ExBuff>& list, double level);

    void ResetBuff();  // for a new round: drops all effects and triggers without running their ends
    void ClearBuffs();  // on death: ends all effects, then restarts those that survive death

    template <class... T>
    void Log(const char* module, std::string_view format, const T&... args) const {
        m_log.Write(module, format, args...);
    }

    void DumpTable(const char* module, std::string_view label, const script::Table& table) const {
        m_log.Dump(module, label, table);
    }
    bool IsInEditor() const { return m_log.editor; }

  protected:
    virtual void OnBuffChange() {}  // called after an effect was added or removed

  private:
    CombatLog& m_log;
    std::vector<EffectPtr> m_tBuffs;
    // Triggers of each timing, in the order in which they were added.
    std::array<std::vector<TriggerPtr>, TRIG_TIMING_COUNT + 1> m_tTriggerCheckList;
    int m_triggerIdSeq = 0;
};

}  // namespace battle

// Templates of buff effects and buff triggers. Each is read once from its config table and shared.
#pragma once
#include <memory>
#include <unordered_map>

#include "battle/buff/formula.h"
#include "battle/buff/timing.h"
#include "config/names/skills.h"

namespace battle {

class EffectKind;
class TriggerCondition;

// What happens to the level when an effect is applied to an owner that already has it. With a number that
// isn't listed here, the effect runs again, but keeps its level and source.
enum class STACK_TYPE { IGNORED = -1, ADD = 1, MAX = 2, REPLACE = 3 };

struct Animation {
    int id = 0, anchor = 1;  // 0: none
};

struct BuffEffectTmpl {
    BuffEffectTmpl(const config::effect& row, int id);
    ~BuffEffectTmpl();

    int id;      // the requested id
    int tmplid;  // the id under which owners hold it
    int type;
    int group;                    // 0: none
    int ownertype;                // mask of BUFF_OWNER
    double lifebase, lifegrowth;  // ms of logic time
    STACK_TYPE stack;
    Animation trig, loop, exit;
    int schools;                             // params.type, a mask of MAGIC_TYPE for magic
    std::unique_ptr<const EffectKind> kind;  // null when there is no kind with this number
    script::Table table;
};

struct BuffTriggerTmpl {
    BuffTriggerTmpl(const config::trigger& row, int id);
    ~BuffTriggerTmpl();

    int id, tmplid;
    TRIG_TIMING timing;
    TRIG_DEFINES type;
    int group;                                // 0: none
    int maxtimes;                             // -1: unlimited
    double inverval, delay, update_interval;  // ms of logic time; 0: none
    Formula trigprobfunc, lasttimefunc;
    std::vector<int> effectlist;
    bool rmeffect;
    std::unique_ptr<const TriggerCondition> condition;  // null: the trigger never fires
    script::Table table;
};

using EffectTmplPtr = std::shared_ptr<const BuffEffectTmpl>;
using TriggerTmplPtr = std::shared_ptr<const BuffTriggerTmpl>;

// Provides templates to a battle. The editor and tests use implementations of their own.
class BuffGetter {
  public:
    virtual ~BuffGetter() = default;
    // Return null when there is no such template.
    virtual EffectTmplPtr GetEffectTmpl(int id) = 0;
    virtual TriggerTmplPtr GetTriggerTmpl(int id) = 0;
};

// The game's tables "config/buff/effects/<id>.lua" and "config/buff/triggers/<id>.lua".
class BuffTables : public BuffGetter {
  public:
    explicit BuffTables(bool keep = true) : keep_(keep) {}  // false: every call reads the file again
    EffectTmplPtr GetEffectTmpl(int id) override;
    TriggerTmplPtr GetTriggerTmpl(int id) override;

  private:
    const bool keep_;
    std::unordered_map<int, EffectTmplPtr> effects_;
    std::unordered_map<int, TriggerTmplPtr> triggers_;
};

}  // namespace battle

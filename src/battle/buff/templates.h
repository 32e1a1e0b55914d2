// Templates of buff effects and buff triggers, read once from their config tables and shared by all that is
// made of them.
#pragma once
#include <memory>
#include <unordered_map>

#include "battle/buff/formula.h"
#include "battle/buff/timing.h"

namespace battle {

class EffectKind;
class TriggerCondition;

// What a second application does to an effect that its owner holds.
enum class STACK_TYPE { IGNORED = -1, ADD = 1, MAX = 2, REPLACE = 3 };  // others keep level and source

struct Animation {
    int id = 0, anchor = 1;  // 0: none
};

struct BuffEffectTmpl {
    BuffEffectTmpl(const script::Table& table, int id);
    ~BuffEffectTmpl();

    int id;      // the id that was asked for
    int tmplid;  // the id that owners hold it under
    int type;
    int group;                    // 0: none
    int ownertype;                // mask of BUFF_OWNER
    double lifebase, lifegrowth;  // logic ms
    STACK_TYPE stack;
    Animation trig, loop, exit;
    int schools;                             // params.type, a mask of MAGIC_TYPE for magic
    std::unique_ptr<const EffectKind> kind;  // none when no kind has this number
    script::Table table;
};

struct BuffTriggerTmpl {
    BuffTriggerTmpl(const script::Table& table, int id);
    ~BuffTriggerTmpl();

    int id, tmplid;
    TRIG_TIMING timing;
    TRIG_DEFINES type;
    int group;                                // 0: none
    int maxtimes;                             // -1: without limit
    double inverval, delay, update_interval;  // logic ms, 0: none
    Formula trigprobfunc, lasttimefunc;
    std::vector<int> effectlist;
    bool rmeffect;
    std::unique_ptr<const TriggerCondition> condition;  // none: never holds
    script::Table table;
};

using EffectTmplPtr = std::shared_ptr<const BuffEffectTmpl>;
using TriggerTmplPtr = std::shared_ptr<const BuffTriggerTmpl>;

// Where a battle asks for templates; the editor and tests put their own in place.
class BuffGetter {
  public:
    virtual ~BuffGetter() = default;
    // Nothing when there is no such template.
    virtual EffectTmplPtr GetEffectTmpl(int id) = 0;
    virtual TriggerTmplPtr GetTriggerTmpl(int id) = 0;
};

// The game's tables "config/buff/effects/<id>.lua" and "config/buff/triggers/<id>.lua".
class BuffTables : public BuffGetter {
  public:
    explicit BuffTables(bool keep = true) : keep_(keep) {}  // false: files are read anew at every call
    EffectTmplPtr GetEffectTmpl(int id) override;
    TriggerTmplPtr GetTriggerTmpl(int id) override;

  private:
    const bool keep_;
    std::unordered_map<int, EffectTmplPtr> effects_;
    std::unordered_map<int, TriggerTmplPtr> triggers_;
};

}  // namespace battle

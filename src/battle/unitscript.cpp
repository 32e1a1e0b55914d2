// Gives formulas read access to units. Nothing can be written, and absent fields read as nil.
#include "battle/buff/effect.h"
#include "battle/field.h"

namespace battle {
namespace {

class ReadOnlyAttributes final : public script::Object {
  public:
    ReadOnlyAttributes(BuffOwner& unit, Attributes BuffOwner::* which)
        : unit_(std::static_pointer_cast<BuffOwner>(unit.shared_from_this())), which_(which) {}
    script::Value ScriptGet(std::string_view name) override {
        const std::shared_ptr<BuffOwner> unit = unit_.lock();
        return unit ? ((*unit).*which_).Get(name) : script::Value();
    }
    std::string ScriptName() const override { return "attributes"; }

  private:
    const std::weak_ptr<BuffOwner> unit_;
    Attributes BuffOwner::* const which_;
};

// The battle without the methods that would run or change it.
class ReadOnlyBattle final : public script::Object {
  public:
    explicit ReadOnlyBattle(BuffOwner& unit)
        : unit_(std::static_pointer_cast<BuffOwner>(unit.shared_from_this())) {}
    script::Value ScriptGet(std::string_view name) override {
        const std::shared_ptr<BuffOwner> unit = unit_.lock();
        return unit ? unit->field->ScriptGet(name) : script::Value();
    }
    const script::Methods* ScriptMethods() const override;
    std::string ScriptName() const override { return "field"; }

  private:
    template <auto ask>
    static script::Results CallOnField(script::Object& self, script::Args args) {
        const std::shared_ptr<BuffOwner> unit = dynamic_cast<ReadOnlyBattle&>(self).unit_.lock();
        return unit ? script::Call<ask>(*unit->field, args) : script::Results();
    }
    const std::weak_ptr<BuffOwner> unit_;
};
const script::Methods* ReadOnlyBattle::ScriptMethods() const {
    static const script::Methods methods{{"GetTeamHero", &CallOnField<&CombatField::GetTeamHero>},
                                         {"GetTeam", &CallOnField<&CombatField::GetTeam>},
                                         {"CheckValid", &CallOnField<&CombatField::CheckValid>},
                                         {"CheckBattleEnd", &CallOnField<&CombatField::CheckBattleEnd>},
                                         {"IsHaveTimeOut", &CallOnField<&CombatField::IsHaveTimeOut>}};
    return &methods;
}

script::Value ScriptValueOf(script::Object* object) {
    return object ? script::Value(object->shared_from_this()) : script::Value();
}
script::Table ScriptValueOf(Point point) { return script::Table::New({{"x", point.x}, {"y", point.y}}); }

script::Value ScriptValueOf(const HexTile* tile) {
    if (!tile) return {};
    const Hex& hex = tile->m_tCoord;
    script::Table shown =
        script::Table::New({{"m_tCoord", script::Table::New({{"q", hex.q}, {"r", hex.r}, {"s", hex.s}})},
                            {"m_tSoldier", ScriptValueOf(tile->m_tSoldier)}});
    if (const Obstacle* obstacle = tile->m_tObstacle)
        shown.Set("m_tObstacle",
                  script::Table::New(
                      {{"cost", obstacle->cost}, {"flycost", obstacle->flycost}, {"icon", obstacle->icon}}));
    return shown;
}

script::Value ScriptValueOf(const CombatSkill* skill) {
    if (!skill) return {};
    return script::Table::New({{"m_tTmpl", skill->m_tTmpl->table},
                               {"m_nLevel", skill->m_nLevel},
                               {"m_nCold", skill->m_nCold},
                               {"isNormal", skill->isNormal},
                               {"owner", ScriptValueOf(skill->owner)}});
}

script::Table ScriptValueOf(const std::vector<SkillEntry>& skills) {
    script::Table list = script::Table::New();
    for (const SkillEntry& skill : skills)
        list.Append(script::Table::New(
            {{"template", skill.tmpl->table}, {"level", skill.level}, {"pos", skill.pos}}));
    return list;
}

script::Table ScriptValueOf(const Attributes& attributes) {
    script::Table shown = script::Table::New();
    for (int type = 0; type < ATTR_TYPE_COUNT; ++type)
        if (const auto attribute = static_cast<ATTR_TYPE>(type); attributes.Has(attribute))
            shown.Set(AttrKey(attribute), attributes[attribute]);
    return shown;
}

// The data from which the unit was created.
script::Table InfoOf(BuffOwner& unit) {
    script::Table info = script::Table::New({{"level", unit.level}, {"star", unit.star}});
    if (unit.tmplTable) info.Set("template", unit.tmplTable);
    const auto add = [&info](const auto& from) {
        info.Set("skills", ScriptValueOf(from.skills));
        if constexpr (requires { from.attributes; })
            info.Set("attributes", ScriptValueOf(from.attributes));
        else
            info.Set("resid", from.resid), info.Set("pos", from.pos);
    };
    if (const CombatSoldier* soldier = unit.AsSoldier())
        add(soldier->info);
    else if (const CombatHero* hero = unit.AsHero())
        add(hero->info);
    else
        add(dynamic_cast<CombatWeapon&>(unit).info);
    return info;
}

script::Table ScriptValueOf(const ChanceTimes& chance) {
    return script::Table::New({{"prob", chance.prob}, {"times", chance.times}});
}

script::Table ScriptValueOf(const NamedNumbers& numbers) {
    script::Table shown = script::Table::New();
    for (const auto& [name, number] : numbers.All()) shown.Set(name, number);
    return shown;
}

// Returns the table under that key and creates it when it is missing.
script::Table EnsureSubTable(script::Table& table, script::Key key) {
    if (!table.Has(key)) table.Set(key, script::Table::New());
    return table.Sub(key);
}

// Returns the unit's conditions as a table, by their numbers in SP_CONDITION. Conditions that no effect holds
// are absent.
script::Table ScriptValueOf(const Conditions& conditions) {
    script::Table shown = script::Table::New();
    const auto set = [&shown](SP_CONDITION condition, const script::Value& value) {
        shown.Set(static_cast<int>(condition), value);
    };
    for (const auto& [condition, number] : {std::pair{SP_CONDITION::DISABLE, conditions.DISABLE},
                                            {SP_CONDITION::DAZE, conditions.DAZE},
                                            {SP_CONDITION::MAX_DMG, conditions.MAX_DMG},
                                            {SP_CONDITION::MIN_DMG, conditions.MIN_DMG},
                                            {SP_CONDITION::STOP, conditions.STOP},
                                            {SP_CONDITION::CONFUSED, conditions.CONFUSED},
                                            {SP_CONDITION::DECAY, conditions.DECAY},
                                            {SP_CONDITION::SHACKLES, conditions.SHACKLES},
                                            {SP_CONDITION::REFUSE_ACTION, conditions.REFUSE_ACTION},
                                            {SP_CONDITION::PLAGUE_DIFFUSE, conditions.PLAGUE_DIFFUSE}})
        if (number != 0) set(condition, number);
    if (conditions.COUNTER) set(SP_CONDITION::COUNTER, ScriptValueOf(*conditions.COUNTER));
    if (conditions.CRITICAL) set(SP_CONDITION::CRITICAL, ScriptValueOf(*conditions.CRITICAL));
    if (conditions.STREAK) {
        script::Table streaks = script::Table::New({{"streak", conditions.STREAK->streak}});
        for (const auto& [key, chance] : conditions.STREAK->byKey) streaks.Set(key, ScriptValueOf(chance));
        set(SP_CONDITION::STREAK, streaks);
    }
    if (const auto& pursuit = conditions.PURSUIT)
        set(SP_CONDITION::PURSUIT,
            script::Table::New({{"prob", pursuit->prob}, {"skillid", pursuit->skillid}}));
    if (const Immunity& immunity = conditions.BUFF_IMMUNE;
        immunity.prob != 0 || !immunity.immuneList.empty()) {
        script::Table groups = script::Table::New();
        for (const auto& [group, count] : immunity.immuneList) groups.Set(group, count);
        set(SP_CONDITION::BUFF_IMMUNE, script::Table::New({{"immuneList", groups}, {"prob", immunity.prob}}));
    }
    if (!conditions.SP_PARAMS.Empty()) set(SP_CONDITION::SP_PARAMS, ScriptValueOf(conditions.SP_PARAMS));
    if (!conditions.SP_PARAMS_REF.Empty())
        set(SP_CONDITION::SP_PARAMS_REF, ScriptValueOf(conditions.SP_PARAMS_REF));
    for (const Marks::Mark& mark : conditions.MARKED.All()) {
        script::Table marks = EnsureSubTable(shown, static_cast<int>(SP_CONDITION::MARKED)),
                      group = EnsureSubTable(marks, mark.group),
                      type = EnsureSubTable(group, mark.soldierType);
        type.Set(mark.range, mark.count);
    }
    for (const Corrections::Table& table : conditions.corrections.Tables()) {
        script::Table roles = script::Table::New();
        for (int role = 0; role < static_cast<int>(table.byRole.size()); ++role)
            if (const auto& entries = table.byRole[static_cast<size_t>(role)]) {
                script::Table list = EnsureSubTable(roles, role);
                for (const CorrectionPtr& entry : *entries)
                    list.Set(entry->tmplid,
                             script::Table::New({{"type", entry->type}, {"value", entry->value}}));
            }
        const std::string custom = CustomKeyName(table.key);
        custom.empty() ? shown.Set(table.key, roles) : shown.Set(custom, roles);
    }
    return shown;
}

script::Value Maybe(const std::optional<double>& number) {
    return number ? script::Value(*number) : script::Value();
}

script::Results GetSPParam(script::Object& self, script::Args args) {
    return dynamic_cast<BuffOwner&>(self).GetSPParam(args[0].Text());
}
script::Results IsSPParamRef(script::Object& self, script::Args args) {
    return dynamic_cast<BuffOwner&>(self).IsSPParamRef(args[0].Text());
}
script::Results GetBuff(script::Object& self, script::Args args) {
    const EffectPtr effect = dynamic_cast<BuffOwner&>(self).GetBuff(static_cast<int>(args[0].Int()));
    return effect ? script::Value(script::ObjectPtr(effect)) : script::Value();
}

script::Table EffectList(const BuffOwner& unit) {
    script::Table held = script::Table::New();
    for (const EffectPtr& effect : unit.Buffs()) held.Set(effect->m_tTmpl->tmplid, script::ObjectPtr(effect));
    return held;
}

const script::Methods unitMethods{
    {"GetSPParam", GetSPParam}, {"IsSPParamRef", IsSPParamRef}, {"GetBuff", GetBuff}};
const script::Methods soldierMethods{
    {{"GetSurroundSoldierAmount", script::Method<&CombatSoldier::GetSurroundSoldierAmount>},
     {"Alive", script::Method<&CombatSoldier::Alive>},
     {"IsDead", script::Method<&CombatSoldier::IsDead>},
     {"IsConfused", script::Method<&CombatSoldier::IsConfused>},
     {"Revivable", script::Method<&CombatSoldier::Revivable>},
     {"FindMoveTarget", script::Method<&CombatSoldier::FindMoveTarget>},
     {"CanBeKill", script::Method<&CombatSoldier::CanBeKill>}},
    &unitMethods};

}  // namespace

script::Value UnitFields::Get(BuffOwner& unit, std::string_view name) {
    if (name == "attributes" || name == "finalAttributes") {
        if (unit.m_nType == BUFF_OWNER::WEAPON) return {};
        const bool now = name == "attributes";
        script::Value& shown = now ? attributes_ : finalAttributes_;
        if (shown.IsNil())
            shown = script::ObjectPtr(std::make_shared<ReadOnlyAttributes>(
                unit, now ? &BuffOwner::attributes : &BuffOwner::finalAttributes));
        return shown;
    }
    if (name == "info") {
        if (!info_) info_ = InfoOf(unit);
        return info_;
    }
    if (name == "field") {
        if (field_.IsNil()) field_ = script::ObjectPtr(std::make_shared<ReadOnlyBattle>(unit));
        return field_;
    }
    if (name == "template") return unit.tmplTable ? script::Value(unit.tmplTable) : script::Value();
    if (name == "id") return unit.id;
    if (name == "isDefend") return unit.isDefend;
    if (name == "enemy") return unit.enemy ? script::Value(unit.enemy->shared_from_this()) : script::Value();
    if (name == "damageTaken") return Maybe(unit.damageTaken);
    if (name == "damageDealt") return Maybe(unit.damageDealt);
    if (name == "m_nType") return static_cast<int>(unit.m_nType);
    if (name == "m_curSkill") return ScriptValueOf(unit.m_curSkill);
    if (name == "m_tBuffs") return EffectList(unit);
    if (name == "m_tSPCondition") return ScriptValueOf(unit.m_tSPCondition);
    return {};
}

script::Value CombatSoldier::ScriptGet(std::string_view name) {
    if (name == "count") return count;
    if (name == "initCount") return initCount;
    if (name == "hp") return hp;
    if (name == "isSummon") return isSummon;
    if (name == "initPos") return initPos;
    if (name == "tile") return ScriptValueOf(tile);
    if (name == "deadTile") return ScriptValueOf(deadTile);
    if (name == "position") return ScriptValueOf(position);
    return m_shown.Get(*this, name);
}
script::Value CombatHero::ScriptGet(std::string_view name) { return m_shown.Get(*this, name); }
script::Value CombatWeapon::ScriptGet(std::string_view name) { return m_shown.Get(*this, name); }

const script::Methods* CombatSoldier::ScriptMethods() const { return &soldierMethods; }
const script::Methods* CombatHero::ScriptMethods() const { return &unitMethods; }
const script::Methods* CombatWeapon::ScriptMethods() const { return &unitMethods; }

}  // namespace battle

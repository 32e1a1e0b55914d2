// Units as formula texts read them. Nothing here can be written, and what is absent reads as nil.
#include "battle/buff/effect.h"
#include "battle/field.h"

namespace battle {
namespace {

class ShownAttributes final : public script::Object {
  public:
    ShownAttributes(BuffOwner& unit, Attributes BuffOwner::* which)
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

class ShownField final : public script::Object {
  public:
    explicit ShownField(BuffOwner& unit)
        : unit_(std::static_pointer_cast<BuffOwner>(unit.shared_from_this())) {}
    const script::Methods* ScriptMethods() const override;
    std::string ScriptName() const override { return "field"; }

  private:
    static script::Results GetTeamHero(script::Object& self, script::Args args) {
        const std::shared_ptr<BuffOwner> unit = dynamic_cast<ShownField&>(self).unit_.lock();
        CombatHero* hero = unit ? unit->field->GetTeamHero(args[0].Truth()) : nullptr;
        return hero ? script::Value(hero->shared_from_this()) : script::Value();
    }
    const std::weak_ptr<BuffOwner> unit_;
};
const script::Methods* ShownField::ScriptMethods() const {
    static const script::Methods methods{{"GetTeamHero", GetTeamHero}};
    return &methods;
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

const script::Methods unitMethods{
    {"GetSPParam", GetSPParam}, {"IsSPParamRef", IsSPParamRef}, {"GetBuff", GetBuff}};
const script::Methods soldierMethods{
    {{"GetSurroundSoldierAmount", script::Method<&CombatSoldier::GetSurroundSoldierAmount>},
     {"Alive", script::Method<&CombatSoldier::Alive>},
     {"IsDead", script::Method<&CombatSoldier::IsDead>}},
    &unitMethods};

}  // namespace

script::Value UnitFields::Get(BuffOwner& unit, std::string_view name) {
    if (name == "attributes" || name == "finalAttributes") {
        if (unit.m_nType == BUFF_OWNER::WEAPON) return {};
        const bool now = name == "attributes";
        script::Value& shown = now ? attributes_ : finalAttributes_;
        if (shown.IsNil())
            shown = script::ObjectPtr(std::make_shared<ShownAttributes>(
                unit, now ? &BuffOwner::attributes : &BuffOwner::finalAttributes));
        return shown;
    }
    if (name == "info") {
        if (!info_) {
            info_ = script::Table::New({{"level", unit.level}, {"star", unit.star}});
            if (unit.tmplTable) info_.Set("template", unit.tmplTable);
        }
        return info_;
    }
    if (name == "field") {
        if (field_.IsNil()) field_ = script::ObjectPtr(std::make_shared<ShownField>(unit));
        return field_;
    }
    if (name == "template") return unit.tmplTable ? script::Value(unit.tmplTable) : script::Value();
    if (name == "id") return unit.id;
    if (name == "isDefend") return unit.isDefend;
    if (name == "enemy") return unit.enemy ? script::Value(unit.enemy->shared_from_this()) : script::Value();
    if (name == "damageTaken") return Maybe(unit.damageTaken);
    if (name == "damageDealt") return Maybe(unit.damageDealt);
    return {};
}

script::Value CombatSoldier::ScriptGet(std::string_view name) {
    if (name == "count") return count;
    if (name == "initCount") return initCount;
    if (name == "hp") return hp;
    if (name == "isSummon") return isSummon;
    return m_shown.Get(*this, name);
}
script::Value CombatHero::ScriptGet(std::string_view name) { return m_shown.Get(*this, name); }
script::Value CombatWeapon::ScriptGet(std::string_view name) { return m_shown.Get(*this, name); }

const script::Methods* CombatSoldier::ScriptMethods() const { return &soldierMethods; }
const script::Methods* CombatHero::ScriptMethods() const { return &unitMethods; }
const script::Methods* CombatWeapon::ScriptMethods() const { return &unitMethods; }

}  // namespace battle

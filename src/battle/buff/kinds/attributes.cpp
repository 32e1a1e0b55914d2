// Effects that change a unit's attributes and parameters while they last.
#include <algorithm>
#include <cmath>

#include "base/text.h"
#include "battle/buff/effect.h"
#include "battle/buff/ids.h"
#include "battle/buff/kinds/kinds.h"
#include "battle/field.h"
#include "battle/hero.h"
#include "battle/soldier.h"
#include "battle/team.h"

namespace battle {
namespace {

struct ModifyAttr final : EffectKind {
    struct Change {
        std::string key;
        std::optional<ATTR_TYPE> attribute;
        bool absolute;  // false: in ten-thousandths of the value at the start of the round
        Formula value, extravalue;
        std::vector<int> racelist;
        Change(const KindParams& params)
            : key(params.params.Text("attrtype")),
              attribute(AttrOfKey(key)),
              absolute(params.params.Text("operate") == "absolute"),
              value(params.Value("value")),
              extravalue(params.Value("extravalue")),
              racelist(params.Ints("racelist")) {}
    };
    std::vector<Change> changes;
    std::vector<std::string> spparams;  // names of parameters that the formula gets after the level
    std::optional<double> valuestackmax;

    explicit ModifyAttr(const KindParams& params) {
        const script::Table list = params.params.Sub("addattrlist");
        if (params.Has("addattrtype") && list.Length() > 0) {
            for (int i = 1; i <= list.Length(); ++i) changes.emplace_back(params.Nested(list.Sub(i)));
        } else if (params.Has("attrtype") && params.Has("operate") && params.Has("value")) {
            changes.emplace_back(params);
            changes.back().extravalue = {};
            changes.back().racelist.clear();
        }
        spparams = base::Split(params.params.Text("spparams"));
        if (params.Has("valuestackmax")) valuestackmax = params.Number("valuestackmax");
    }

    // The formula is evaluated at every call, so a new level replaces the amount of the old one. All changes
    // share the effect's stored values, because the server's simulation does the same.
    bool Run(BuffEffect& effect, TRIG_TYPE when) const override {
        if (effect.m_tOwner->m_nType == BUFF_OWNER::GRID || effect.m_tSource->m_nType == BUFF_OWNER::GRID)
            return false;
        for (const Change& change : changes) Apply(effect, when, change);
        return true;
    }

  private:
    void Apply(BuffEffect& effect, TRIG_TYPE when, const Change& change) const {
        BuffOwner& owner = *effect.m_tOwner;
        const double total = EvaluateTotal(effect, change);
        const double start = change.attribute ? owner.finalAttributes[*change.attribute] : 0;
        auto amount = [&](double value) {
            return change.absolute ? value : start * value / COMBAT_CALC_UNIT;
        };
        double difference = 0;
        if (when == TRIG_TYPE::EFFECT) {
            difference = amount(total);
        } else if (when == TRIG_TYPE::EXIT) {
            difference = -amount(total);
            if (effect.stackTimes > 0) --effect.stackTimes;
        } else if (!valuestackmax || effect.stackTimes < *valuestackmax) {
            difference = amount(total) - amount(effect.value);
            ++effect.stackTimes;
        }
        effect.value = total;
        // Weapons have no attributes, and attributes with unknown keys are never read.
        if (change.attribute && owner.m_nType != BUFF_OWNER::WEAPON) {
            owner.attributes.Set(*change.attribute, owner.attributes[*change.attribute] + difference);
            if (CombatSoldier* soldier = owner.AsSoldier(); soldier && change.attribute == ATTR_TYPE::HP)
                soldier->hp = owner.attributes[ATTR_TYPE::HP];
        }
        effect.EditorLog("edtCbt:modifyattr type val=%s damage=%f", change.key, total);
    }

    double EvaluateTotal(BuffEffect& effect, const Change& change) const {
        BuffOwner& owner = *effect.m_tOwner;
        BuffOwner& source = *effect.m_tSource;
        double total = 0;
        if (change.value.IsFunction())
            total = spparams.empty() ? change.value(effect.m_nLevel, source, owner)
                                     : EvaluateWithParameters(effect, change.value);
        if (change.extravalue.IsFunction()) {
            double amount = 0;
            for (const auto& soldier : owner.field->GetTeam(owner.isDefend)->m_tSoldiers)
                amount += Contains(change.racelist, soldier->race);
            total += change.extravalue.CallWith(owner.field->GetTeamHero(false),
                                                owner.field->GetTeamHero(true), amount, effect.m_nLevel);
        }
        return total;
    }

    double EvaluateWithParameters(const BuffEffect& effect, const Formula& value) const {
        std::vector<script::Value> args{effect.m_nLevel};
        const NamedNumbers& held = effect.m_tOwner->m_tSPCondition.SP_PARAMS;
        for (const std::string& name : spparams)
            args.push_back(held.Has(name) ? script::Value(held.Get(name)) : script::Value());
        args.push_back(Formula::Argument(effect.m_tSource));
        args.push_back(Formula::Argument(effect.m_tOwner));
        return value.Run(script::Args(args.data(), args.size()));
    }
};

struct SPParams final : EffectKind {
    std::string name;
    Formula value;
    explicit SPParams(const KindParams& params)
        : name(params.params.Text("name")), value(params.Value("value")) {}

    bool Run(BuffEffect& effect, TRIG_TYPE when) const override {
        if (effect.m_tOwner->m_nType == BUFF_OWNER::GRID) return false;
        const double amount = value.ForLevel(effect.m_nLevel);
        effect.m_tOwner->m_tSPCondition.SP_PARAMS.FindOrAdd(name) +=
            when == TRIG_TYPE::EXIT ? -amount : amount;
        return true;
    }
};

}  // namespace

KindPtr MakeModifyAttr(const KindParams& params) { return std::make_unique<ModifyAttr>(params); }
KindPtr MakeSPParams(const KindParams& params) { return std::make_unique<SPParams>(params); }

}  // namespace battle

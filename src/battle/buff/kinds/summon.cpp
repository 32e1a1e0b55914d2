// Effects that summon a new stack for the side of their source.
#include <cmath>
#include <set>

#include "base/log.h"
#include "battle/buff/effect.h"
#include "battle/buff/ids.h"
#include "battle/buff/kinds/kinds.h"
#include "battle/buff/kinds/places.h"
#include "battle/buff/kinds/strike.h"
#include "battle/buff/magicnumber.h"
#include "battle/field.h"
#include "battle/map.h"
#include "battle/soldier.h"
#include "battle/team.h"

namespace battle {
namespace {

constexpr int mostSummons = 5;  // living summoned stacks on one side

struct Summon final : EffectKind {
    enum { START_SLOT = 1, NEXT_TO_FARTHEST_ENEMY = 2, NEXT_TO_OWNER = 3 };
    struct Change {
        std::optional<ATTR_TYPE> attribute;
        bool absolute;
        Formula value;
    };
    std::vector<int> templatelist;
    script::Table templates;
    Formula countFunc, starFunc, levelFunc;
    int initPos;
    double sumTimes;
    std::vector<Change> changes;

    explicit Summon(const KindParams& params)
        : templatelist(params.Ints("templatelist")),
          templates(params.params.Sub("templatelist")),
          countFunc(params.Value("countFunc")),
          starFunc(params.Value("starFunc")),
          levelFunc(params.Value("levelFunc")),
          initPos(params.Int("initPos")),
          sumTimes(params.Number("sumTimes", HUGE_VAL)) {
        const script::Table list = params.params.Sub("addattrlist");
        for (int i = 1; i <= list.Length(); ++i) {
            const KindParams entry = params.Nested(list.Sub(i));
            changes.push_back({AttrOfKey(entry.params.Text("attrtype")),
                               entry.params.Text("operate") == "absolute", entry.Value("value")});
        }
    }

    bool Run(BuffEffect& effect, TRIG_TYPE when) const override {
        BuffOwner& owner = *effect.m_tOwner;
        if (owner.m_nType == BUFF_OWNER::GRID) return false;
        if (when != TRIG_TYPE::EFFECT) return true;
        CombatField& field = *owner.field;
        const bool side = effect.m_tSource->isDefend;
        if (IsFull(*field.GetTeam(side), effect.m_tTmpl->tmplid) || templatelist.empty()) return false;
        owner.DumpTable("buffhandle", "summon template list", templates);
        const int drawn = templatelist[static_cast<size_t>(field.RandomNum(templatelist.size()))];
        const int tmplid = drawn == 0 ? owner.tmplid : drawn;
        const double count = CountToSummon(effect);
        if (!(count > 0)) {
            // A share of a single soldier can round down to 0. This is only reported as a bug, outside the
            // battle's log, because an error would close the connection.
            base::ReportBug(
                base::Format("summon count less than 0, effect template id:%d", effect.m_tTmpl->tmplid));
            return false;
        }
        const double star = starFunc(effect.m_nLevel, owner), level = levelFunc(effect.m_nLevel, owner);
        const auto info = field.GetSoldierInfo(tmplid, star, level);
        HexTile* tile = info ? Tile(effect, side, info->isfly) : nullptr;
        if (!tile) return false;
        CombatSoldier* summoned = field.CreateSummonCreature(*info, side, count, *tile);
        if (!summoned) return false;
        summoned->summonTag = field.GetTeam(side)->summonTag;
        summoned->summoneffectId = effect.m_tTmpl->tmplid;
        for (const Change& change : changes) Apply(change, effect, *summoned);
        return true;
    }

  private:
    bool IsFull(const CombatTeam& team, int effectId) const {
        int living = 0;
        std::set<int> tags;
        for (const auto& soldier : team.m_tSoldiers) {
            if (!soldier->isSummon || !soldier->Alive()) continue;
            ++living;
            if (soldier->summoneffectId == effectId) tags.insert(soldier->summonTag);
        }
        return living >= mostSummons || sumTimes <= static_cast<double>(tags.size());
    }

    double CountToSummon(BuffEffect& effect) const {
        BuffOwner &owner = *effect.m_tOwner, &source = *effect.m_tSource;
        if (!countFunc.IsFunction()) return 0;
        return countFunc(effect.m_nLevel, owner, GetNum(owner.level), source, GetNum(source.level),
                         source.level, source.attributes[ATTR_TYPE::MAGICGROW] / 1000,
                         GetNum2(source.level, effect, source, owner));
    }

    HexTile* Tile(BuffEffect& effect, bool side, bool flying) const {
        CombatField& field = *effect.m_tOwner->field;
        const CombatMap& map = *field.m_tMap;
        if (initPos == START_SLOT) return FindStartTile(effect, side, flying);
        CombatSoldier* owner = effect.m_tOwner->AsSoldier();
        if (!owner || !owner->tile) return nullptr;
        if (initPos == NEXT_TO_OWNER) return FindFreeNeighbour(*owner->tile, flying, false, map);
        if (initPos != NEXT_TO_FARTHEST_ENEMY) return nullptr;
        const CombatSoldier* farthest = nullptr;
        int most = 0;
        for (const auto& enemy : field.GetTeam(!side)->m_tSoldiers) {
            const std::optional<int> distance = Distance(*owner, *enemy);
            if (!enemy->Alive() || !distance || *distance <= most) continue;
            most = *distance;
            farthest = enemy.get();
        }
        return farthest ? FindFreeNeighbour(*farthest->tile, flying, false, map) : nullptr;
    }

    static HexTile* FindStartTile(BuffEffect& effect, bool side, bool flying) {
        const CombatMap& map = *effect.m_tOwner->field->m_tMap;
        for (int slot = 1; slot <= static_cast<int>(std::size(MAP_INIT_POS)); ++slot) {
            const OffsetCoord& place = MAP_INIT_POS[slot - 1];
            effect.Log("check pos:%d, coord(%d, %d)", slot, place.col, place.row);
            HexTile* tile = map.Tile(map.GetStartPosCoord(side, slot));
            if (tile && !tile->m_tSoldier && map.cost(*tile, flying) > 0) return tile;
        }
        return nullptr;
    }

    static void Apply(const Change& change, const BuffEffect& effect, CombatSoldier& summoned) {
        if (!change.attribute) return;
        const double value = change.value.IsFunction()
                                 ? change.value(effect.m_nLevel, *effect.m_tSource, *effect.m_tOwner)
                                 : 0;
        const double present = summoned.attributes[*change.attribute];
        const double changed = std::floor(change.absolute ? value : present * value / COMBAT_CALC_UNIT);
        summoned.attributes.Set(*change.attribute, changed);
        if (change.attribute == ATTR_TYPE::HP) summoned.hp = changed;
    }
};

}  // namespace

KindPtr MakeSummon(const KindParams& params) { return std::make_unique<Summon>(params); }

}  // namespace battle

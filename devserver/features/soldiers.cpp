// Soldier types rise, soldiers are trained and stand in teams.
#include "devserver/economy.h"
#include "native/msgtag.h"
#include "rules/army/soldiermanager.h"
#include "rules/tables/logicglobaldef.h"

namespace dev {
namespace {

constexpr int barracks = 6;  // a building function

Row& TypeOf(Lord& lord, const TqrNetMsg& request) {
    return lord.Must("soldier", {{"tmplId", request.ReadLLong()}});
}
script::Table BarrackRow(Lord& lord) {
    return Soldiers().GetAllBarrackTmpl().Sub(LevelOfFunc(lord, barracks));
}

const On level{MSG_TAG::Soldier_LevelUpgrade, [](Lord& lord, const TqrNetMsg& request) {
                   Row& type = TypeOf(lord, request);
                   script::Table row = Soldiers().GetSoldierUpLvTmpl(type.Int("tmplId"), type.Int("level"));
                   script::Table allowed = BarrackRow(lord);
                   Need(row && allowed && allowed.Int("soldierLv") > type.Int("level"), "兵营等级不足");
                   Pay(lord, ReadCosts(row));
                   type.Add("level", 1);
                   lord.Reply(request, "");
               }};

const On star{
    MSG_TAG::Soldier_StarUpgrade, [](Lord& lord, const TqrNetMsg& request) {
        Row& type = TypeOf(lord, request);
        script::Table prices =
            Soldiers().GetSoldierTemplate(type.Int("tmplId")).Sub("upgradeStar").Sub(type.Int("star"));
        script::Table allowed = BarrackRow(lord);
        Need(prices && allowed && allowed.Int("soldierStar") > type.Int("star"), "兵营等级不足");
        Pay(lord, ReadCosts(prices));
        type.Add("star", 1);
        lord.Reply(request, "");
    }};

const On unlock{
    MSG_TAG::Soldier_Buy, [](Lord& lord, const TqrNetMsg& request) {
        int64_t tmplId = request.ReadLLong();
        script::Table tmpl = Soldiers().GetSoldierTemplate(tmplId);
        Need(tmpl && tmpl.Int("amount") > 0 && !lord.One("soldier", {{"tmplId", tmplId}}),
             "不能解锁该兵种");
        Pay(lord, {{DROP_TYPE::Item, tmpl.Int("itemid"), tmpl.Number("amount")}});
        lord.Add(
            "soldier",
            {{"tmplId", tmplId}, {"level", tmpl.Int("initLv", 1)}, {"star", tmpl.Int("initStar")}});
        lord.Reply(request, "");
    }};

const On unite{MSG_TAG::Soldier_UnitedSkill, [](Lord& lord, const TqrNetMsg& request) {
                   World& world = lord;
                   Row& type = TypeOf(lord, request);
                   int64_t pos = request.ReadLLong();
                   Row* raised = world.One("soldierUniteSkill", {{"soldierId", type.id()}, {"pos", pos}});
                   script::Table levels =
                       Soldiers().GetSoldierTemplate(type.Int("tmplId")).Sub("uniteSkills");
                   script::Table next = levels && levels.Sub(pos)
                                            ? levels.Sub(pos).Sub((raised ? raised->Int("level") : 0) + 1)
                                            : nullptr;
                   Need(bool(next), "已达到最高等级");
                   for (const script::Entry& entry : next.Sub("condition").Entries()) {
                       Row* other = world.One("soldier", {{"tmplId", entry.value.AsTable().Int("soldier")}});
                       Need(other && other->Int("star") >= entry.value.AsTable().Int("star"), "条件不足");
                   }
                   if (!raised)
                       raised = &world.Add("soldierUniteSkill", {{"soldierId", type.id()}, {"pos", pos}});
                   raised->Add("level", 1);
                   lord.Reply(request, "");
               }};

void EndTraining(Lord& lord, Row& order) {
    AddReserve(lord, order.Int("tmplId"), order.Int("level"), order.Int("amount"));
    lord.Delete(order);
}
const Due trained{"trainsoldier", "endTime", EndTraining};

const On build{MSG_TAG::Soldier_Build, [](Lord& lord, const TqrNetMsg& request) {
                   World& world = lord;
                   Row& type = TypeOf(lord, request);
                   int64_t amount = request.ReadLLong();
                   script::Table allowed = BarrackRow(lord),
                                 tmpl = Soldiers().GetSoldierTemplate(type.Int("tmplId"));
                   Need(allowed && amount > 0 && amount <= allowed.Int("buildAmount"), "超出训练上限");
                   int64_t queues = world.Must("player").Int("trainer") +
                                    (HasMonthlyCard(lord) ? LogicGlobalDef.Int("Vip_TrainerAmt") : 0);
                   Need(static_cast<int64_t>(world.All("trainsoldier").size()) < queues, "兵营训练队列已满");
                   int64_t trained = std::min(type.Int("level"), allowed.Int("soldierBuildLv"));
                   Pay(lord, ReadCosts(tmpl.Sub("buildCost").Sub(trained)), amount);
                   int64_t seconds = tmpl.Sub("buildTime").Int(trained) * amount;
                   world.Add("trainsoldier", {{"tmplId", type.Int("tmplId")},
                                              {"level", trained},
                                              {"amount", amount},
                                              {"bgTime", lord.Now()},
                                              {"endTime", lord.Now() + seconds}});
                   lord.Reply(request, "");
               }};

void FinishForGold(Lord& lord, const TqrNetMsg& request) {
    Row& order = lord.Must("trainsoldier", {{"dataId", request.ReadLLong()}});
    int64_t left = std::max<int64_t>(0, order.Int("endTime") - lord.Now());
    PayGold(lord, Soldiers().GetFastTrainCostGold(static_cast<double>(left)));
    EndTraining(lord, order);
    lord.Reply(request, "");
}
const On accelerate{MSG_TAG::Soldier_Accele, FinishForGold};
const On instant{MSG_TAG::Soldier_InstantBuild, FinishForGold};

}  // namespace
}  // namespace dev

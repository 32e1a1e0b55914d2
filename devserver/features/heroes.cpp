// Raising heroes: stars, skills, experience, training, souls.
#include "app/controls/common/logicglobaldef.h"
#include "app/controls/message/msgtag.h"
#include "app/models/currency/currencytypes.h"
#include "app/models/hero/heromanager.h"
#include "app/models/item/itemmanager.h"
#include "app/models/skill/skillmanager.h"
#include "devserver/economy.h"

namespace dev {
namespace {

Row& HeroOf(Session& session, const TqrNetMsg& request) {
    return session.world().Must("hero", {{"dataId", request.ReadLLong()}});
}
int64_t QualityOf(const Row& hero) { return Heroes().GetHeroTemplate(hero.Int("tmplId")).Int("quality"); }

const On star{
    MSG_TAG::Hero_UpgradeStar, [](Session& session, const TqrNetMsg& request) {
        World& world = session.world();
        Row& hero = HeroOf(session, request);
        script::Table row = Heroes().GetStarUpgradeTmpl(QualityOf(hero), hero.Int("star"));
        Need(row && row.Int("amount") > 0, "已达到最高星级");
        Need(hero.Int("level") >= row.Int("playerlevel"), "英雄等级不足");
        std::set<Row*> cards;
        double worth = 0;
        for (int count = request.ReadCount(); count > 0; --count) {
            Row* card = world.Find("hero", request.ReadLLong());
            Need(card && card != &hero && card->Int("tmplId") == hero.Int("tmplId") &&
                     !world.One("team", {{"heroId", card->id()}}),
                 "不能使用这张英雄卡");
            if (cards.insert(card).second)
                worth += Heroes().GetStarUpgradeTmpl(QualityOf(*card), card->Int("star")).Number("costValue");
        }
        Need(worth >= row.Number("amount"), "英雄卡不足");
        Pay(session, {{DROP_TYPE::Currency, CURRENCY_TYPE::Crystal, row.Number("crystalCost")}});
        for (Row* card : cards) world.Delete(*card);
        hero.Add("star", 1);
        session.Reply(request, "");
    }};

// Skill 0 forgets; a skill that the place already holds rises by one level.
const On learn{
    MSG_TAG::Hero_LearnSkill, [](Session& session, const TqrNetMsg& request) {
        World& world = session.world();
        Row& hero = HeroOf(session, request);
        int64_t pos = request.ReadLLong(), skillId = request.ReadLLong();
        Row* held = world.One("heroskill", {{"heroId", hero.id()}, {"pos", pos}});
        if (skillId == 0) {
            Need(held, "没有可遗忘的技能");
            CostList refund = Heroes().GetSkillUpgradeRevertCost(Skills().GetSkillTmpl(held->Int("tmplId")),
                                                                 held->Int("level"));
            for (const Cost& cost : refund) Give(session, {{cost.type, cost.param, cost.value}});
            world.Delete(*held);
            return session.Reply(request, "");
        }
        script::Table slot = Heroes().GetSkillPosOpenTmpl(QualityOf(hero), pos),
                      skill = Skills().GetSkillTmpl(skillId);
        Need(slot && slot.Int("star") <= hero.Int("star"), "技能栏未开启");
        Need(skill && (!held || held->Int("tmplId") == skillId), "技能栏已有技能");
        int64_t level = held ? held->Int("level") : 0;
        script::Table row = Heroes().GetSkillUpgradeTmpl(skill.Int("quality"), level);
        Need(row && hero.Int("level") >= row.Int("heroLv"), "英雄等级不足");
        Pay(session, Heroes().GetSkillUpgradeCost(skill, level));
        if (!held) held = &world.Add("heroskill", {{"heroId", hero.id()}, {"pos", pos}, {"tmplId", skillId}});
        held->Add("level", 1);
        session.Reply(request, "");
    }};

const On exclusive{MSG_TAG::Hero_ExSkillUpgradeLv, [](Session& session, const TqrNetMsg& request) {
                       Row& hero = HeroOf(session, request);
                       Need(hero.Int("exSkillTmplId") > 0, "该英雄没有专属技能");
                       script::Table skill = Skills().GetSkillTmpl(hero.Int("exSkillTmplId"));
                       script::Table row =
                           Heroes().GetExSkillUpgradeTmpl(skill.Int("quality"), hero.Int("exSkillLv"));
                       Need(bool(row), "已达到最高等级");
                       Pay(session, ReadCosts(row.Sub("cost")));
                       hero.Add("exSkillLv", 1);
                       session.Reply(request, "");
                   }};

const On useExp{MSG_TAG::Hero_UseExpItem, [](Session& session, const TqrNetMsg& request) {
                    Row& hero = HeroOf(session, request);
                    int64_t itemId = request.ReadLLong(), count = request.ReadLLong();
                    script::Table item = Items().GetItemTemplate(itemId);
                    Need(item && count > 0 && item.Int("param") > 0, "不能使用该物品");
                    Pay(session, {{DROP_TYPE::Item, itemId, static_cast<double>(count)}});
                    GainHeroExp(session, hero, count * item.Int("param"));
                    session.Reply(request, "");
                }};

const On train{MSG_TAG::Hero_Train, [](Session& session, const TqrNetMsg& request) {
                   World& world = session.world();
                   Row& hero = HeroOf(session, request);
                   int64_t level = LevelOfFunc(world, 7), time = LogicGlobalDef.Int("HeroTrainTime");
                   script::Table row = Heroes().GetTrainTmpl(level);
                   Need(row && static_cast<int64_t>(world.All("herotrain").size()) < row.Int("queueAmt"),
                        "训练位已满");
                   Need(!world.One("herotrain", {{"heroId", hero.id()}}), "该英雄在训练中");
                   world.Add("herotrain", {{"heroId", hero.id()},
                                           {"endTime", session.Now() + time},
                                           {"trainLv", level},
                                           {"exp", row.Int("exp") * time / row.Int("time")}});
                   session.Reply(request, "");
               }};

const On complete{MSG_TAG::Hero_TrainComplete, [](Session& session, const TqrNetMsg& request) {
                      Row& hero = HeroOf(session, request);
                      Row& training = session.world().Must("herotrain", {{"heroId", hero.id()}});
                      Need(training.Int("endTime") <= session.Now(), "训练尚未完成");
                      GainHeroExp(session, hero, training.Int("exp"));
                      session.world().Delete(training);
                      session.Reply(request, "");
                  }};

const On combine{MSG_TAG::Hero_SoulCombine, [](Session& session, const TqrNetMsg& request) {
                     int64_t tmplId = request.ReadLLong();
                     script::Table hero = Heroes().GetHeroTemplate(tmplId);
                     Row* souls = session.world().One("heroSoul", {{"tmplId", tmplId}});
                     Need(hero && souls && souls->Int("stack") >= hero.Int("soulAmount"), "魂石不足");
                     souls->Add("stack", -hero.Int("soulAmount"));
                     Give(session, {{DROP_TYPE::Hero, tmplId, 1}});
                     session.Reply(request, "");
                 }};

}  // namespace
}  // namespace dev

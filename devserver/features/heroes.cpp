// Raising heroes: stars, skills, experience, training, souls.
#include "devserver/economy.h"
#include "devserver/features/academy.h"
#include "native/msgtag.h"
#include "rules/army/skillmanager.h"
#include "rules/economy/currencytypes.h"
#include "rules/economy/itemmanager.h"
#include "rules/hero/heromanager.h"
#include "rules/hero/heroreturns.h"
#include "rules/tables/config.h"
#include "rules/tables/logicglobaldef.h"

namespace dev {
namespace {

Row& HeroOf(Lord& lord, const TqrNetMsg& request) {
    return lord.Must("hero", {{"dataId", request.ReadLLong()}});
}
int64_t QualityOf(const Row& hero) { return Heroes().GetHeroTemplate(hero.Int("tmplId")).Int("quality"); }

constexpr int64_t offeredSkills[] = {63101, 63301};

const On star{
    MSG_TAG::Hero_UpgradeStar, [](Lord& lord, const TqrNetMsg& request) {
        World& world = lord;
        Row& hero = HeroOf(lord, request);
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
        Pay(lord, {{DROP_TYPE::Currency, CURRENCY_TYPE::Crystal, row.Number("crystalCost")}});
        for (Row* card : cards) RemoveHero(lord, *card);
        hero.Add("star", 1);
        if (QualityOf(hero) >= 5 && Heroes().GetSkillPosStarOpenTmpl(QualityOf(hero), hero.Int("star")))
            world.Add("heroselectskill", {{"heroId", hero.id()}, {"tmplId1", offeredSkills[0]}, {"tmplId2", offeredSkills[1]}});
        lord.Reply(request, "");
    }};

// The best heroes choose one of two skills for a place that has opened.
const On choose{MSG_TAG::Hero_SelectSkill, [](Lord& lord, const TqrNetMsg& request) {
                    World& world = lord;
                    Row& offer = world.Must("heroselectskill", {{"dataId", request.ReadLLong()}});
                    int64_t skill = request.ReadLLong(), pos = 1;
                    Need(skill == offer.Int("tmplId1") || skill == offer.Int("tmplId2"), "不能学习该技能");
                    while (world.One("heroskill", {{"heroId", offer.Int("heroId")}, {"pos", pos}})) ++pos;
                    world.Add("heroskill", {{"heroId", offer.Int("heroId")}, {"pos", pos}, {"tmplId", skill}, {"level", 1}});
                    world.Delete(offer);
                    lord.Reply(request, "");
                }};

// Skill 0 forgets; a skill that the place already holds rises by one level.
const On learn{
    MSG_TAG::Hero_LearnSkill, [](Lord& lord, const TqrNetMsg& request) {
        World& world = lord;
        Row& hero = HeroOf(lord, request);
        int64_t pos = request.ReadLLong(), skillId = request.ReadLLong();
        Row* held = world.One("heroskill", {{"heroId", hero.id()}, {"pos", pos}});
        if (skillId == 0) {
            Need(held, "没有可遗忘的技能");
            CostList refund = Heroes().GetSkillUpgradeRevertCost(Skills().GetSkillTmpl(held->Int("tmplId")),
                                                                 held->Int("level"));
            for (const Cost& cost : refund) Give(lord, {{cost.type, cost.param, cost.value}});
            world.Delete(*held);
            return lord.Reply(request, "");
        }
        script::Table slot = Heroes().GetSkillPosOpenTmpl(QualityOf(hero), pos),
                      skill = Skills().GetSkillTmpl(skillId);
        Need(slot && slot.Int("star") <= hero.Int("star"), "技能栏未开启");
        Need(skill && (!held || held->Int("tmplId") == skillId), "技能栏已有技能");
        int64_t level = held ? held->Int("level") : 0;
        script::Table row = Heroes().GetSkillUpgradeTmpl(skill.Int("quality"), level);
        Need(row && hero.Int("level") >= row.Int("heroLv"), "英雄等级不足");
        Pay(lord, Heroes().GetSkillUpgradeCost(skill, level));
        if (!held) held = &world.Add("heroskill", {{"heroId", hero.id()}, {"pos", pos}, {"tmplId", skillId}});
        held->Add("level", 1);
        lord.Reply(request, "");
    }};

const On exclusive{MSG_TAG::Hero_ExSkillUpgradeLv, [](Lord& lord, const TqrNetMsg& request) {
                       Row& hero = HeroOf(lord, request);
                       Need(hero.Int("exSkillTmplId") > 0, "该英雄没有专属技能");
                       script::Table skill = Skills().GetSkillTmpl(hero.Int("exSkillTmplId"));
                       script::Table row =
                           Heroes().GetExSkillUpgradeTmpl(skill.Int("quality"), hero.Int("exSkillLv"));
                       Need(bool(row), "已达到最高等级");
                       Pay(lord, ReadCosts(row.Sub("cost")));
                       hero.Add("exSkillLv", 1);
                       lord.Reply(request, "");
                   }};

const On useExp{MSG_TAG::Hero_UseExpItem, [](Lord& lord, const TqrNetMsg& request) {
                    Row& hero = HeroOf(lord, request);
                    int64_t itemId = request.ReadLLong(), count = request.ReadLLong();
                    script::Table item = Items().GetItemTemplate(itemId);
                    Need(item && count > 0 && item.Int("param") > 0, "不能使用该物品");
                    Pay(lord, {{DROP_TYPE::Item, itemId, static_cast<double>(count)}});
                    GainHeroExp(lord, hero, count * item.Int("param"));
                    lord.Reply(request, "");
                }};

const On train{MSG_TAG::Hero_Train, [](Lord& lord, const TqrNetMsg& request) {
                   World& world = lord;
                   Row& hero = HeroOf(lord, request);
                   int64_t level = LevelOfFunc(world, 7), time = LogicGlobalDef.Int("HeroTrainTime");
                   script::Table row = Heroes().GetTrainTmpl(level);
                   Need(row && static_cast<int64_t>(world.All("herotrain").size()) < row.Int("queueAmt"),
                        "训练位已满");
                   Need(!world.One("herotrain", {{"heroId", hero.id()}}), "该英雄在训练中");
                   world.Add("herotrain", {{"heroId", hero.id()},
                                           {"endTime", lord.Now() + time},
                                           {"trainLv", level},
                                           {"exp", row.Int("exp") * time / row.Int("time")}});
                   lord.Reply(request, "");
               }};

const On complete{MSG_TAG::Hero_TrainComplete, [](Lord& lord, const TqrNetMsg& request) {
                      Row& hero = HeroOf(lord, request);
                      Row& training = lord.Must("herotrain", {{"heroId", hero.id()}});
                      Need(training.Int("endTime") <= lord.Now(), "训练尚未完成");
                      GainHeroExp(lord, hero, training.Int("exp"));
                      lord.Delete(training);
                      lord.Reply(request, "");
                  }};

const On speedUp{MSG_TAG::Hero_TrainCrash, [](Lord& lord, const TqrNetMsg& request) {
                     World& world = lord;
                     Row& hero = HeroOf(lord, request);
                     Row& training = world.Must("herotrain", {{"heroId", hero.id()}});
                     Row* used = world.One("herotraincrash");
                     int64_t times = used && lord.IsToday(used->Int("refreshTime")) ? used->Int("times") : 0;
                     script::Table offer = Heroes().GetTrainCrashTmpl(times + 1), row = Heroes().GetTrainTmpl(training.Int("trainLv"));
                     Need(offer && row, "不能加速");
                     PayGold(lord, offer.Int("cost"));
                     if (!used) used = &world.Add("herotraincrash", {});
                     used->Set("times", times + 1);
                     used->Set("refreshTime", lord.Now());
                     GainHeroExp(lord, hero, row.Int("exp") * offer.Int("exptime") / row.Int("time"));
                     lord.Reply(request, "");
                 }};

const On dismiss{MSG_TAG::Hero_HeroSacrifice, [](Lord& lord, const TqrNetMsg& request) {
                     World& world = lord;
                     int64_t researched = request.ReadLLong();  // 0: none
                     std::vector<Row*> heroes;
                     for (int count = request.ReadCount(); count > 0; --count) {
                         Row& hero = HeroOf(lord, request);
                         Need(!world.One("team", {{"heroId", hero.id()}}) && !world.One("herotrain", {{"heroId", hero.id()}}), "英雄正忙");
                         Need(std::find(heroes.begin(), heroes.end(), &hero) == heroes.end(), "不能使用这张英雄卡");
                         heroes.push_back(&hero);
                     }
                     if (researched) ResearchSkill(world, researched, heroes);
                     for (Row* hero : heroes) {
                         std::vector<LearnedSkill> learned;
                         for (Row* skill : world.All("heroskill", {{"heroId", hero->id()}}))
                             learned.push_back({skill->Int("tmplId"), skill->Int("level")});
                         script::Table fields = script::Table::New();
                         for (const char* field : {"tmplId", "star", "level", "exp", "exSkillTmplId", "exSkillLv"}) fields.Set(field, hero->Int(field));
                         HeroReturns returns = ReturnsOf(fields, learned);
                         Give(lord, returns.currencies);
                         Give(lord, returns.items);
                         RemoveHero(lord, *hero);
                     }
                     lord.Reply(request, "");
                 }};

// The next talent of the place's group, in the order of the table.
const On roll{MSG_TAG::Hero_TalendRand, [](Lord& lord, const TqrNetMsg& request) {
                  Row& hero = HeroOf(lord, request);
                  script::Table places = Heroes().GetHeroTemplate(hero.Int("tmplId")).Sub("talent");
                  PayGold(lord, LogicGlobalDef.List("HeroTalendRandCost").Int(QualityOf(hero)));
                  for (Row* talent : lord.All("herotalent", {{"heroId", hero.id()}})) {
                      script::Table group = Config("herorandskill", places.Sub(talent->Int("pos")).Int("skillGrp"));
                      Need(group && group.Length() > 0, "该天赋不能重置");
                      int64_t former = talent->Int(talent->Int("randTmplId") ? "randTmplId" : "tmplId");
                      int next = 1;
                      for (int i = 1; i <= group.Length(); ++i)
                          if (group.Sub(i).Int("skillId") == former) next = i % group.Length() + 1;
                      talent->Set("randTmplId", group.Sub(next).Int("skillId"));
                  }
                  lord.Reply(request, "");
              }};

const On keep{MSG_TAG::Hero_TalendRandAck, [](Lord& lord, const TqrNetMsg& request) {
                  Row& hero = HeroOf(lord, request);
                  bool takesNew = request.ReadLLong() == 1;
                  for (Row* talent : lord.All("herotalent", {{"heroId", hero.id()}})) {
                      if (takesNew && talent->Int("randTmplId")) talent->Set("tmplId", talent->Int("randTmplId"));
                      talent->Set("randTmplId", 0);
                  }
                  lord.Reply(request, "");
              }};

// Without a reply: the player has looked at something new.
const On seen{MSG_TAG::Item_ViewItem, [](Lord& lord, const TqrNetMsg& request) {
                  std::string tag = request.ReadString();
                  Need(tag == "hero" || tag == "item" || tag == "equip" || tag == "soldier", "unknown kind");
                  if (Row* row = lord.Find(tag, request.ReadLLong())) row->Set("new", 0);
                  lord.Sync();
              }};

const On combine{MSG_TAG::Hero_SoulCombine, [](Lord& lord, const TqrNetMsg& request) {
                     int64_t tmplId = request.ReadLLong();
                     script::Table hero = Heroes().GetHeroTemplate(tmplId);
                     Row* souls = lord.One("heroSoul", {{"tmplId", tmplId}});
                     Need(hero && souls && souls->Int("stack") >= hero.Int("soulAmount"), "魂石不足");
                     souls->Add("stack", -hero.Int("soulAmount"));
                     Give(lord, {{DROP_TYPE::Hero, tmplId, 1}});
                     lord.Reply(request, "");
                 }};

}  // namespace
}  // namespace dev

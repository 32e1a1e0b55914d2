// Raising heroes: stars, skills, experience, training, souls.
#include "config/heroes.h"
#include "config/city.h"
#include "config/skills.h"
#include "devserver/economy.h"
#include "devserver/features/academy.h"
#include "devserver/server.h"
#include "message/heroes.h"
#include "message/smithy.h"
#include "record/army.h"
#include "record/player.h"
#include "rules/army/skillmanager.h"
#include "rules/city/citymgr.h"
#include "rules/economy/currencytypes.h"
#include "rules/hero/heromanager.h"
#include "rules/hero/heroraising.h"
#include "rules/hero/heroreturns.h"
#include "rules/tables/findrow.h"
#include "rules/tables/logicglobaldef.h"

namespace dev {
namespace {

constexpr const char *maySkillNotRise = "需要提升英雄学堂", *isAsHighAsHisLord = "英雄等级不能超过领主等级";

record::hero& FindHero(Lord& lord, int64_t id) { return lord.FindOrThrow<record::hero>({.dataId = id}); }
config::hero TemplateOf(const record::hero& hero) { return Heroes().GetHeroTemplate(hero.tmplId()); }
int64_t QualityOf(const record::hero& hero) { return TemplateOf(hero).quality(); }

// Returns heroes that the player gives up.
std::vector<record::hero*> FindIdleHeroes(Lord& lord, const std::vector<int64_t>& ids) {
    std::vector<record::hero*> heroes;
    for (const int64_t id : ids) {
        auto* hero = lord.Find<record::hero>(id);
        Require(hero && std::find(heroes.begin(), heroes.end(), hero) == heroes.end(), "不能使用这张英雄卡");
        Require(!IsHeroBusy(hero->id()), "英雄正忙");
        heroes.push_back(hero);
    }
    return heroes;
}

// ---- stars, and the skill that a new star may bring

int64_t RandomSkill(Lord& lord, const record::hero& hero, const char* group) {
    std::vector<int64_t> skills;
    for (const script::Entry& skill : LogicGlobalDef.List(group).Entries())
        if (!Skills().IsHeroLearnSkill(hero.id(), skill.value.Int())) skills.push_back(skill.value.Int());
    return skills.empty()
               ? 0
               : skills[static_cast<size_t>(lord.realm().RandomBelow(static_cast<int64_t>(skills.size())))];
}

const OnRequest star{[](Lord& lord, const request::Hero_UpgradeStar& request) {
    auto& hero = FindHero(lord, request.heroId);
    const int64_t quality = QualityOf(hero);
    const config::herostar row = Heroes().GetStarUpgradeTmpl(quality, hero.star());
    Require(row && row.amount() >= 1, "已达到最高星级");
    Require(hero.level() >= row.playerlevel(), "英雄等级不足");
    const std::vector<record::hero*> cards = FindIdleHeroes(lord, request.usedHeroIds);
    double worth = 0;
    for (const auto* card : cards) {
        Require(card != &hero && card->tmplId() == hero.tmplId(), "不能使用这张英雄卡");
        worth += Heroes().GetStarUpgradeTmpl(quality, card->star()).costValue();
    }
    Require(worth >= row.amount(), "英雄卡不足");
    Pay(lord, {{DROP_TYPE::Currency, CURRENCY_TYPE::Crystal, row.crystalCost()}});
    for (auto* card : cards) RemoveHero(lord, *card);
    hero.Add({.star = 1});
    constexpr int64_t bestQualities = 5;
    if (quality >= bestQualities && Heroes().GetSkillPosStarOpenTmpl(quality, hero.star()))
        lord.Add<record::heroselectskill>({.heroId = hero.id(),
                                           .tmplId1 = RandomSkill(lord, hero, "HeroSelectSkillGrp1"),
                                           .tmplId2 = RandomSkill(lord, hero, "HeroSelectSkillGrp2")});
}};

const OnRequest choose{[](Lord& lord, const request::Hero_SelectSkill& request) {
    auto& offer = lord.FindOrThrow<record::heroselectskill>({.dataId = request.heroselectskillId});
    const int64_t skill = request.skillTmplId, hero = offer.heroId();
    Require(skill && (skill == offer.tmplId1() || skill == offer.tmplId2()), "不能学习该技能");
    int64_t pos = 1;
    while (lord.FindOne<record::heroskill>({.heroId = hero, .pos = pos})) ++pos;
    lord.Add<record::heroskill>({.heroId = hero, .pos = pos, .tmplId = skill, .level = 1});
    lord.Delete(offer);
}};

// ---- skills from books

void ForgetSkill(Lord& lord, record::heroskill* held) {
    Require(held, "没有可遗忘的技能");
    DropList refund;
    for (const Cost& cost :
         Heroes().GetSkillUpgradeRevertCost(Skills().GetSkillTmpl(held->tmplId()), held->level()))
        refund.emplace_back(cost.type, cost.param, cost.value);
    Give(lord, refund);
    lord.Delete(*held);
}

record::heroskill& BeginSkillChoice(Lord& lord, const record::hero& hero, int64_t pos,
                                    const config::skill& skill) {
    const int64_t id = skill.id();
    Require(skill.book() > 0, "不能学习该技能");
    Require(QualityOf(hero) >= skill.quality(), "英雄品质大于该技能书品质方可学习");
    Require(!Skills().IsHeroLearnSkill(hero.id(), id), "英雄已经学习过该技能了");
    return lord.Add<record::heroskill>({.heroId = hero.id(), .pos = pos, .tmplId = id});
}

const OnRequest learn{[](Lord& lord, const request::Hero_LearnSkill& request) {
    const auto& hero = FindHero(lord, request.heroId);
    const int64_t pos = request.pos, skillId = request.skillTmplId;
    auto* held = lord.FindOne<record::heroskill>({.heroId = hero.id(), .pos = pos});
    if (skillId == 0) return ForgetSkill(lord, held);
    const config::skillplace slot = Heroes().GetSkillPosOpenTmpl(QualityOf(hero), pos);
    const auto skill = Config<config::skill>(skillId);
    Require(slot && slot.star() <= hero.star(), "技能栏未开启");
    Require(skill && (!held || held->tmplId() == skillId), "技能栏已有技能");
    if (!held) held = &BeginSkillChoice(lord, hero, pos, skill);
    const int64_t level = held->level();
    const config::skilllevel row = Heroes().GetSkillUpgradeTmpl(skill.quality(), level);
    Require(bool(row), "已达到最高等级");
    Require(level < City().GetSkillLevelLimit(), maySkillNotRise);
    Require(hero.level() >= row.heroLv(), "英雄等级不足");
    Pay(lord, Heroes().GetSkillUpgradeCost(skill, level));
    held->Add({.level = 1});
}};

const OnRequest exclusive{[](Lord& lord, const request::Hero_ExSkillUpgradeLv& request) {
    auto& hero = FindHero(lord, request.heroId);
    Require(hero.exSkillTmplId() > 0, "该英雄没有专属技能");
    const int64_t level = hero.exSkillLv(), quality = Skills().GetSkillTmpl(hero.exSkillTmplId()).quality();
    const config::exclusiveskilllevel row = Heroes().GetExSkillUpgradeTmpl(quality, level);
    Require(bool(row), "已达到最高等级");
    Require(level < City().GetSkillLevelLimit(), maySkillNotRise);
    Pay(lord, ReadCosts(row.cost()));
    hero.Add({.exSkillLv = 1});
}};

// ---- experience

const OnRequest useExp{[](Lord& lord, const request::Hero_UseExpItem& request) {
    auto& hero = FindHero(lord, request.heroId);
    const int64_t worth = ExpOfItem(request.item),
                  lacking = ExpToLordsLevel(GetRecord<record::hero>(hero.id()));
    Require(worth > 0 && request.amount > 0, "不能使用该物品");
    Require(lacking > 0, isAsHighAsHisLord);
    const int64_t used = std::min(request.amount, (lacking + worth - 1) / worth);
    Pay(lord, {{DROP_TYPE::Item, request.item, static_cast<double>(used)}});
    GainHeroExp(lord, hero, used * worth);
}};

const OnRequest train{[](Lord& lord, const request::Hero_Train& request) {
    const auto& hero = FindHero(lord, request.heroId);
    const int64_t level = City().LevelOfFunc(CityMgr::BuildingFunc_Team),
                  time = LogicGlobalDef.Int("HeroTrainTime");
    const config::herotraining row = Heroes().GetTrainTmpl(level);
    Require(row && std::ssize(lord.All<record::herotrain>()) < row.queueAmt(), "训练位已满");
    Require(!lord.FindOne<record::herotrain>({.heroId = hero.id()}), "该英雄在训练中");
    Require(hero.level() < lord.FindOrThrow<record::player>().level(), isAsHighAsHisLord);
    lord.Add<record::herotrain>({.heroId = hero.id(),
                                 .endTime = lord.Now() + time,
                                 .trainLv = level,
                                 .exp = ExpOfTraining(time, level)});
}};

const OnRequest complete{[](Lord& lord, const request::Hero_TrainComplete& request) {
    auto& hero = FindHero(lord, request.heroId);
    auto& training = lord.FindOrThrow<record::herotrain>({.heroId = hero.id()});
    GainHeroExp(lord, hero, TrainingExpSoFar(training));
    lord.Delete(training);
}};

const OnRequest speedUp{[](Lord& lord, const request::Hero_TrainCrash& request) {
    auto& hero = FindHero(lord, request.heroId);
    const auto& training = lord.FindOrThrow<record::herotrain>({.heroId = hero.id()});
    const int64_t times = Heroes().GetTrainCrashTimes() + 1;
    const config::trainingspeedup offer = Heroes().GetTrainCrashTmpl(times);
    Require(bool(offer), "不能加速");
    Require(hero.level() < lord.FindOrThrow<record::player>().level(), isAsHighAsHisLord);
    PayGold(lord, offer.cost());
    FindOrAdd<record::herotraincrash>(lord).Set({.times = times, .refreshTime = lord.Now()});
    GainHeroExp(lord, hero, ExpOfTraining(offer.exptime(), training.trainLv()));
}};

const OnRequest dismiss{[](Lord& lord, const request::Hero_HeroSacrifice& request) {
    const std::vector<record::hero*> heroes = FindIdleHeroes(lord, request.heroIds);
    if (request.skillTmplId) ResearchSkill(lord, request.skillTmplId, heroes);
    for (auto* hero : heroes) {
        std::vector<LearnedSkill> learned;
        for (const auto* skill : lord.All<record::heroskill>({.heroId = hero->id()}))
            learned.push_back({skill->tmplId(), skill->level()});
        const HeroRefund returns = DismissalRefund(GetRecord<record::hero>(hero->id()), learned);
        Give(lord, returns.currencies);
        Give(lord, returns.items);
        RemoveHero(lord, *hero);
    }
}};

// ---- talents

ConfigTable<config::talentdraw> SkillGroup(const record::hero& hero, const record::herotalent& talent) {
    const auto group = ConfigList<config::talentdraw>(TemplateOf(hero).talent().Sub(talent.pos()).skillGrp());
    Require(bool(group), "该天赋不能重置");
    return group;
}

const OnRequest roll{[](Lord& lord, const request::Hero_TalendRand& request) {
    const auto& hero = FindHero(lord, request.heroId);
    const config::hero tmpl = TemplateOf(hero);
    const auto talents = lord.All<record::herotalent>({.heroId = hero.id()});
    const int64_t price = LogicGlobalDef.List("HeroTalendRandCost").Int(QualityOf(hero));
    Require(!talents.empty() && price > 0, "该天赋不能重置");
    PayGold(lord, price);
    std::set<int64_t> taken = FixedTalents(tmpl);
    for (const auto* talent : talents) taken.insert(talent->tmplId());
    for (auto* talent : talents) {
        const int64_t group = tmpl.talent().Sub(talent->pos()).skillGrp();
        talent->Set({.randTmplId = RollTalent(lord, group, taken).skillId()});
    }
}};

const OnRequest keep{[](Lord& lord, const request::Hero_TalendRandAck& request) {
    const auto& hero = FindHero(lord, request.heroId);
    const auto rolled = lord.All<record::herotalent>({.heroId = hero.id()});
    Require(std::any_of(rolled.begin(), rolled.end(),
                        [](const record::herotalent* talent) { return talent->randTmplId() > 0; }),
            "该天赋不能重置");
    for (auto* talent : rolled) {
        if (const int64_t next = talent->randTmplId(); request.takesNew && next) {
            const config::talentdraw drawn = FindRow(SkillGroup(hero, *talent), "skillId", next);
            talent->Set({.tmplId = next, .hTmplId = drawn.hSkillId()});
        }
        talent->Set({.randTmplId = 0});
    }
}};

// ---- attributes that schools and buildings give to all heroes of a lord

const OnChange lessons{{"attrschool", "homebuilding"}, [](Lord& lord) {
    const config::herohall hall = City().GetHeroTowerTmpl();
    const config::magictower tower = City().GetMagicTowerTmpl();
    const auto tavern = Config<config::tavern>().Sub(City().LevelOfFunc(CityMgr::BuildingFunc_Tavern));
    const std::pair<const char*, double> taught[] = {
        {"attack", hall.attack()},
        {"defence", hall.defence() + tavern.defence()},
        {"magic", City().GetMagicTowerMagic() + tower.magic()},
        {"soldiers", 0},
    };
    auto& player = lord.FindOrThrow<record::player>();
    for (const auto& [name, ofCity] : taught)
        player.Set(name, static_cast<int64_t>(ofCity + Heroes().GetPlayerAttr(name)));
}};

const OnRequest seen{[](Lord& lord, const request::Item_ViewItem& request) {
    const std::string tag = request.tag;
    Require(tag == "hero" || tag == "item" || tag == "equip" || tag == "soldier", "unknown kind");
    if (Row* row = lord.Find(tag, request.dataId)) row->Set("new", 0);
    lord.SendChanges();
}};

const OnRequest combine{[](Lord& lord, const request::Hero_SoulCombine& request) {
    const int64_t tmplId = request.tmplId;
    const config::hero hero = Heroes().GetHeroTemplate(tmplId);
    Require(Heroes().HasSoulsFor(tmplId), "魂石不足");
    Require(HasRoomForHeroes(1), noRoomForHeroes);
    lord.FindOne<record::heroSoul>({.tmplId = tmplId})->Add({.stack = -hero.soulAmount()});
    Give(lord, {{DROP_TYPE::Hero, tmplId, 1}});
}};

}  // namespace
}  // namespace dev

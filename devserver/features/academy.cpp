#include "devserver/features/academy.h"

#include "devserver/economy.h"
#include "devserver/server.h"
#include "message/heroes.h"
#include "record/army.h"
#include "rules/army/skillmanager.h"

namespace dev {

void ResearchSkill(RealmView& world, int64_t skillId, const std::vector<record::hero*>& heroes) {
    auto* skill = world.FindOne<record::skill>({.tmplId = skillId});
    if (!skill) {
        Require(heroes.size() == 1 &&
                    world.FindOne<record::heroskill>({.heroId = heroes[0]->id(), .tmplId = skillId}),
                "该英雄没有可以拆解的新技能");
        skill = &world.Add<record::skill>({.tmplId = skillId});
    }
    Require(skill->exp() < 100, "该技能已研发完成");
    int64_t progress = skill->exp();
    for (auto* hero : heroes) progress += Skills().GetHeroSkillResearch(skillId, hero->tmplId());
    skill->Set({.exp = std::min<int64_t>(progress, 100)});
}

namespace {

const OnRequest giveUp{[](Lord& lord, const request::Hero_DeleteSkill& request) {
    auto& skill = lord.FindOrThrow<record::skill>({.dataId = request.skillId});
    Require(skill.exp() < 100, "该技能已研发完成");
    lord.Delete(skill);
}};

}  // namespace
}  // namespace dev

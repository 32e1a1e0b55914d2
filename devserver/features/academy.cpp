#include "devserver/features/academy.h"

#include "devserver/economy.h"
#include "native/tags/army.h"
#include "rules/army/skillmanager.h"

namespace dev {

void ResearchSkill(RealmView& world, int64_t skillId, const std::vector<Row*>& heroes) {
    Row* skill = world.FindOne("skill", {{"tmplId", skillId}});
    if (!skill) {
        Require(heroes.size() == 1 &&
                    world.FindOne("heroskill", {{"heroId", heroes[0]->id()}, {"tmplId", skillId}}),
                "该英雄没有可以拆解的新技能");
        skill = &world.Add("skill", {{"tmplId", skillId}});
    }
    Require(skill->Int("exp") < 100, "该技能已研发完成");
    int64_t progress = skill->Int("exp");
    for (Row* hero : heroes) progress += Skills().GetHeroSkillResearch(skillId, hero->Int("tmplId"));
    skill->Set("exp", std::min<int64_t>(progress, 100));
}

namespace {

const OnMessage giveUp{MSG_TAG::Hero_DeleteSkill, [](Lord& lord, const TqrNetMsg& request) {
    Row& skill = lord.FindOrThrow("skill", {{"dataId", request.ReadLLong()}});
    Require(skill.Int("exp") < 100, "该技能已研发完成");
    lord.Delete(skill);
    lord.Reply(request, "");
}};

}  // namespace
}  // namespace dev

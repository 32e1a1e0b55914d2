#include "rules/war/arenateams.h"

#include "config/arena.h"
#include "config/skills.h"
#include "record/modes.h"
#include "rules/army/skillmanager.h"
#include "rules/war/arenamgr.h"
#include "script/askey.h"

namespace {

constexpr int shownApart = 1;  // the battle screen lists these skills separately from the hero's own

script::Table Copy(const script::Table& table) {
    script::Table copy = script::Table::New();
    for (const auto& [key, value] : table.Entries()) copy.Set(script::AsKey(key), value);
    return copy;
}

// Copies the team together with its hero and the hero's skills, so that skills can be added.
script::Table CopyWithSkills(const script::Table& team) {
    script::Table copy = Copy(team), hero = Copy(team.Sub("heroInfo"));
    const script::Table skills = hero.Sub("skills");
    hero.Set("skills", skills ? Copy(skills) : script::Table::New());
    copy.Set("heroInfo", hero);
    return copy;
}

void AddHeroSkill(const script::Table& team, int64_t skill, int64_t level) {
    const script::Table hero = team.Sub("heroInfo");
    if (!hero) return;
    script::Table skills = hero.Sub("skills");
    skills.Append(script::Table::New({{"speType", shownApart},
                                      {"template", Skills().GetSkillTmpl(skill)},
                                      {"level", level},
                                      {"pos", skills.Length() + 1}}));
}

void AddWeekBuff(const script::Table& team, const record::lsarenaplayer& own) {
    if (own.arenaBuffId() > 0) AddHeroSkill(team, own.arenaBuffId(), own.arenaBuffLv());
}

}  // namespace

void AddArenaSkills(const script::Table& team, const record::lsarenaplayer& own,
                    const std::vector<int64_t>& bought) {
    AddWeekBuff(team, own);
    for (const config::arenabuff& offer : Arena().getFightBuffTmpl().Rows())
        if (std::ranges::find(bought, offer.id()) != bought.end())
            AddHeroSkill(team, offer.skillId(), offer.skillLv());
}

script::Table BuildArenaOpponent(const script::Table& team, const record::lsarenaplayer& own) {
    const script::Table copy = CopyWithSkills(team);
    AddWeekBuff(copy, own);
    return copy;
}

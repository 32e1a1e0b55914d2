#include "randomfight.h"

#include <algorithm>

#include "base/files.h"
#include "rules/army/combatmapmgr.h"
#include "rules/army/combatteammgr.h"

using namespace battle;

namespace {

std::vector<int> IdsIn(const char* folder) {
    std::vector<int> ids;
    for (const std::string& file : base::TheFiles().List(folder))
        if (const int id = std::atoi(file.c_str()); id > 0 || file == "0.lua") ids.push_back(id);
    std::sort(ids.begin(), ids.end());
    return ids;
}

class RandomDraw {
  public:
    explicit RandomDraw(uint32_t seed) : random_(log_) {
        random_.m_nSeed = seed * 2654435761u + 1;
        for (int i = 0; i < 4; ++i) random_.RandomNum(1);  // makes neighbouring seeds diverge
    }
    int Number(int from, int to) { return from + static_cast<int>(random_.RandomNum(to - from + 1)); }
    int PickId(const std::vector<int>& of) {
        return of[static_cast<size_t>(random_.RandomNum(static_cast<double>(of.size())))];
    }

  private:
    CombatLog log_;
    Random random_;
};

script::Table MakeRandomSkills(RandomDraw& draw, const std::vector<int>& ids, int most) {
    script::Table list = script::Table::New();
    for (int i = draw.Number(0, most); i > 0; --i)
        list.Append(script::Table::New({{"tmplId", draw.PickId(ids)}, {"level", draw.Number(1, 10)}}));
    return list;
}

TeamInfoPtr MakeRandomTeam(RandomDraw& draw, int level, CombatTables& tables) {
    static const std::vector<int> soldiers = IdsIn("config/soldiers"), heroes = IdsIn("config/heros");
    static const std::vector<int> heroSkills = [] {
        std::vector<int> ids = IdsIn("config/skills");
        std::erase_if(ids, [](int id) { return id >= 20000 && id < 30000; });  // skills of soldiers
        return ids;
    }();
    script::Table stacks = script::Table::New();
    for (int i = draw.Number(1, 5); i > 0; --i)
        stacks.Append(script::Table::New({{"tmplId", draw.PickId(soldiers)},
                                          {"star", draw.Number(0, 5)},
                                          {"level", std::max(1, level + draw.Number(-3, 3))},
                                          {"count", draw.Number(2, 400)},
                                          {"initpos", draw.Number(0, 17)}}));
    const script::Table hero = script::Table::New({{"tmplId", draw.PickId(heroes)},
                                                   {"star", draw.Number(0, 5)},
                                                   {"level", level},
                                                   {"skills", MakeRandomSkills(draw, heroSkills, 8)}});
    return ReadTeamInfo(
        CombatTeams().GetTeamInfoByTmpl(script::Table::New({{"hero", hero}, {"soldiers", stacks}})), tables);
}

}  // namespace

FightSetup RandomFight(uint32_t seed, CombatTables& tables) {
    static const std::vector<int> maps = IdsIn("config/combatmap");
    RandomDraw draw(seed);
    FightSetup setup{.map = CombatMaps().GetMapTemplate(draw.PickId(maps)),
                     .seed = seed,
                     .rules = static_cast<RULES>(draw.Number(0, 2)),
                     .source = draw.Number(1, 9),
                     .maxTime = static_cast<double>(draw.Number(30, 180))};
    const int level = draw.Number(1, 60);
    for (std::vector<TeamInfoPtr>* side : {&setup.attack, &setup.defence})
        for (int i = draw.Number(1, 3); i > 0; --i) side->push_back(MakeRandomTeam(draw, level, tables));
    return setup;
}

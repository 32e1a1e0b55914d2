// Prepares battles for tests and screenshots, without a server. Each team is described by a text.
#pragma once
#include "app/models/combat/combatmanager.h"
#include "rules/army/battlefields.h"
#include "rules/army/combatmapmgr.h"
#include "rules/army/combatteammgr.h"
#include "script/script.h"
#include "support/game.h"

struct Battles : Game {
    // A team is "{hero={tmplId=514, ...}, soldiers={...}}" or the number of a team in the game's data.
    static FieldPtr Prepare(const std::vector<std::string>& attackers,
                            const std::vector<std::string>& defenders, int map = 1,
                            battle::FightSetup setup = {}) {
        const auto army = [](const std::vector<std::string>& teams) {
            TeamInfoList infos;
            for (const std::string& team : teams)
                infos.push_back(CombatTeams().GetTeamInfoByTmpl(script::ReadLiteral(team)));
            return ::Battles().Read(infos);
        };
        if (!setup.map) setup.map = CombatMaps().GetMapTemplate(map);
        setup.seed = 7;
        setup.attack = army(attackers);
        setup.defence = army(defenders);
        return Combats().field = Combats().NewField(setup);
    }
    static std::string Team(int hero, const std::string& skills, int level, int star,
                            const std::vector<int>& soldiers) {
        std::string text = base::Format(
            "{name=\"\", weapons={}, hero={tmplId=%d, level=%d, star=%d, soldiers=500, skills={%s}}, "
            "soldiers={",
            hero, level, star, skills);
        for (size_t i = 0; i < soldiers.size(); ++i)
            text += base::Format("{tmplId=%d, count=%d, level=%d, star=%d, initpos=%d},", soldiers[i],
                                 120 + 20 * level, level, star, i + 1);
        return text + "}}";
    }
    static constexpr const char* light = "{tmplId=63101, level=5}, {tmplId=65801, level=5}";
    static constexpr const char* dark =
        "{tmplId=63201, level=5}, {tmplId=64901, level=5}, {tmplId=63301, level=5}";

    void TearDown() override {
        Game::TearDown();
        Combats().field = nullptr;
    }
};

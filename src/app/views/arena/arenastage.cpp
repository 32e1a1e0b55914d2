#include "app/views/arena/arenastage.h"

#include "app/controls/binding.h"
#include "app/controls/fillwords.h"
#include "app/controls/portraitutil.h"
#include "config/heroes.h"
#include "record/modes.h"
#include "rules/hero/heromanager.h"
#include "rules/war/arenamgr.h"

using namespace engine;

namespace {

constexpr int rankedHeroes = 4;

// Template of the strongest hero in a ranked player's record; null if it lists no heroes.
config::hero StrongestHero(const record::arenaplayerrank& player) {
    int64_t champion = 0;
    double most = -1;
    for (int i = 1; i <= rankedHeroes; ++i) {
        const std::string place = std::to_string(i);
        const double power = player.Number("fightPower" + place);
        if (player.Int("heroTmplId" + place) <= 0 || power <= most) continue;
        champion = player.Int("heroTmplId" + place);
        most = power;
    }
    return champion ? Heroes().GetHeroTemplate(champion) : nullptr;
}

}  // namespace

void ArenaStage::ShowBothTeams(const std::vector<WalkingHero>& enemies) {
    if (!figures_.empty() && enemies == enemies_) return;
    Clear();
    enemies_ = enemies;
    WalkIn(lyTeam_[1], OwnHeroes(), WalkSide::Own);
    WalkIn(lyTeam_[2], enemies, WalkSide::Enemy);
}

void ArenaStage::WalkIn(Side& side, const std::vector<WalkingHero>& heroes, WalkSide where) {
    for (int i = 1; i <= side.ndHero.Count(); ++i) {
        HeroPlace& place = side.ndHero[i];
        place.Root().SetVisible(false);
        if (static_cast<size_t>(i) > heroes.size()) continue;
        const WalkingHero& hero = heroes[static_cast<size_t>(i) - 1];
        for (int star = 1; star <= place.star.Count(); ++star) place.star[star].SetVisible(star <= hero.star);
        SetLocalString(*place.lbLevel, hero.level);
        figures_.push_back(::WalkIn(side.Root(), place.Root(), hero, where));
    }
}

void ArenaStage::Clear() {
    for (const NodePtr& figure : std::exchange(figures_, {})) figure->RemoveFromParent();
    for (Side& side : lyTeam_)
        for (HeroPlace& place : side.ndHero) place.Root().SetVisible(false);
}

void ArenaStage::ShowTopPlayers() {
    Clear();
    for (int i = 1; i <= ndTopPlayer_.Count(); ++i) {
        LeaderPlace& stand = ndTopPlayer_[i];
        const auto player = GetRecord<record::arenaplayerrank>(scoreRanking + i);
        const config::hero hero = player ? StrongestHero(*player) : nullptr;
        SetSkeletonAnima(*stand.ndHero, hero ? HeroSkeletonFolder(hero) : "", "StandLeft");
        stand.ndHero->SetVisible(player != nullptr);
        stand.lbScore->SetVisible(player != nullptr);
        const std::string vacant = stand.lbName->Template();
        stand.lbName->SetText(player ? player->arenaPlayerName() : vacant);
        stand.lbScore->SetAlign(RichText::Align::Center);
        if (player) SetLocalString(*stand.lbScore, std::to_string(player->score()));
    }
}

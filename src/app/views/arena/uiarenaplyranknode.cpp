#include "app/views/arena/uiarenaplyranknode.h"

#include "app/controls/binding.h"
#include "app/controls/qualityutil.h"
#include "app/views/arena/scoregroup.h"
#include "config/arena.h"
#include "config/heroes.h"
#include "record/modes.h"
#include "rules/hero/heromanager.h"

using namespace engine;

void UIArenaPlyRankNode::onUpdate(const record::arenaplayerrank& player) {
    constexpr int64_t rankBits = (1 << 28) - 1;
    const int64_t place = player.dataId() & rankBits;
    bgrank.ShowOnly(place);
    generalrank->SetVisible(place > bgrank.Count());
    SetLocalString(*rank, place);
    const config::medal group = Arena().GetOwnerScoreGroupTmpl(player.score());
    ShowScoreGroup(*rankHead, ndMedalName, group.icon() > 0 ? group : nullptr);
    SetLocalString(*name, player.arenaPlayerName(), std::max<int64_t>(1, player.arenaPlayerLevel()));
    SetLocalString(*score, player.score(), player.winTimes());
    for (int i = 1; i <= heroHead.Count(); ++i) {
        const std::string number = std::to_string(i);
        const int64_t id = player.Int("heroTmplId" + number), stars = player.Int("heroStar" + number);
        const config::hero hero = id ? Heroes().GetHeroTemplate(id) : nullptr;
        Head& head = heroHead[i];
        head.Root().SetVisible(static_cast<bool>(hero));
        if (!hero) continue;
        SetQuality(*head.imgHeroQuality, hero.quality());
        SetLocalString(*head.lbLevel, player.Int("heroLevel" + number));
        head.heroStar->SetVisible(stars > 0);
        head.heroStarNum->SetText(std::to_string(stars));
        SetIcon(*head.ndHeroIcon, hero.icon() == "0" ? "" : "head/" + hero.icon());
    }
}

namespace {
const ViewClass arenaPlyRankNodeView{
    "arena.uiarenaplyranknode", {.layout = "ui/arena/arena_ranking_node.csb"}, Make<UIArenaPlyRankNode>};
}

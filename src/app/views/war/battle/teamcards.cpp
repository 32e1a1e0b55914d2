#include "app/views/war/battle/teamcards.h"

#include "app/controls/deliveredart.h"
#include "app/controls/portraitutil.h"
#include "app/controls/qualityutil.h"
#include "app/views/hero/heroparts.h"
#include "app/views/team/tiredness.h"
#include "app/views/war/battle/battleteam.h"
#include "config/heroes.h"
#include "engine/action.h"
#include "record/battles.h"
#include "rules/hero/heromanager.h"
#include "rules/tables/localization.h"

using namespace engine;

std::map<int64_t, PtrTo<record::warbattleteam>> TeamsInLine(int64_t cityId, bool defends) {
    std::map<int64_t, PtrTo<record::warbattleteam>> teams;
    for (const auto& team :
         AllRecords<record::warbattleteam>({.cityId = cityId, .isDefence = defends ? 1 : 0}))
        if (team->battlePos() > 0) teams[team->battlePos()] = team;
    return teams;
}

void TeamCard::Show(const PtrTo<record::warbattleteam>& team) {
    Root().SetVisible(team != nullptr);
    if (!team) return;
    Root().SetOpacity(255);
    const config::hero hero = Heroes().GetHeroTemplate(team->heroTmplId());
    SetHeroImageQuality(*imgQuality, hero.quality(1));
    SetIcon(*ndIcon, HeroHeadIcon(hero.icon()));
    imgCha->SetVisible(false);
    ShowHeroStars(*this, team->heroStar());
    lbName->SetText(GetDesc(hero.name()));
    lbPlayerName->SetText(WarTeam::Of(team).name);
}

void TeamCards::StorePositions() {
    if (!cards_.empty()) return;
    for (TeamCard& card : lyHero) {
        cards_.push_back(&card);
        positions_.push_back({card.Root().Position(), card.Root().Scale()});
    }
}

void TeamCards::Show(const Teams& teams) {
    StorePositions();
    for (size_t i = 0; i < cards_.size(); ++i) {
        const auto team = teams.find(static_cast<int64_t>(i) + 1);
        cards_[i]->Show(team == teams.end() || i + 1 == cards_.size() ? nullptr : team->second);
    }
    const auto first = teams.find(1);
    tired = first == teams.end() ? 0 : TiredPoints(first->second->tiredTime());
}

void TeamCards::MoveCardsUp(const Teams& teams, double seconds) {
    StorePositions();
    if (cards_.empty()) return;
    Node& former = cards_.front()->Root();
    former.Run(Sequence({FadeOut(seconds), Hide(), Call([&former, end = positions_.back()] {
                             former.SetPosition(end.place);
                             former.SetScale(end.scale);
                         })}));
    std::rotate(cards_.begin(), cards_.begin() + 1, cards_.end());
    for (size_t i = 0; i + 1 < cards_.size(); ++i) {
        const auto team = teams.find(static_cast<int64_t>(i) + 1);
        cards_[i]->Show(team == teams.end() ? nullptr : team->second);
        cards_[i]->Root().Run(
            Parallel({MoveTo(seconds, positions_[i].place), ScaleTo(seconds, positions_[i].scale)}));
    }
    const auto first = teams.find(1);
    tired = first == teams.end() ? 0 : TiredPoints(first->second->tiredTime());
}

void TeamCards::MarkLoser(double seconds) {
    if (cards_.empty()) return;
    Node& mark = *cards_.front()->imgCha;
    mark.SetVisible(true);
    mark.SetOpacity(0);
    mark.Run(FadeIn(seconds));
}

std::string TeamCards::FrontPlayerName() const {
    return cards_.empty() ? "" : cards_.front()->lbPlayerName->GetText();
}

#include "app/views/mail/uimaildetailnode.h"

#include "app/controls/app.h"
#include "app/controls/binding.h"
#include "app/controls/qualityutil.h"
#include "app/controls/timeutil.h"
#include "app/models/combat/combatmanager.h"
#include "app/views/base/features.h"
#include "base/format.h"
#include "config/heroes.h"
#include "record/mail.h"
#include "rules/hero/heromanager.h"
#include "rules/tables/localization.h"

using namespace engine;

void UIMailDetailNode::onCreate(CallArgs) {
    btReplay->OnClick([this] { Replay(); });
    btCompare->OnClick([this] { CompareTeams(); });
}

void UIMailDetailNode::onUpdate(const PtrTo<record::maildetail>& detail) {
    fight_.emplace(detail->dataId());
    ShowResult(lbResult, fight_->result);
    ShowHero(1, fight_->own);
    ShowHero(2, fight_->enemy);
    std::string enemy = fight_->battle ? fight_->battle.Text("otherPlayerName") : "";
    lbEnemy->SetVisible(!enemy.empty());
    lbEnemy->SetText(GetDesc(enemy));
    lyDrops[1].Show(fight_->gains);
    lyDrops[2].Show(fight_->losses);
    lyDrops[3].Show(fight_->kills);
    lbNoLosses->SetVisible(fight_->losses.empty());
    lbNoKills->SetVisible(fight_->kills.empty());
    // The replay needs a record of the battle, the comparison needs both teams.
    btReplay->SetVisible(fight_->battle && fight_->battle.Has("source"));
    btCompare->SetVisible(fight_->own && fight_->own.Sub("soldiers") && fight_->enemy &&
                          fight_->enemy.Sub("soldiers"));

    constexpr int64_t minute = 60, hour = 3600;
    DayTime day = GetYMDT(detail->time());
    auto twoDigits = [](int64_t number) { return base::Format("%02d", number); };
    SetLocalString(*lbDate, day.year, day.month, day.day);
    SetLocalString(*lbTime, twoDigits(day.seconds / hour), twoDigits(day.seconds % hour / minute),
                   twoDigits(day.seconds % minute));
}

void UIMailDetailNode::ShowHero(int side, const script::Table& team) {
    const script::Table hero = team ? team.Sub("heroInfo") : script::Table();
    const config::hero tmpl = hero ? Heroes().GetHeroTemplate(hero.Int("template")) : nullptr;
    lbHero[side].SetVisible(bool(tmpl));
    star[side].Root().SetVisible(tmpl && hero.Int("star") > 0);
    if (!tmpl) return;
    SetLocalString(lbHero[side], GetDesc(tmpl.name()), hero.Int("level"));
    SetTextQuality(lbHero[side], tmpl.quality());
    star[side].lbStar->SetText(std::to_string(hero.Int("star")));
}

void UIMailDetailNode::Replay() {
    if (fight_) Combats().PlayCombatCamera(fight_->battle);
}

void UIMailDetailNode::CompareTeams() {
    if (!fight_) return;
    auto army = [&](const script::Table& team) {
        script::Table list = script::Table::New();
        list.Set(1, Battles().BuildTeamInfo(team));
        return list;
    };
    OpenFeature("combat.uicombatcontrast", army(fight_->own), army(fight_->enemy), true);
}

namespace {
const ViewClass mailDetailNodeView{"mail.uimaildetailnode",
                                   {.layout = "ui/mail/mail_inbox_battlefield_details_node.csb"},
                                   Make<UIMailDetailNode>};
}

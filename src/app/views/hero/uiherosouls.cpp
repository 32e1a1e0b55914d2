#include <algorithm>

#include "app/controls/app.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/tab.h"
#include "app/controls/tableviewutil.h"
#include "app/views/base/features.h"
#include "app/views/hero/uiherosoulnode.h"
#include "config/heroes.h"
#include "record/army.h"
#include "rules/hero/heromanager.h"
#include "rules/hero/heroraising.h"

using namespace engine;

namespace {

// The hero book: the heroes whose souls the player collects. Enough souls summon a hero.
class UIHeroSouls final : public ViewBase {
    Member<Node> lySouls{*this, "lySouls"};
    std::shared_ptr<ListView> grid;

    void onCreate(CallArgs) override {
        grid = AddGrid(*lySouls,
                       {.viewName = "hero.uiherosoulnode",
                        .cellSize = {176, 244},
                        .update = [](UIHeroSoulNode& cell, const script::Value& hero) { cell.Update(hero); },
                        .touched = [this](const script::Value&, int number) { PreviewHero(number); },
                        .spread = true});
        Refresh();
    }

    // Shows the hero's abilities, since collecting the souls takes weeks.
    void PreviewHero(int number) {
        script::Table heroes = script::Table::New();
        for (const script::Value& hero : grid->Rows()) heroes.Append(hero);
        OpenFeature("tavern.uitavernexhibitiondetail", heroes, number);
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        ListRows rows;
        for (const HeroManager::Soul& soul : Heroes().GetHeroSoulList())
            if (const config::hero hero = Heroes().GetHeroTemplate(soul.tmplId))
                rows.push_back(script::Table::New(
                    {{"tmplId", soul.tmplId}, {"level", 1}, {"star", 0}, {"soulAmount", hero.soulAmount()}}));
        grid->UpdateData(std::move(rows));
    }
};

const ViewClass heroSoulsView{
    "hero.uiherosouls", {.layout = "ui/hero/hero_souls.csb", .popup = true}, Make<UIHeroSouls>};
const ViewDot heroSoulsDot{"hero.uiherosouls", [] {
                               const auto souls = AllRecords<record::heroSoul>();
                               return HasRoomForHeroes(1) && std::ranges::any_of(souls, [](const auto& held) {
                                          return Heroes().HasSoulsFor(held->tmplId());
                                      });
                           }};

}  // namespace

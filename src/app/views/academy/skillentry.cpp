#include "app/views/academy/skillentry.h"

#include "app/controls/app.h"
#include "app/controls/binding.h"
#include "app/controls/layoutlook.h"
#include "app/controls/portraitutil.h"
#include "app/views/hero/tinycells.h"
#include "config/skills.h"
#include "record/army.h"
#include "rules/army/skillmanager.h"
#include "rules/hero/heromanager.h"

using namespace engine;

script::Value MakeSkillEntry(const PtrTo<record::skill>& skill) {
    const config::skill tmpl = Skills().GetSkillTmpl(skill->tmplId());
    return tmpl ? script::Value(MergeInfo({skill, tmpl})) : script::Value();
}

void ShowSkillIcons(Node& icon, Node& school, const script::Value& entry) {
    SetIcon(icon, entry.IsNil() ? "" : "skill/" + entry["icon"].Text());
    SetIcon(school, entry.IsNil() ? "" : "skill/school_" + entry["school"].Text());
}

PtrsTo<record::hero> HeroesWithoutTeam() {
    PtrsTo<record::hero> heroes = Heroes().GetHeroList();
    std::erase_if(heroes, [](const auto& hero) {
        return OneRecord<record::team>({.heroId = hero->dataId()}) != nullptr;
    });
    return heroes;
}

std::shared_ptr<ListView> AddHeroRow(Node& area, HeroRowOptions options) {
    static constexpr Size cell{150, 170};
    auto make = []() -> NodePtr {
        auto holder = New<Node>();
        NodePtr card = AppStatic->createView("hero.uitinyhero");
        card->SetPosition(cell.width / 2, cell.height / 2);
        holder->AddChild(card);
        return holder;
    };
    EnsureSize(area, {835, 170});
    auto list = AddList(area, {.make = make,
                               .cellSize = cell,
                               .update =
                                   [options](Node& view, const script::Value& row) {
                                       auto hero = row.As<record::hero>();
                                       dynamic_cast<UITinyHero&>(*view.Children()[0])
                                           .Update(row, options.isChosen(hero), options.isGray(hero), false);
                                   },
                               .touched = [options](const PtrTo<record::hero>& row) { options.touched(row); },
                               .horizontal = true});
    return list;
}

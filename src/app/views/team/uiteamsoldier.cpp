#include "app/views/team/uiteamsoldier.h"

#include "app/controls/keepcurrent.h"
#include "record/army.h"
#include "rules/army/soldiermanager.h"

using engine::Touch;
using engine::Widget;

script::Value AsValue(const Formation::Troop& troop) {
    return script::Table::New(
        {{"tmplId", troop.kind.tmplId}, {"level", troop.kind.level}, {"amount", troop.amount}});
}

void UITeamPageSoldier::onCreate(CallArgs) {
    OnExit([this] { StopAnimation(); });
}

void UITeamPageSoldier::reCreate() {
    troop_.reset();
    SetVisible(true);
    GetTouchNode().OnTouch([](Widget::TouchStep, const Touch&) {});
}

void UITeamPageSoldier::Show(const Formation::Troop& troop, double capacity,
                             const PtrTo<record::hero>& hero) {
    const KeepCurrent kept(*this, [this] { Show(*troop_, maxSoldier_, hero_); });
    troop_ = troop;
    maxSoldier_ = capacity;
    hero_ = hero;
    auto type = Soldiers().GetSoldierDataByTmplId(troop.kind.tmplId);
    Update(AsValue(troop), capacity,
           {.defaultStar = type ? static_cast<int>(type->star()) : 0, .hero = hero, .isEdited = true});
}

bool UITeamPageSoldier::IsVeteran() const {
    auto type = troop_ ? Soldiers().GetSoldierDataByTmplId(troop_->kind.tmplId) : nullptr;
    return type && troop_->kind.level < type->level();
}

namespace {
const ViewClass teamPageSoldierView{
    "team.uiteamsoldier", {.layout = "ui/troops/troops_list_node.csb", .pool = 6}, Make<UITeamPageSoldier>};
}

#include "app/views/team/uihomesoldierlist.h"

#include "app/controls/app.h"
#include "app/controls/layoutlook.h"
#include "app/controls/listening.h"
#include "record/army.h"

void UIHomeSoldierList::onCreate(CallArgs args) {  // args: callback that runs once all cards exist
    complete_ = args[0].AsFunction();
    addEnterFrame(*this, "cards", [this](double) { AddCard(); });
}

void UIHomeSoldierList::Update(Page page, const PtrTo<record::hero>& hero) {
    soldierArray_ = std::move(page);
    hero_ = hero;
    for (size_t i = 0; i < cards_.size(); ++i) ShowCard(i);
}

void UIHomeSoldierList::AddCard() {
    if (static_cast<int>(cards_.size()) < nodeSoldier.Count()) {
        cards_.push_back(AppStatic->createViewAs<UIHomeSoldier>("team.uihomesoldier"));
        PutInto(nodeSoldier[static_cast<int>(cards_.size())], cards_.back());
        return ShowCard(cards_.size() - 1);
    }
    removeEnterFrame(*this, "cards");
    if (complete_) complete_();
}

void UIHomeSoldierList::ShowCard(size_t index) {
    bool shown = index < soldierArray_.size();
    cards_[index]->SetVisible(shown);
    if (shown) cards_[index]->Update(soldierArray_[index], hero_);
}

namespace {
const ViewClass homeSoldierListView{
    "team.uihomesoldierlist", {.layout = "ui/troops/troops_soldier.csb"}, Make<UIHomeSoldierList>};
}

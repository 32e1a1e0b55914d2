#include "app/controls/viewstack.h"

#include "app/controls/scenestack.h"

ViewStackList& ViewStackList::Instance() {
    static auto* stack = new ViewStackList;
    return *stack;
}

void ViewStackList::NotifyChangeListeners() {
    for (auto& listener : std::vector(changeListener)) listener();
}

void ViewStackList::pushView(Reopen reopen) {
    entries_.push_back(std::move(reopen));
    NotifyChangeListeners();
}

ViewStackList::Reopen ViewStackList::popView() {
    Reopen top;
    if (!entries_.empty()) {
        top = std::move(entries_.back());
        entries_.pop_back();
    }
    NotifyChangeListeners();
    return top;
}

void ViewStackList::openTop() {
    Reopen top = popView();
    if (!top) return;
    top();
    NotifyChangeListeners();
}

void ViewStackList::openBottom() {
    entries_.clear();
    scenestack.PopToRoot();
    NotifyChangeListeners();
}

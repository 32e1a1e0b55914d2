#include "app/views/editor/pageturner.h"

using viewconfig::sideWidth;

void PageTurner::onCreate(CallArgs) {
    constexpr float middle = 30;
    name_ = AddLabel(*this, "", {sideWidth / 2, middle});
    name_->SetAnchor({0.5f, 0.5f});
    name_->SetName("page");
    name_->SetZ(1);
    AddTextButton(*this, "<<", {40, middle}, [this] { ChangePage(-1); })->SetZ(1);
    AddTextButton(*this, ">>", {sideWidth - 40, middle}, [this] { ChangePage(1); })->SetZ(1);
    ChangePage(1);
}

void PageTurner::ChangePage(int step) {
    if (step == 0) return;
    int count = static_cast<int>(pages_.size());
    current_ = current_ < 0 ? 0 : (current_ + (step > 0 ? 1 : count - 1)) % count;
    const NamedPage& page = pages_[static_cast<size_t>(current_)];
    switch_.Show(page.view);
    name_->SetText(page.name);
}

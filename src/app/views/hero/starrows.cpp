#include "app/views/hero/starrows.h"

#include "app/controls/layoutlook.h"
#include "app/controls/rowplaces.h"

StarNodes StarsOf(const Members<engine::Image>& nodes) {
    StarNodes stars;
    for (int i = 1; i <= nodes.Count(); ++i) stars.push_back(&nodes[i]);
    return stars;
}

StarNodes StarsIn(engine::Node& row, const std::string& name) {
    StarNodes stars;
    while (auto star = row.Find<engine::Image>(name + std::to_string(stars.size() + 1)))
        stars.push_back(star.get());
    return stars;
}

void HeroStar::setStar(int count) {
    for (int i = 0; i < static_cast<int>(stars_.size()); ++i) {
        const char* had = i >= 5 ? "common/star4.png" : isNew_ ? "common/star1.png" : "common/star2.png";
        engine::Image& star = *stars_[static_cast<size_t>(i)];
        engine::Size size = star.GetSize();
        star.SetPicture(i < count ? had : "common/star3.png");
        star.SetSize(size);
        star.SetVisible((i >= 5) == (count > 5));
    }
}

void HeroStar::setMaxStar(int count) {
    for (int i = 0; i < static_cast<int>(stars_.size()); ++i)
        stars_[static_cast<size_t>(i)]->SetVisible(i < count);
}

SoldierStar::SoldierStar(StarNodes stars) : stars_(std::move(stars)) {
    if (stars_.empty()) return;
    if (stars_.size() > 1) spacing_ = stars_[1]->Position().x - stars_[0]->Position().x;
    middle_ = (stars_.front()->Position().x + stars_.back()->Position().x) / 2;
}

void SoldierStar::setStar(int count) {
    float first = middle_ - spacing_ * static_cast<float>(count - 1) / 2;
    for (int i = 0; i < static_cast<int>(stars_.size()); ++i) {
        engine::Image& star = *stars_[static_cast<size_t>(i)];
        star.SetVisible(i < count);
        if (i < count && !IsPlacedByParent(star) && !UsesNewDesign(star))  // new layouts have fixed positions
            star.SetPosition(first + spacing_ * static_cast<float>(i), star.Position().y);
    }
}

void CardStars::Show(const engine::Node& card, const Members<engine::Image>& stars, int count) {
    if (row_.index() == 0) {
        if (UsesNewDesign(card))
            row_.emplace<HeroStar>(StarsOf(stars), true);
        else
            row_.emplace<SoldierStar>(StarsOf(stars));
    }
    if (auto* five = std::get_if<HeroStar>(&row_)) five->setStar(count);
    if (auto* all = std::get_if<SoldierStar>(&row_)) all->setStar(count);
}

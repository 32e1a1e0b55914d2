// Rows of stars in the layouts of heroes and soldiers.
#pragma once
#include <variant>
#include <vector>

#include "engine/image.h"
#include "packages/mvc/scope.h"

using StarNodes = std::vector<engine::Image*>;
StarNodes StarsOf(const Members<engine::Image>& nodes);
StarNodes StarsIn(engine::Node& row, const std::string& name);  // name1, name2, ...

// Up to ten stars: more than five show as a second row of better ones, in the place of the first.
class HeroStar {
  public:
    explicit HeroStar(StarNodes stars = {}, bool isNew = false) : stars_(std::move(stars)), isNew_(isNew) {}
    void setStar(int count);
    void setMaxStar(int count);

  private:
    StarNodes stars_;
    bool isNew_;
};

// As many stars as there are, around the row's middle.
class SoldierStar {
  public:
    explicit SoldierStar(StarNodes stars = {});
    void setStar(int count);

  private:
    StarNodes stars_;
    float spacing_ = 0, middle_ = 0;
};

// Of a soldier's card: the first kind where the layout marks the card as new, else the second.
class CardStars {
  public:
    void Show(const engine::Node& card, const Members<engine::Image>& stars, int count);

  private:
    std::variant<std::monostate, HeroStar, SoldierStar> row_;
};

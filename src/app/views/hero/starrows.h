// Rows of stars in the layouts of heroes and soldiers.
#pragma once
#include <vector>

#include "engine/image.h"
#include "packages/mvc/scope.h"

using StarNodes = std::vector<engine::Image*>;
StarNodes StarsOf(const Members<engine::Image>& nodes);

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

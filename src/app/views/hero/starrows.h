// Rows of stars in the layouts of heroes and soldiers.
#pragma once
#include <variant>
#include <vector>

#include "engine/image.h"
#include "packages/mvc/scope.h"

using StarNodes = std::vector<engine::Image*>;
StarNodes StarsOf(const Members<engine::Image>& nodes);
StarNodes StarsIn(engine::Node& row, const std::string& name);  // finds name1, name2, ...

// Shows up to ten stars. From six stars on, a second row of better stars replaces the first row.
class HeroStar {
  public:
    explicit HeroStar(StarNodes stars = {}, bool isNew = false) : stars_(std::move(stars)), isNew_(isNew) {}
    void setStar(int count);
    void setMaxStar(int count);

  private:
    StarNodes stars_;
    bool isNew_;
};

// Shows as many stars as needed, centred in the row.
class SoldierStar {
  public:
    explicit SoldierStar(StarNodes stars = {});
    void setStar(int count);

  private:
    StarNodes stars_;
    float spacing_ = 0, middle_ = 0;
};

// The stars of a soldier's card: HeroStar for a card with the new design
// (UsesNewDesign), otherwise SoldierStar.
class CardStars {
  public:
    void Show(const engine::Node& card, const Members<engine::Image>& stars, int count);

  private:
    std::variant<std::monostate, HeroStar, SoldierStar> row_;
};

// The dots of all cities on the small war map: whose they are, what is to be had there, who attacks them.
#pragma once
#include <map>
#include <set>

#include "engine/image.h"
#include "rules/records/records.h"

std::string CityIcon(int64_t cityId);  // the king's mark, or how large the city is

class MiniMapCities {
  public:
    MiniMapCities(engine::Node& field, engine::Vec2 scale) : field_(field), scale_(scale) {}
    void Refresh();  // only what has changed is drawn
    void AddNames();  // of the large cities, as far as there is room
    engine::Vec2 Scale() const { return scale_; }
    bool HasBoss() const { return hasBoss_; }
    bool IsSignOver() const;  // the mark of a king's order has just run out

  private:
    struct Look {
        std::string frame;
        int64_t country = 0;  // -1: the dot keeps its own colours
        bool blinks = false;
        int64_t attackers = 0;  // bits
        bool operator==(const Look&) const = default;
    };
    struct City {
        Look look;
        std::shared_ptr<engine::Image> dot, battle, plate;  // the plate lies under a dark dot
    };
    struct Facts;
    Look LookOf(const Record& city, int64_t id, const Facts& facts) const;
    void Draw(City& city, const Look& look);
    static void ShowBattle(engine::Image& mark, int64_t attackers);

    engine::Node& field_;
    engine::Vec2 scale_;
    std::map<int64_t, City> cities_;
    bool hasBoss_ = false;
    int64_t signEnd_ = 0;
};

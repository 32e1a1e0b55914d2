// The dots of all cities on the small war map: their owners, what there is to get, and who attacks them.
#pragma once
#include <map>
#include <set>

#include "engine/image.h"
#include "record/names/warmap.h"
#include "rules/records/records.h"

std::string CityIcon(int64_t cityId);  // the king's mark, or a dot by the size of the city

class MiniMapCities {
  public:
    MiniMapCities(engine::Node& field, engine::Vec2 scale) : field_(field), scale_(scale) {}
    void Refresh();  // only redraws what has changed
    void AddNames();  // names of the large cities, as far as there is room
    engine::Vec2 Scale() const { return scale_; }
    bool HasBoss() const { return hasBoss_; }

  private:
    struct Look {
        std::string frame;
        int64_t country = 0;  // -1: the dot keeps its own colours
        bool blinks = false;
        int64_t attackers = 0;  // one bit for each country
        bool operator==(const Look&) const = default;
    };
    struct City {
        Look look;
        std::shared_ptr<engine::Image> dot, battle, plate;  // `plate` is a light ground under dark dots
    };
    struct Facts;
    Look LookOf(const record::warcity& city, int64_t id, const Facts& facts) const;
    void Draw(City& city, const Look& look);
    static void ShowBattle(engine::Image& mark, int64_t attackers);

    engine::Node& field_;
    engine::Vec2 scale_;
    std::map<int64_t, City> cities_;
    bool hasBoss_ = false;
};

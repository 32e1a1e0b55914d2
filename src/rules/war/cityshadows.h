// The player's shadows: copies of their teams that help to defend cities of their country.
#pragma once
#include <map>

#include "record/names/army.h"
#include "rules/records/records.h"

class CityShadows {
  public:
    explicit CityShadows(int64_t city) : city_(city) {}
    void Count();  // updates all counts from the records

    struct Shadow {
        int64_t city;
        PtrTo<record::dsArmyteam> team;
    };
    const std::vector<Shadow>& All() const { return all_; }
    int64_t CountOfHero(int64_t hero) const { return CountOf(byHero_, hero); }
    int64_t CountOfHeroHere(int64_t hero) const { return CountOf(byHeroHere_, hero); }

    // The maximum number of shadows: of the player, of one of their heroes, and in this city.
    int64_t Limit() const;
    int64_t LimitOfHero() const;
    int64_t LimitHere() const;

    // Returns why this team can't leave a shadow here, or "" if it can.
    std::string WhyNotAddShadow(const record::team& team) const;
    int64_t PlaceForShadow(const record::team& team) const;
    bool IsTeamInCity(const record::team& team) const;

  private:
    using Counts = std::map<int64_t, int64_t>;
    static int64_t CountOf(const Counts& counts, int64_t key);

    int64_t city_;
    std::vector<Shadow> all_;
    Counts byHero_, byHeroHere_, places_;
    int64_t here_ = 0;
};

#include "rules/war/cityshadows.h"

#include "config/season.h"
#include "record/army.h"
#include "record/season.h"
#include "record/warmap.h"
#include "rules/war/warrecords.h"
#include "rules/tables/localization.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/guidewarmgr.h"

int64_t CityShadows::CountOf(const Counts& counts, int64_t key) {
    const auto found = counts.find(key);
    return found == counts.end() ? 0 : found->second;
}

void CityShadows::Count() {
    *this = CityShadows(city_);
    for (const auto& shadow : AllRecords<record::warcityshadow>({.warPlayerId = PlayerId()})) {
        if (!GetRecord<record::dsArmy>(shadow->dsArmyId())) continue;
        for (const auto& team : AllRecords<record::dsArmyteam>({.armyId = shadow->dsArmyId()})) {
            const int64_t hero = team->heroTmplId();
            all_.push_back({shadow->cityId(), team});
            ++byHero_[hero];
            if (shadow->cityId() != city_) continue;
            ++here_;
            ++byHeroHere_[hero];
            ++places_[team->pos()];
        }
    }
}

namespace {
int64_t TitleLimit(const char* column) {
    const auto joiner = War().Joiner();
    const script::Table title = War().GetWarTitleTmpl(joiner ? joiner->workId() : 0);
    return title ? title.Int(column) : 0;
}
}  // namespace

int64_t CityShadows::Limit() const { return TitleLimit("shadowamount"); }
int64_t CityShadows::LimitOfHero() const { return TitleLimit("heroshadowamount"); }
int64_t CityShadows::LimitHere() const {
    return LogicGlobalDef.Int(HasFief(city_) ? "War_CityPowerShadowAmount" : "War_CityShadowAmount");
}

bool CityShadows::IsTeamInCity(const record::team& team) const {
    const auto army = WarArmyOf(team);
    return army && army->moveEndTime() == 0 && WarTutorial().RealCityOf(army->cityId()) == city_;
}

std::string CityShadows::WhyNotAddShadow(const record::team& team) const {
    const auto army = WarArmyOf(team);
    const auto city = War().City(city_);
    const auto joiner = War().Joiner();
    if (!IsTeamInCity(team)) return "部队需在本城才可施放幻影";
    if (!city || !joiner || city->countryId() != joiner->countryId()) return "该城不属于你的国家";
    const int64_t hero = army->heroTmplId();
    if (static_cast<int64_t>(all_.size()) >= Limit()) return "你可以施放的幻影数量已满";
    if (CountOfHero(hero) >= LimitOfHero()) return GetDesc("1支部队在最多释放{1}个幻影！", LimitOfHero());
    if (CountOfHeroHere(hero) >= 1) return "1支部队在1个封地只能释放1个幻影";
    if (here_ >= LimitHere()) return "你在该城无法再施放更多幻影了";
    return city->attackCountry() != 0 ? "本城正在战斗中，无法施放幻影" : "";
}

// The team's own place, or the same place in the second row if a shadow has already taken it.
int64_t CityShadows::PlaceForShadow(const record::team& team) const {
    constexpr int64_t row = 3;
    return team.pos() + (places_.contains(team.pos()) ? row : 0);
}

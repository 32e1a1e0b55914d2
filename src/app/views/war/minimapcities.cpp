#include "app/views/war/minimapcities.h"

#include "app/controls/signalcolors.h"
#include "config/warmap.h"
#include "engine/action.h"
#include "engine/palette.h"
#include "engine/text.h"
#include "record/country.h"
#include "record/season.h"
#include "record/warmap.h"
#include "rules/clock/servertime.h"
#include "rules/records/pastrecords.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/cityjewels.h"
#include "rules/war/countryresourcemgr.h"
#include "rules/war/guidewarmgr.h"
#include "rules/war/markedcity.h"

using namespace engine;

namespace {

// The city that the player's king has marked, while the mark lasts.
MarkedCity KingsMark() {
    const auto country = OneRecord<record::warcountry>({.countryId = War().CountryId()});
    const MarkedCity mark = country ? MarkedCity(*country) : MarkedCity();
    return mark.IsStillMarked() ? mark : MarkedCity();
}

std::string DefaultCityFrame(int64_t city, int64_t owner, const MarkedCity& mark) {
    if (city == mark.city) return owner == War().CountryId() ? "dacheng9" : "dacheng8";
    if (!War().IsWarBigCity(city)) return "xiaocheng";
    return LogicGlobalDef.List("War_Mini_Map_Icon").Text(War().GetWarMapTmpl(city).level());
}
std::string PictureOf(const std::string& frame) {
    return "campaign/" + frame + (frame.ends_with(".png") ? "" : ".png");
}

}  // namespace

std::string CityIcon(int64_t cityId) {
    const auto city = War().City(cityId);
    return "#" + PictureOf(DefaultCityFrame(cityId, city ? city->countryId() : 0, KingsMark()));
}

// Data that is looked up once for all cities.
struct MiniMapCities::Facts {
    std::set<int64_t> fiefs, boxes, bosses;
    MarkedCity mark;
};

void MiniMapCities::Refresh() {
    Facts facts;
    for (const auto& fief : AllRecords<record::warplyPowerCity>()) facts.fiefs.insert(fief->cityId());
    for (const auto& jewel : AllRecords<record::cityjewel>())
        if (IsOpenBox(*jewel)) facts.boxes.insert(jewel->cityId());
    for (const auto& siege : AllRecords<record::monstercity>())
        if (siege->hasBoss() > 0 && siege == LatestRecord<record::monstercity>({.cityId = siege->cityId()}))
            facts.bosses.insert(siege->cityId());
    facts.mark = KingsMark();

    hasBoss_ = false;
    for (const auto& city : AllRecords<record::warcity>()) {
        const int64_t id = city->cityId();
        const WarMapConfig::City* place = War().GetCityConfig(id);
        if (!place || War().IsTutorialCity(id)) continue;
        hasBoss_ = hasBoss_ ||
                   (city->activityType() == WAR_ACTIVITY_TYPE::TypeDef_Monster && facts.bosses.contains(id));
        // During the tutorial, some cities are replaced by cities that only exist in the tutorial.
        const PtrTo<record::warcity> tutorialCity =
            WarTutorial().isGuide ? War().City(WarTutorial().getGuideCity(id)) : nullptr;
        const Look look = LookOf(tutorialCity ? *tutorialCity : *city, id, facts);
        City& shown = cities_[id];
        if (!shown.dot) {
            shown.dot = New<Image>();
            shown.plate = New<Image>("icon/clipping/herohead1.png");
            shown.dot->AddChild(shown.plate, -1);
            shown.battle = New<Image>("campaign/nationattack.png");
            shown.battle->SetVisible(false);
            for (const auto& part : {shown.battle, shown.dot}) {
                part->SetPosition(place->pos.x * scale_.x, place->pos.y * scale_.y);
                field_.AddChild(part);
            }
        } else if (look == shown.look) {
            continue;
        }
        Draw(shown, look);
    }
}

MiniMapCities::Look MiniMapCities::LookOf(const record::warcity& city, int64_t id, const Facts& facts) const {
    const int64_t owner = city.countryId(), event = city.activityType();
    const bool isBig = War().IsWarBigCity(id), isLost = War().IsLostCity(id),
               hasBox = facts.boxes.contains(id);
    const bool isFief = facts.fiefs.contains(id), isSiege = event == WAR_ACTIVITY_TYPE::TypeDef_Monster;
    Look look;
    look.attackers = city.attackCountry();
    look.country = isFief || isLost || isSiege || hasBox ? -1 : owner;
    look.blinks = !isBig && (isLost || event == WAR_ACTIVITY_TYPE::TypeDef_Holy);
    const char* frame = nullptr;
    if (look.blinks)
        frame = "nationdots_blessed";
    else if (hasBox)
        frame = "nationdots_box";
    else if (!isBig && isSiege)
        frame = facts.bosses.contains(id) ? "nationdots_monster_b" : "nationdots_monster";
    else if (owner && Treasury().isCityHaveResourceHarvest(id))
        frame = "nationdots_collection";
    else if (isBig && isFief)
        frame = "nationdots_home";
    look.frame = frame ? frame : DefaultCityFrame(id, owner, facts.mark);
    return look;
}

void MiniMapCities::Draw(City& city, const Look& look) {
    if (look.attackers != city.look.attackers) ShowBattle(*city.battle, look.attackers);
    city.look = look;
    city.dot->SetPicture(PictureOf(look.frame));
    city.dot->SetTint(CountryColor(look.country));
    const Size dot = city.dot->GetSize();
    city.plate->SetVisible(IsDark(CountryColor(look.country)));
    city.plate->SetSize(dot * 1.3f);
    city.plate->SetPosition(dot.width / 2, dot.height / 2);
    city.dot->StopActions();
    city.dot->SetOpacity(255);
    if (look.blinks) city.dot->Run(Forever(Sequence({FadeTo(0.5, 0), FadeTo(0.5, 255)})));
}

// Adds the names of the large cities, as far as there is room: the player's own capital first, then the other
// capitals, then the rest by level.
void MiniMapCities::AddNames() {
    const int64_t own = War().GetPlayerHomeCityIdNew();
    std::vector<int64_t> large;
    for (const auto& [id, city] : cities_)
        if (War().IsWarBigCity(id)) large.push_back(id);
    std::ranges::stable_sort(large, std::greater(), [own](int64_t id) {
        return std::tuple(id == own, War().IsCityHomePlace(id), War().GetWarMapTmpl(id).level());
    });
    std::vector<Rect> taken;
    for (int64_t id : large) taken.push_back(cities_[id].dot->Box());
    for (int64_t id : large) {
        constexpr float below = 28, size = 16;
        auto name = New<Text>(GetDesc(War().GetWarMapTmpl(id).name()), static_cast<int>(size), boldFont);
        name->SetOutline(PaletteColor("ink"), 2);
        if (id == own) name->SetTextColor(PaletteColor("gold"));
        name->SetPosition(cities_[id].dot->Position() - Vec2{0, below});
        const Rect box = name->Box();
        if (std::ranges::any_of(taken, [&](const Rect& other) { return other.Intersects(box); })) continue;
        taken.push_back(box);
        field_.AddChild(name, 2);
    }
    if (const auto home = cities_.find(own); home != cities_.end()) {
        auto ring = New<Image>("art/ring.png");
        ring->SetTint(PaletteColor("gold"));
        ring->SetScale(0.6f);
        ring->SetPosition(home->second.dot->Position());
        field_.AddChild(ring, -1);
    }
}

// A ring that grows and fades, in the colours of the attackers in turn.
void MiniMapCities::ShowBattle(Image& mark, int64_t attackers) {
    mark.StopActions();
    mark.SetVisible(attackers != 0);
    if (attackers == 0) return;
    std::vector<int64_t> countries;
    for (int64_t country = 1; country <= 6; ++country)
        if (attackers >> (country - 1) & 1) countries.push_back(country);
    if (countries.empty()) countries.push_back(0);  // monsters attack
    auto next = [&mark, countries, turn = static_cast<size_t>(countries.back())]() mutable {
        mark.SetTint(CountryColor(countries[turn++ % countries.size()]));
        mark.SetOpacity(0);
        mark.SetScale(0.7f);
    };
    mark.Run(Forever(
        Sequence({Call(next), FadeTo(0.3, 255),
                  Parallel({ScaleTo(0.7, 1.5f), Sequence({Wait(0.4), FadeTo(0.3, 0)})}), Wait(0.2)})));
}

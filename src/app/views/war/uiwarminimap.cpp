#include "app/controls/keepcurrent.h"
#include "app/controls/portraitutil.h"
#include "app/controls/rowplaces.h"
#include "app/controls/scriptmodule.h"
#include "app/controls/signalcolors.h"
#include "app/views/campaignmap/campaignmap.h"
#include "app/views/war/minimapcities.h"
#include "config/season.h"
#include "engine/button.h"
#include "engine/placement.h"
#include "engine/touch.h"
#include "rules/tables/localization.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"
#include "script/bind.h"
#include "script/colors.h"

using namespace engine;

namespace {

// The whole war map at a glance. Dragging the frame moves the war map's camera.
class UIWarMiniMap final : public ViewBase {
    struct Country : Scope {
        Member<Node> ndDot{*this, "ndDot"};
        Member<Text> nationName{*this, "nationName"};
    };
    Member<Node> lyField{*this, "lyField"}, selected{*this, "selected"}, ndTouch{*this, "ndTouch"},
        nodeBG{*this, "nodeBG"};
    Member<Button> btnClose{*this, "btnClose"};
    Members<Country> ndCountry{*this, "ndCountry"};
    Members<Node> lyActivity{*this, "lyActivity"};

    std::shared_ptr<CampaignMap> warMap;  // null if the war map isn't shown
    std::optional<MiniMapCities> cities;
    bool isDirty = false;
    double sinceRefresh = 0;

    void onCreate(CallArgs args) override {  // args: view of the war map or nil, function of the close button
        warMap = args[0].As<CampaignMap>();
        btnClose->OnClick([close = args[1].AsFunction()] {
            if (close) close();
        });
        const auto& map = War().Map();
        if (!map) return;
        const Size field = lyField->GetSize();
        cities.emplace(*lyField, Vec2{field.width / map->width, field.height / map->height});
        SetIcon(*nodeBG, "nation/minimapbg" + std::to_string(map->id), {.ext = ".jpg", .anchor = {0, 0}});
        ShowCountries();
        Refresh();
        cities->AddNames();
        selected->SetVisible(warMap != nullptr);
        if (warMap) AddFrame();
        SetUpdate([this](double elapsed) {
            constexpr double pause = 0.1;
            sinceRefresh += elapsed;
            if (sinceRefresh < pause) return;
            sinceRefresh = 0;
            if (warMap) MoveCameraToFrame();
            if (isDirty) Refresh();
        });
    }

    void Refresh() {
        // A change only marks the map as outdated: redrawing all cities in each frame would be too
        // slow.
        const KeepCurrent kept(*this, [this] { isDirty = true; });
        isDirty = false;
        cities->Refresh();
        ShowEvents();
    }

    void ShowCountries() {
        const config::season season = War().GetWarCampaignTmpl();
        constexpr int64_t all = 6;
        // Added to the distance between two lines if the season has fewer than `all` countries.
        constexpr float apart = 10;
        const int64_t countries = season ? season.countryAmt() : all;
        for (int i = 1; i <= ndCountry.Count(); ++i) {
            Node& line = ndCountry[i].Root();
            line.SetVisible(i <= countries);
            if (countries < all && !IsPlacedByParent(line))
                line.SetPosition(line.Position() - Vec2{0, apart * static_cast<float>(i)});
            EnsureDot(*ndCountry[i].ndDot).SetTint(CountryColor(i));
            ndCountry[i].nationName->SetText(War().GetHomePlaceName(i));
        }
    }

    static Image& EnsureDot(Node& place) {  // some layouts only have an empty node for the dot
        if (auto* dot = dynamic_cast<Image*>(&place)) return *dot;
        const auto dot = New<Image>("campaign/nationtips.png");
        place.AddChild(dot);
        dot->Place({.centerX = Length{}, .centerY = Length{}});
        return *dot;
    }

    void ShowEvents() {
        const int64_t running = War().GetCurWarActivityType();
        const bool isSiege = running & WAR_ACTIVITY_TYPE::TypeDef_Monster;
        const bool shown[] = {(running & WAR_ACTIVITY_TYPE::TypeDef_Holy) != 0, isSiege,
                              isSiege && cities->HasBoss()};
        for (int i = 1; i <= lyActivity.Count(); ++i) lyActivity[i].SetVisible(i <= 3 && shown[i - 1]);
    }

    // ---- the frame

    void AddFrame() {
        const Rect& shown = warMap->VisibleArea();
        const Vec2 scale = cities->Scale();
        selected->SetSize({shown.width * scale.x, shown.height * scale.y});
        selected->SetPosition((shown.x + shown.width / 2) * scale.x, (shown.y + shown.height / 2) * scale.y);
        auto move = [this](const Touch& touch) { selected->SetPosition(lyField->ToLocal(touch.position)); };
        ndTouch->ListenTouch({.began =
                                  [this, move](const Touch& touch) {
                                      if (!ndTouch->ContainsPoint(touch.position)) return false;
                                      move(touch);
                                      return true;
                                  },
                              .moved = move});
    }

    // Moves the war map's camera to the frame, as far as the map goes.
    void MoveCameraToFrame() {
        MapCamera& camera = warMap->Camera();
        const Vec2 at = selected->Position(), units = cities->Scale();
        const CameraViewPort goal{{at.x / units.x, at.y / units.y}, camera.Current().scale};
        if (!camera.IsAt(goal)) warMap->MoveCamera(goal.pos);
    }
};

const ViewClass warMiniMapView{
    "war.uiwarminimap", {.layout = "ui/campaign_battle/nation/holycity_minimap.csb"}, Make<UIWarMiniMap>};
const ScriptModule warMiniMapModule{
    "UIWarMiniMap",
    {{"CountryColor", script::Field<[] {
          script::Table colors = script::Table::New();
          for (int country = -1; country <= 6; ++country)
              colors.Set(country, script::ColorTable(CountryColor(country)));
          return colors;
      }>},
     {"SetMiniCityIcon", script::Method<[](Node& node, int64_t city) { SetIcon(node, CityIcon(city)); }>}}};

}  // namespace

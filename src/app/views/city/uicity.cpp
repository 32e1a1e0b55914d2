#include "app/views/city/uicity.h"

#include "app/controls/app.h"
#include "app/controls/common/reports.h"
#include "app/controls/common/viewstack.h"
#include "app/controls/component/baseutil.h"
#include "app/controls/component/listening.h"
#include "app/controls/message/messagedelegate.h"
#include "app/models/city/citythings.h"
#include "app/models/playerdata/playerdatamgr.h"
#include "app/views/city/citymap.h"
#include "engine/engine.h"
#include "engine/image.h"

using namespace engine;

namespace {

constexpr float artSize = 1.25f;  // units of the map for each point of a building's picture
constexpr Vec2 introPoint{1170, 967};
constexpr float introScale = 0.7f;

class CityScene final : public ViewBase {
    struct Building {
        std::shared_ptr<Image> art;
    };
    std::shared_ptr<CityMap> map;
    std::map<int64_t, Building> buildings;
    std::vector<std::shared_ptr<Image>> ornaments;

    void onCreate(CallArgs) override {
        while (ViewStack.size()) ViewStack.popView();
        ViewStack.pushView([] { AppStatic->enterScene("city.uicity"); });
        TellServer();
        map = engine::New<CityMap>();
        AddChild(map);
        PlaceCamera();
        Refresh();
        ListenPlayerDataChange(*this, {"homebuilding"}, [this] { Refresh(); });
    }

    static void TellServer() {
        MsgDelegate.SendSimpleMsg(MSG_TAG::Map_InCity, 1);
        PlayerDataMgr& data = GetManager<PlayerDataMgr>();
        if (RecordPtr record = data.GetPlayerDataOne("map")) {
            data.PauseAutoNotify();
            record->Set("inCity", 1);
            data.ResumeAutoNotify();
        }
    }

    // The first time from above down to the town, later where the player left it.
    void PlaceCamera() {
        if (auto last = City().lastBgInfo) {
            float scale = static_cast<float>(last->scX);
            Size screen = TheEngine().VisibleSize();
            map->SetScaleTo({(screen.width / 2 - static_cast<float>(last->x)) / scale, (screen.height / 2 - static_cast<float>(last->y)) / scale}, scale);
            return;
        }
        if (Hooks().pauseGuide) Hooks().pauseGuide("city", true);
        OnCleanup([] {
            if (Hooks().pauseGuide) Hooks().pauseGuide("city", false);
        });
        map->SetScaleTo(introPoint, map->LowestScale() * 1.5f);
        map->ScaleTo(introPoint, introScale, [] {
            if (Hooks().pauseGuide) Hooks().pauseGuide("city", false);
        });
    }

    void Refresh() {
        size_t usedOrnaments = 0;
        int z = 0;
        for (const CityThing& thing : ListCityThings()) {
            std::shared_ptr<Image>& art = thing.kind == CityThing::Building ? buildings[thing.id].art : Ornament(usedOrnaments++);
            if (!art) art = AddArt();
            if (art->PictureName() != thing.icon) art->SetPicture(thing.icon);
            art->SetVisible(true);
            art->SetZ(++z);
            map->Pin(*art, thing.pos, artSize);
        }
        for (size_t i = usedOrnaments; i < ornaments.size(); ++i) ornaments[i]->SetVisible(false);
    }
    std::shared_ptr<Image>& Ornament(size_t index) {
        if (index == ornaments.size()) ornaments.emplace_back();
        return ornaments[index];
    }
    std::shared_ptr<Image> AddArt() {
        auto art = engine::New<Image>();
        art->SetAnchor({0.5f, 0});
        map->Art().AddChild(art);
        return art;
    }
};

const ViewClass view{"city.uicity",
                     {.music = "audio/music/city.mp3",
                      .resources = {{"citybldg", "spritesheet", "spritesheets/citybldg.plist", "spritesheets/citybldg.pvr.ccz"}},
                      .loadDirect = true},
                     Make<CityScene>};

}  // namespace

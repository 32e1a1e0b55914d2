#include "app/controls/app.h"
#include "app/controls/common/localization.h"
#include "app/controls/component/colorutil.h"
#include "app/controls/component/listening.h"
#include "app/controls/component/texthelpers.h"
#include "app/controls/component/timeutil.h"
#include "app/controls/component/viewutil.h"
#include "app/controls/message/messagedelegate.h"
#include "app/models/city/citymgr.h"
#include "app/models/guide/guidemgr.h"
#include "app/models/support/neighbours.h"
#include "app/models/support/servertime.h"
#include "app/views/base/features.h"
#include "app/views/worldmap/ui/mappointer.h"
#include "app/views/worldmap/ui/quickbar.h"
#include "engine/button.h"

using namespace engine;

namespace {

constexpr const char* mapScene = "worldmap.mapscene";

// The player, the ways between the maps, and what points home. One view for the whole run: every map scene
// takes it over.
class UIMain final : public ViewBase {
    enum Mode { MAP = 1, CITY, CAMPAIGN };
    Member<Node> lyPlayer{*this, "lyPlayer"}, playerIconBg{*this, "playerIconBg"};
    Member<Widget> playerInfoBg{*this, "playerInfoBg"};
    Member<Image> playerExpBar{*this, "playerExpBar"};
    Member<engine::Text> playerName{*this, "playerName"}, lbPlayerLevel{*this, "lbPlayerLevel"},
        lbInspire{*this, "lbInspire"};
    Member<Node> ndInspire{*this, "ndInspire"};
    Member<Button> btnEnterCity{*this, "btnEnterCity"}, btOutCity{*this, "btOutCity"},
        btnofo{*this, "btnofo"};
    Member<Node> route{*this, "route"}, playerPointer{*this, "playerPointer"},
        pointerAnchor{*this, "pointerAnchor"};
    Member<Button> btnPointer{*this, "btnPointer"};

    Mode typeUI = MAP;
    std::shared_ptr<RadialProgress> experience;
    Member<Node> ndQuickBar{*this, "ndQuickBar"};
    std::unique_ptr<MapPointer> pointer;
    std::optional<QuickBar> quickBar;
    std::weak_ptr<Node> naming;

    void onCreate(CallArgs) override {
        experience = CreateRadialProgress(*playerExpBar);
        pointer = std::make_unique<MapPointer>(*playerPointer, *pointerAnchor, *route);
        btnPointer->OnClick([this] { pointer->Go(); });
        playerInfoBg->OnClick([] { OpenFeature("player.uiplayerinfo"); });
        btnEnterCity->OnClick([] { AppStatic->enterScene("city.uicity"); });
        btOutCity->OnClick([] {
            City().lastBgInfo.reset();  // the next visit begins with the camera coming down
            AppStatic->enterScene(mapScene);
        });
        quickBar.emplace(*ndQuickBar);
        OfferPartner();
        ShowInspiration();
        ListenPlayerDataChange(*this, {"player", "openfuncEx", "building", "dsplayerinfo", "warjoiner"},
                               [this] { Refresh(); });
        ListenPlayerDataChange(*this, {"warCountryInspire", "dsplayerinfo"}, [this] { ShowInspiration(); });
        if (isCutout()) lyPlayer->SetPosition(lyPlayer->Position() + Vec2{getCutoutOffset(), 0});
    }

    void init(CallArgs args) override {  // the mode, and the scene or map view that takes the display over
        typeUI = static_cast<Mode>(args[0].Int(MAP));
        pointer->Follow(typeUI == CITY ? nullptr : args[1].As<Node>());
        Refresh();
    }

    void Refresh() {
        btnEnterCity->SetVisible(typeUI == MAP && IsFuncOpen(GuideMgr::FuncDef_City));
        btOutCity->SetVisible(typeUI == CITY && HasFeature(mapScene) && IsFuncOpen(GuideMgr::FuncDef_Transport));
        btOutCity->SetEnabled(IsFuncOpen(GuideMgr::FuncDef_City));
        btOutCity->SetBright(IsFuncOpen(GuideMgr::FuncDef_City));
        quickBar->Refresh();
        if (RecordPtr player = OneRecord("player")) ShowPlayer(*player);
    }

    void ShowPlayer(const Record& player) {
        constexpr const char *unnamed = "-", *standardName = "领主";
        const std::string& name = player.Text("name");
        if (name == unnamed && naming.expired() && HasFeature("base.view.uinameplayer"))
            naming = AppStatic->createView("base.view.uinameplayer", Self());
        playerName->SetText(name == standardName ? GetDesc(name) : name);
        lbPlayerLevel->SetText(std::to_string(player.Int("level")));
        double needed = PlayerLevelExperience(player.Int("level"));
        experience->SetPercentage(
            needed > 0 ? std::clamp(static_cast<float>(player.Number("exp") * 100 / needed), 1.f, 100.f)
                       : 100);
    }

    // How many inspire the player's country, and until when the first of them does.
    void ShowInspiration() {
        constexpr int eachGives = 20;
        int64_t count = 0, first = 0, now = ServerTime();
        if (OneRecord("dsplayerinfo", {{"infoPlayerId", PlayerId()}}))
            for (const RecordPtr& inspiration : AllRecords("warCountryInspire")) {
                int64_t end = inspiration->Int("endTime");
                if (end > now) first = count++ ? std::min(first, end) : end;
            }
        ndInspire->SetVisible(count > 0);
        if (count == 0) return StopTimeCountDown(*ndInspire);
        SetTimeCountDown(
            *ndInspire, {}, first, [this] { ShowInspiration(); },
            [this, count](int64_t left) {
                SetLocalString(*lbInspire, count * eachGives,
                               FormatTime("%.2mm:%.2ss", std::max<int64_t>(0, left)));
            });
    }

    void OfferPartner() {
        script::Table offers = ReadConfig("specialactivity/ofo");
        std::string url = offers ? offers.Sub(1).Text("url") : "";
        btnofo->SetVisible(!url.empty() && HasFeature("activity.uiactivityofo"));
        btnofo->OnClick([url] {
            OpenFeature("activity.uiactivityofo", url);
            MsgDelegate.SendSimpleMsg(MSG_TAG::Activity_ofoReward);
        });
    }

    // Where experience flies to.
    script::Value GetXPDestPos() {
        Size size = playerIconBg->GetSize();
        Vec2 place = playerIconBg->ToWorld({size.width / 2, size.height / 2});
        return script::Table::New({{"x", place.x}, {"y", place.y}});
    }
    const script::Methods* ScriptMethods() const override {
        static const script::Methods methods{{{"GetXPDestPos", script::Method<&UIMain::GetXPDestPos>}},
                                             ViewBase::ScriptMethods()};
        return &methods;
    }
};

const ViewClass view{
    "worldmap.ui.uimain", {.layout = "ui/worldmap/map_main.csb", .autoLayout = true}, Make<UIMain>};

}  // namespace

#include "app/controls/app.h"
#include "app/controls/binding.h"
#include "app/controls/feedback.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/letters.h"
#include "app/controls/listening.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/popup.h"
#include "app/controls/portraitutil.h"
#include "app/controls/screenturn.h"
#include "app/models/channel/channelmanager.h"
#include "app/models/guide/guidemgr.h"
#include "app/models/guide/guideplaces.h"
#include "app/views/base/features.h"
#include "app/views/base/rewardbar.h"
#include "app/views/campaignmap/wargoals.h"
#include "app/views/city/cityviews.h"
#include "app/views/worldmap/explorechest.h"
#include "app/views/worldmap/ui/actionpoints.h"
#include "app/views/worldmap/ui/countrybanners.h"
#include "app/views/worldmap/ui/mappointer.h"
#include "app/views/worldmap/ui/noticebar.h"
#include "app/views/worldmap/ui/quickbar.h"
#include "config/activities.h"
#include "config/lands.h"
#include "engine/button.h"
#include "engine/loadingbar.h"
#include "engine/placement.h"
#include "engine/timeline.h"
#include "message/activity.h"
#include "record/player.h"
#include "record/world.h"
#include "rules/city/citymgr.h"
#include "rules/economy/currencytypes.h"
#include "rules/economy/playermgr.h"
#include "rules/records/perplayer.h"
#include "rules/tables/findrow.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/world/buildingmanager.h"
#include "rules/world/guards.h"
#include "rules/world/mapmanager.h"
#include "script/points.h"

using namespace engine;

namespace {

constexpr const char* mapScene = "worldmap.mapscene";

// The main display: the player, the ways between the maps, and the pointer home. It exists once; each map
// scene takes it over.
class UIMain final : public ViewBase, public RewardBar {
    enum Mode : int { MAP = 1, CITY, CAMPAIGN };
    Member<Node> playerIconBg{*this, "playerIconBg"};
    Member<Widget> playerInfoBg{*this, "playerInfoBg"};
    Member<Image> sprPlayerExpBar{*this, "sprPlayerExpBar"};
    Maybe<engine::Text> lbPlayerLevel{*this, "lbPlayerLevel"};
    // Shows the level in digits if the layout has no text for it.
    Maybe<Node> ndPlayerLevel{*this, "ndPlayerLevel"};
    Member<engine::Text> playerName{*this, "playerName"}, lbInspire{*this, "lbInspire"},
        lbAssemble{*this, "lbAssemble"};
    Maybe<Node> ndCountry{*this, "ndCountry"};
    Member<Node> ndInspire{*this, "ndInspire"}, btOrders{*this, "btOrders"},
        imgWarActivity{*this, "imgWarActivity"};
    Member<Button> btnEnterCity{*this, "btnEnterCity"}, btOutCity{*this, "btOutCity"},
        btnTransfer{*this, "btnTransfer"}, btAssemble{*this, "btAssemble"}, btnofo{*this, "btnofo"};
    Maybe<Button> btnFacebook{*this, "btnFacebook"};
    Members<Node> mainmenuBtnOut{*this, "mainmenuBtnOut"};
    Member<Node> playerPointer{*this, "playerPointer"}, pointerAnchor{*this, "pointerAnchor"};
    Members<Node> route{*this, "route"};
    Member<Button> btnPointer{*this, "btnPointer"};

    Member<Node> ndActPt{*this, "ndActPt"}, iconActPt{*this, "iconActPt"}, ndNotice{*this, "ndNotice"},
        lyNotice{*this, "lyNotice"};
    Maybe<Node> sprDiscovery{*this, "sprDiscovery"};
    Members<Node> lbNotice{*this, "lbNotice"};
    // Parts that some layouts have above other nodes. They are shown and hidden with those.
    Maybe<Node> upNdNotice{*this, "upNdNotice"}, upLyDiscovery{*this, "upLyDiscovery"};
    Maybe<engine::Text> lbActPt{*this, "lbActPt"}, lbActMaxPt{*this, "lbActMaxPt"};
    Member<engine::Text> labelDiscovery{*this, "labelDiscovery"};
    Member<LoadingBar> loadingBarActPt{*this, "loadingBarActPt"};
    Member<Widget> btnBuyActPt{*this, "btnBuyActPt"}, hintActPt{*this, "hintActPt"},
        lyDiscovery{*this, "lyDiscovery"};

    Mode typeUI = MAP;
    std::shared_ptr<RadialProgress> experience;
    Member<Node> ndQuickBar{*this, "ndQuickBar"};
    std::unique_ptr<MapPointer> pointer;
    std::optional<QuickBar> quickBar;
    std::weak_ptr<Node> naming;
    std::optional<ActionPointCounter> actionPoints;
    std::optional<NoticeBar> notices;
    std::optional<CountryBanners> country;
    PerPlayer<int64_t> exploredMap;  // the map of `explored`
    std::vector<int64_t> explored;  // held buildings

    void onCreate(CallArgs) override {
        experience = CreateRadialProgress(*sprPlayerExpBar);
        pointer = std::make_unique<MapPointer>(*playerPointer, *pointerAnchor, route);
        btnPointer->OnClick([this] { pointer->GoToTarget(); });
        playerInfoBg->OnClick([] { OpenFeature("player.uiplayerinfo"); });
        btnEnterCity->OnClick([] { AppStatic->enterScene("city.uicity"); });
        // Points at the way out of the city, but only if guards there drop this currency and aren't too
        // strong.
        RegisterGuidePlace(*this, "outing", [this](int64_t currency) {
            const int64_t weakest = WeakestPlaceWithDrop(Maps().GetMapID(), currency);
            return weakest && !IsHardToTake(weakest) ? FindGuidePlace(*this, "btOutCity") : GuidePlace{};
        });
        // Points at the way to the war map, on which the player finds the goal.
        const auto toWar = [this](int64_t goal) {
            return goal ? FindGuidePlace(*this, "btnTransfer") : GuidePlace{};
        };
        RegisterGuidePlace(*this, "unclaimed", [toWar](int64_t) { return toWar(FindCityToClaim()); });
        RegisterGuidePlace(*this, "plot",
                           [toWar](int64_t currency) { return toWar(PlotToUpgrade(currency)); });
        btOutCity->OnClick([] {
            // The next visit to the city begins with the camera coming down.
            CityViews().lastBgInfo.reset();
            AppStatic->enterScene(mapScene);
        });
        quickBar.emplace(*ndQuickBar);
        lyDiscovery->OnClick([] { OpenFeature("worldmap.uiexplore"); });
        actionPoints.emplace(ActionPointCounter::Parts{*iconActPt, lbActPt, lbActMaxPt, *ndActPt,
                                                       *loadingBarActPt, *btnBuyActPt, *hintActPt});
        notices.emplace(NoticeBar::Parts{*ndNotice, upNdNotice, *lyNotice, lbNotice});
        ListenPlayerDataChange(*this, {"notice"}, [this] { notices->Update(); });
        SetFrequenceCall(*ndNotice, 10, [this] { notices->Update(); });
        SetFrequenceCall(*iconActPt, 1, [this] { actionPoints->Refresh(); });
        notices->Update();
        ShowPartnerButton();
        ShowShareButton();
        country.emplace(CountryBanners::Parts{*btnTransfer, *imgWarActivity, *ndInspire, *lbInspire,
                                              *btOrders, *btAssemble, *lbAssemble, mainmenuBtnOut});
        MoveOutOfCutout({BoundNode("playerInfoBg"), BoundNode("ndActpoint")}, ScreenEdge::Left);
    }

    void init(CallArgs args) override {  // args: mode, scene or map view that takes over the display
        typeUI = static_cast<Mode>(args[0].Int(MAP));
        pointer->SetMap(typeUI == CITY ? nullptr : args[1].As<Node>());
        ShowPointerPicture();
        Refresh();
    }

    // Shows "img1" on the world maps, "img3" on the war map, and "img0" if the layout has no picture for the
    // map.
    void ShowPointerPicture() {
        NodePtr own = btnPointer->ChildByName("img" + std::to_string(typeUI));
        if (!own) own = btnPointer->ChildByName("img0");
        for (const NodePtr& sign : btnPointer->Children())
            if (sign->StoredName().find("img") != std::string::npos) sign->SetVisible(sign == own);
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        btnEnterCity->SetVisible(typeUI == MAP && IsFuncOpen(GuideMgr::FuncDef_City));
        btOutCity->SetVisible(typeUI == CITY && IsFuncOpen(GuideMgr::FuncDef_Transport));
        btOutCity->SetEnabled(IsFuncOpen(GuideMgr::FuncDef_City));
        btOutCity->SetBright(IsFuncOpen(GuideMgr::FuncDef_City));
        quickBar->Refresh(typeUI == CAMPAIGN);
        country->Refresh(typeUI == CAMPAIGN);
        // The flag tells which cities on the war map are the player's own.
        SetIcon(*ndCountry, typeUI == CAMPAIGN && War().CountryId() > 0
                                ? "nation/flag" + std::to_string(War().CountryId())
                                : "");
        ShowDiscovery();
        if (auto player = OneRecord<record::player>()) ShowPlayer(*player);
    }

    void AskForName() {
        // A scene that is being left would take the dialog with it.
        if (!IsRunning() || !IsScreenFree(ScreenPriority::Alert))
            return ShowWhenScreenIsFree(ScreenPriority::Alert, *this, [this] { Refresh(); });
        const ViewPtr dialog = AppStatic->createView("base.view.uinameplayer");
        dialog->SetZ(3);  // above the map's name, which appears a moment later
        HoldScreen(*dialog);  // the dialog is a child of these bars, so a guide's hand would cover it
        naming = dialog;
    }

    void ShowPlayer(const record::player& player) {
        constexpr const char* unnamed = "-";
        if (player.name() == unnamed && naming.expired()) AskForName();
        playerName->SetText(GetManager<PlayerMgr>().OwnName());
        const std::string level = std::to_string(player.level());
        if (lbPlayerLevel)
            lbPlayerLevel->SetText(level);
        else
            SetSpriteFrameStr(*ndPlayerLevel, level, {.spacing = -2});
        double needed = GetManager<PlayerMgr>().GetLevelMaxExp(player.level()).Number();
        experience->SetPercentage(
            needed > 0 ? std::clamp(static_cast<float>(player.exp() / needed * 100), 1.f, 100.f) : 100);
    }

    // Shows how much of the map the player holds. The chest shakes when only the final reward is left.
    void ShowDiscovery() {
        MapManager& maps = GetManager<MapManager>();
        int64_t map = maps.GetMapID();
        auto opened = typeUI == MAP ? OneRecord<record::mapOpen>({.mapId = map}) : nullptr;
        auto discovery = opened ? maps.GetDiscoveryInfo(map) : std::nullopt;
        for (Node* part : {static_cast<Node*>(&*lyDiscovery), &*upLyDiscovery})
            part->SetVisible(discovery.has_value());
        if (!discovery) return;
        std::vector<int64_t> held;
        for (const config::explored& entry : discovery->held) held.push_back(entry.buildId());
        const auto known = std::exchange(explored, held);
        if (std::exchange(*exploredMap, map) == map && known.size() != held.size() &&
            !FindSceneView("MainScene")) {
            ShowWhenScreenIsFree(ScreenPriority::Announcement, [text = GetDesc("探索度:{1}/{2}", held.size(),
                                                                               discovery->count)] {
                FloatMsg(text, true);  // queued, since a fight's doors would remove the message
            });
            if (opened->bonus() != -1) ShowNewLand(known, held);
        }
        SetLocalString(*labelDiscovery, held.size(), discovery->count);
        sprDiscovery->SetVisible(IsChestReady(map));
        Timeline& timeline = Timeline::Of(*getResourceNode());
        bool shakes = AreAllClaimed(map) && !IsChestClaimed(map, finalChest);
        if (shakes && !timeline.IsPlaying()) timeline.Play("shake", true);
        if (!shakes) timeline.GoTo(0);
    }

    void ShowNewLand(const std::vector<int64_t>& known, const std::vector<int64_t>& held) {
        for (int64_t building : held) {
            if (std::ranges::count(known, building)) continue;
            const bool isLand = Buildings().GetBuildingTmpl(building).buildingtype() == "plot";
            if (isLand)  // opens after the story of the character who lives there
                ShowWhenScreenIsFree(ScreenPriority::News, *this,
                                     [building] { OpenFeature("worldmap.uiexplore", building); });
            return;
        }
    }

    void ShowPartnerButton() {
        const std::string partner = config::partner(FirstRow(Config<config::partner>())).url();
        btnofo->SetVisible(!partner.empty());
        btnofo->OnClick([partner] {
            OpenFeature("activity.uiactivityofo", partner);
            TellServer(request::Activity_ofoReward());
        });
    }

    // Shows the button with which players tell their friends about the game. Some channels reward them for
    // it.
    void ShowShareButton() {
        btnFacebook->SetVisible(Channel().IsUsePlatform() && !Channel().isExamine &&
                                Channel().ChannelSetting("PLATFORM_FACEBOOK").IsTrue());
        btnFacebook->OnClick([] { Channel().DoPlatformOpt(OptTp_Facebook); });
    }

    // The targets of flying rewards.
    static Vec2 MiddleOf(const Node& node) {
        return node.ToWorld({node.GetSize().width / 2, node.GetSize().height / 2});
    }
    std::optional<Vec2> GetXPDestPos() const override { return MiddleOf(*playerIconBg); }
    std::optional<Vec2> GetHeroXPDestPos() const override {
        return MiddleOf(quickBar->ButtonOf(CityMgr::BuildingFunc_Hero));
    }
    std::optional<Vec2> GetItemDestPos() const override {
        return MiddleOf(quickBar->ButtonOf(CityMgr::BuildingFunc_Storage));
    }
    std::optional<Vec2> GetResDestPos(int64_t type) const override {
        if (type != CURRENCY_TYPE::ActionPt) return {};
        return MiddleOf(*loadingBarActPt);
    }
    void LockCurrency(int64_t, const std::string& holder, double seconds) override {
        ActionPointCounter::Lock(holder, seconds);
    }
    void UnlockCurrency(int64_t, const std::string& holder) override { ActionPointCounter::Unlock(holder); }
    void AddCurrency(int64_t, int64_t points) override { actionPoints->Add(static_cast<double>(points)); }

    // ---- for data scripts

    void AddActionPoint(double points) { actionPoints->Add(points); }
    void UpdateNotice() { notices->Update(); }
    void RefreshCountry() { country->Refresh(typeUI == CAMPAIGN); }
    template <auto place>
    static script::Results PointOf(script::Object& bar, script::Args) {
        const std::optional<Vec2> point = (dynamic_cast<UIMain&>(bar).*place)();
        return point ? script::Value(script::PointTable(*point)) : script::Value();
    }
    const script::Methods* ScriptMethods() const override {
        using script::Method;
        static const script::Methods methods{
            {{"typeUI", script::Field<&UIMain::TypeUI>},
             {"onUpdate", Method<&UIMain::Refresh>},
             {"onUpdateBoxShake", Method<&UIMain::ShowDiscovery>},
             {"refreshInspire", Method<&UIMain::RefreshCountry>},
             {"refreshAssembleButtonVisible", Method<&UIMain::RefreshCountry>},
             {"UpdateNotice", Method<&UIMain::UpdateNotice>},
             {"IsDotOn", Method<&IsDotOn>},
             {"LockActionPoint", Method<&ActionPointCounter::Lock>},
             {"UnlockActionPoint", Method<&ActionPointCounter::Unlock>},
             {"IsLockActionPoint", Method<&ActionPointCounter::IsLocked>},
             {"AddActionPoint", Method<&UIMain::AddActionPoint>},
             {"GetXPDestPos", PointOf<&UIMain::GetXPDestPos>},
             {"GetHeroXPDestPos", PointOf<&UIMain::GetHeroXPDestPos>},
             {"GetItemDestPos", PointOf<&UIMain::GetItemDestPos>}},
            ViewBase::ScriptMethods()};
        return &methods;
    }
    int TypeUI() const { return typeUI; }
};

const ViewClass mainView{
    "worldmap.ui.uimain", {.layout = "ui/worldmap/map_main.csb", .autoLayout = true}, Make<UIMain>};

}  // namespace

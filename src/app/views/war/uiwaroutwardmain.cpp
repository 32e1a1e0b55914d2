#include "app/controls/app.h"
#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/feedback.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/layoutlook.h"
#include "app/controls/listening.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/portraitutil.h"
#include "app/controls/screenturn.h"
#include "app/controls/viewstack.h"
#include "app/models/campaignmap/campaigncourse.h"
#include "app/views/base/currencywidgets.h"
#include "app/views/base/features.h"
#include "app/views/war/battle/assassinshow.h"
#include "app/views/war/battle/battleground.h"
#include "app/views/war/battle/battlesides.h"
#include "app/views/war/battle/battlewall.h"
#include "app/views/war/battle/citymarks.h"
#include "app/views/war/battle/gateteams.h"
#include "app/views/war/battle/heldbattle.h"
#include "app/views/war/battle/siegefire.h"
#include "config/warmap.h"
#include "engine/engine.h"
#include "message/battles.h"
#include "record/battles.h"
#include "record/season.h"
#include "record/warmap.h"
#include "rules/economy/currencymanager.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/warrecords.h"

using namespace engine;

namespace {

// The attack on a walled city's gate. When the gate has fallen, the battle goes on inside the city.
class UIWarOutwardMain final : public ViewBase {
    Member<Button> btClose{*this, "btClose"}, automateButton{*this, "automateButton"};
    Maybe<Button> btAssassin{*this, "btAssassin"};
    Member<Widget> rankinfo{*this, "rankinfo"};
    Member<Node> ndBg{*this, "ndBg"}, teamNode{*this, "teamNode"}, ndAuto{*this, "ndAuto"},
        imgok{*this, "imgok"}, shengyou{*this, "shengyou"}, lbHoly{*this, "lbHoly"},
        ndHolyRwdType{*this, "ndHolyRwdType"}, defbg{*this, "defbg"};
    Maybe<Node> ndTop{*this, "ndTop"}, ndBottom{*this, "ndBottom"}, ndAttack{*this, "ndAttack"},
        ndDef{*this, "ndDef"};  // the defenders' side
    Maybe<Node> wallbg{*this, "wallbg"};
    // Places of the first two tiles; the others follow at the same distance.
    Members<Node> attackbg{*this, "attackbg"};
    Member<engine::Text> reducedesc{*this, "reducedesc"}, contribution{*this, "contribution"},
        ndHolyRwdVal{*this, "ndHolyRwdVal"};
    GateTeams teams{*this};
    BattleSides sides{*this};
    CityMarks marks{*this};
    BattleWall wall{*this, BattleWall::onLine, "wallAnimationNode", "lastingBar", "lastingText"};
    GateLines lines{*this};
    AssassinShow assassins{*this, lines};
    SiegeFire fire{*this, lines, wall};
    GroundStrip outside, inside;
    std::unique_ptr<MapCamera> camera;

    int64_t cityId = 0, holder = 0;
    PtrTo<record::warcitygatebattle> warCityGateBattle;  // held until the battle's result has been shown
    std::optional<double> lastdurable;  // last shown value; it only decreases
    std::set<int64_t> showScreen;
    int64_t assassin = 0;  // last assassin's team that was reported to WarNotices

    void onCreate(CallArgs args) override {  // args: city
        cityId = args[0].Int();
        if (const auto city = War().City(cityId)) holder = city->countryId();
        btClose->OnClick([] { ViewStack.openBottom(); });
        SetLocalString(*reducedesc, War().GetWarCityCofig().reducedurable());
        btAssassin->OnClick([this] {
            if (warCityGateBattle)
                OpenFeature("war.uiwardispatchteambayonet", cityId, warCityGateBattle->dataId());
        });
        // Hidden until there is a battle.
        for (const auto* edge : {&ndTop, &ndBottom}) (*edge)->SetVisible(false);
        ndDef->SetVisible(true);
        teams.Clear();
        UpdateLostCityDevote();
        lines.isDragged = [this] { return camera->m_bTouchMoved; };
        lines.PlaceGarrison(cityId);
        assassins.onBlow = [this] { UpdateWarcitygatebattle(); };
        assassins.onEnd = [this] {
            UpdateAttackNode();
            UpdateWarcitygatebattle();
        };
        SetIcon(*wallbg, "#combat/map/background/1005.png");
        const float half = TheEngine().VisibleSize().width / 2;
        camera = std::make_unique<MapCamera>(
            *ndBg, *teamNode, Rect{-half, 0, 2 * half, 0},
            CameraOptions{.kind = MapKind::Battle,
                          .changed = [this](const CameraViewPort&) { UpdateViewPort(); }});
        ListenPlayerDataChange(*this, {"warcitygatebattle", "warcity"},
                               [this] { UpdateWarcitygatebattle(); });
        Campaign().WatchCityBattleIn(*this, cityId);
        warCityGateBattle = GateBattle();
        Campaign().Notices().ClearBattleScreenChangeId();
        automateButton->OnClick(
            [this] { AskServer(request::War_ReqAutoBattle{.playerId = PlayerId(), .cityId = cityId}); });
        SetFrequenceCall(*this, 1.3, [this] {
            if (warCityGateBattle) fire.ThrowStone();
        });
        UpdateInfo();
        UpdateIsAuto();
        UpdateWarcitygatebattle();
        camera->SetCameraViewPort({});
    }

    PtrTo<record::warcitygatebattle> GateBattle() const {
        return OneRecord<record::warcitygatebattle>({.cityId = cityId});
    }

    void UpdateInfo() {
        const KeepCurrent kept(*this, [this] { UpdateInfo(); });
        if (!warCityGateBattle) warCityGateBattle = GateBattle();
        const auto city = War().City(cityId);
        const auto joiner = War().Joiner();
        if (!warCityGateBattle || !city) return;
        for (const auto* edge : {&ndTop, &ndBottom}) (*edge)->SetVisible(true);
        sides.ShowDefender(city->countryId(), city->npcDefAmt());
        sides.ShowAttackers(AttackersOf(city->attackCountry()), warCityGateBattle->attackAmt());
        sides.ShowDispatchButton(cityId);
        for (Node* part : {&*ndAttack, &*ndAuto})
            part->SetVisible(joiner && joiner->countryId() != city->countryId());
        const auto holy = HolyCity(cityId);
        lbHoly->SetVisible(holy != nullptr);
        if (holy)
            SetCurrency(holy->rwdParam(), holy->rwdAmount(),
                        {.icon = &*ndHolyRwdType, .value = &*ndHolyRwdVal});
        marks.Show(cityId);
        UpdateIsAuto();

        // `inView`: number of columns that are visible without scrolling.
        constexpr float overhang = 32, inView = 1.4f;
        const auto columns =
            static_cast<float>(std::max<int64_t>(2, (warCityGateBattle->posamount() + 2) / 3));
        const float half = TheEngine().VisibleSize().width / 2;
        const float before = half + lines.ColumnWidth() * (columns - inView);
        camera->SetArea({-before, 0, before + half + overhang, 0});
        UpdateViewPort();
    }

    void UpdateIsAuto() {
        if (!warCityGateBattle) return;
        imgok->SetVisible(IsAutoRequestOn(warCityGateBattle->dataId(), true));
        teams.Show(cityId, warCityGateBattle->dataId());
    }

    void UpdateLostCityDevote() {
        const KeepCurrent kept(*this, [this] { UpdateLostCityDevote(); });
        shengyou->SetVisible(OneRecord<record::lostcity>({.cityId = cityId}) != nullptr);
        const auto own = OneRecord<record::lostdevote>({.warPlayerId = PlayerId()});
        SetLocalString(*contribution, own ? own->devote() : 0);
        rankinfo->OnClick([] { OpenFeature("war.lostcity.uiwarlostcity"); });
    }

    // ---- the line of attackers

    void UpdateAttackNode() {
        if (warCityGateBattle) lines.Update(cityId, assassins.ShownTeam());
    }

    void UpdateViewPort() {
        UpdateAttackNode();
        const float apart = attackbg.Count() > 1 ? OffsetBetween(attackbg[2], attackbg[1]).x : 0;
        outside.CoverWithPictures(attackbg[1], PictureOfLand("1006", cityId), GroundStrip::Side::Left, 0.5f,
                                  apart);
        inside.CoverWithPictures(*defbg, "combat/map/background/1007.jpg", GroundStrip::Side::Right, 0);
        if (!warCityGateBattle) return;
        const std::set<int64_t> needed =
            lines.GateScreensInView(warCityGateBattle->attackAmt() > War().GetWarCityCofig().screennum());
        for (int64_t screen : needed)
            if (!showScreen.contains(screen))
                TellServer(request::War_SeeScreen{
                    .screen = screen,
                    .changes = Campaign().Notices().GetBattleScreenChangeId(screen).value_or(0)});
        showScreen = needed;
    }

    // ---- the gate

    void UpdateWarcitygatebattle(bool hasWaited = false) {
        const auto city = War().City(cityId);
        if (!city) return;
        ShowGate(city->durable());
        if (!warCityGateBattle) return;
        const auto battle = GateBattle();
        if (!battle && !hasWaited && city->durable() > 0 && city->status() != CityStage::Peace)
            // The record of the gate's last damage may arrive later.
            return CallLater(WeakCallback([this] { UpdateWarcitygatebattle(true); }), 3);
        const bool isHeld = city->durable() > 0 || (!IsUnderAttack(*city) && city->countryId() == holder);
        if (!battle && !isHeld && *lastdurable <= 0) {
            warCityGateBattle = nullptr;
            FloatMsg("城门被攻破,进入城内战!", true);
            CallLater(WeakCallback([this] {
                          // Waits, since the player may be choosing teams.
                          ShowWhenScreenIsFree(ScreenPriority::News, *this, [this] { OpenInnerBattle(); });
                      }),
                      2);
        } else if (!battle && isHeld) {
            ShowBattleResult(*this, std::exchange(warCityGateBattle, nullptr), holder);
        } else {
            if (battle) warCityGateBattle = battle;
            UpdateIsAuto();
            const int64_t next = warCityGateBattle->atkDataId();
            if (std::exchange(assassin, next) != next && next > 0)
                Campaign().Notices().SetAssasinBattleTeam(next);
        }
    }

    // Opens the battle inside the city, even if it hasn't begun yet. If it is over, goes back to the war map.
    void OpenInnerBattle() {
        const auto city = War().City(cityId);
        const bool isOver = !OneRecord<record::warcitybattle>({.cityId = cityId}) &&
                            (!city || !IsUnderAttack(*city) || city->countryId() != holder);
        if (isOver)
            ViewStack.openBottom();
        else
            AppStatic->enterScene("war.uiwarbattle", cityId);
    }

    // The damage of an assassination is held back until its blow has been shown, or until the gate's battle
    // is over.
    void ShowGate(double durable) {
        const double whole = War().GetWarMapTmpl(cityId).durable();
        const double target =
            durable + (assassins.ShownTeam() && GateBattle() ? War().GetWarCityCofig().reducedurable() : 0);
        const double before = lastdurable.value_or(durable);
        lastdurable = std::min(before, target);
        const BattleWall::Strength now{*lastdurable, whole, whole};
        target < before ? wall.ShowDamage(before - target, {}, now) : wall.Show(now);
    }
};

const ViewClass warOutwardMainView{"war.uiwaroutwardmain",
                                   {.layout = "ui/campaign_battle/campaign_main_attack_w.csb",
                                    .autoLayout = true,
                                    .music = "audio/music/worldcitygate.mp3",
                                    .requireMore = GroundOfBattle},
                                   Make<UIWarOutwardMain>};

}  // namespace

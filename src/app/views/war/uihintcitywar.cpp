#include "app/views/war/uihintcitywar.h"

#include "app/controls/app.h"
#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/feedback.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/portraitutil.h"
#include "app/controls/rowplaces.h"
#include "app/controls/timeutil.h"
#include "app/models/campaignmap/campaigncourse.h"
#include "app/models/guide/guidemgr.h"
#include "app/models/guide/guideplaces.h"
#include "app/models/guide/guideview.h"
#include "app/views/base/features.h"
#include "app/views/war/castellan.h"
#include "app/views/war/citylooks.h"
#include "base/format.h"
#include "config/heroes.h"
#include "config/season.h"
#include "config/warmap.h"
#include "engine/skeleton.h"
#include "message/warmap.h"
#include "record/player.h"
#include "record/season.h"
#include "record/warmap.h"
#include "rules/clock/servertime.h"
#include "rules/hero/heromanager.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/citygifts.h"
#include "rules/war/cityrecovery.h"
#include "rules/war/fiefclaim.h"
#include "rules/war/guidewarmgr.h"
#include "rules/war/marchplan.h"
#include "rules/war/officemgr.h"
#include "rules/war/warrecords.h"
#include "rules/war/wartreasure.h"

using namespace engine;

struct UIHintCityWar::Defence {
    Recovery wall, garrison;
    bool isAttacked = false, recovers = false;

    int64_t EndTime() const { return std::max(wall.EndTime(), garrison.EndTime()); }
};

void UIHintCityWar::onCreate(CallArgs args) {  // args: city
    cityId = args[0].Int();
    isBig = War().IsWarBigCity(cityId);
    hasOffice = Offices().getSelfOffice() != nullptr;
    const auto city = War().City(cityId);
    const auto joiner = War().Joiner();
    isTutorialCapital = OneRecord<record::warguide>() && city && joiner && War().IsCityHomePlace(cityId) &&
                        city->countryId() == joiner->countryId();
    ShowName();
    for (int option = MOVE; option <= BATTLE; ++option) {
        places_.push_back(Button[option].Root().Position());
        Button[option].Self().OnClick([this, option] { Choose(option); });
    }
    btInfo->OnClick([this] {
        HideHint();
        Campaign().triggerWarCityOpt(CITY_OPT_TYPE::VISITCITY, cityId);
    });
    ButtonVisible->SetOpacity(0);  // invisible: it only reserves the space of the second row
    GrayNode(Button[ORDER].Root(), !hasOffice);
    Refresh();
    if (!isOwn && WarTutorial().IsCityLocked(cityId)) Button[WAR].Root().Attach<IgnoredByGuides>();
    ShowMoveButton();
    RequestTakenFiefCount(*this, cityId,
                          [this](int64_t taken) {  // the reply also brings the city's public buildings
                              powerAmt = taken;
                              Refresh();
                          });

    castellan->SetVisible(isBig);
    if (isBig) {
        ShowCastellan();
        TellServer(request::War_VisitCity{.cityId = WarTutorial().RealCityOf(cityId)});
        GrayNode(*btCastellan, !HasFief(cityId));
        btCastellan->OnClick([this] { Challenge(); });
    }
    Campaign().openCityId = cityId;
    RegisterGuidePlace(*this, "siege", [this](int64_t) {  // for a siege that the player hasn't looked at yet
        const auto now = War().City(cityId);
        const bool isSeen =
            WarTutorial().RealCityOf(*Campaign().lastWatched) == WarTutorial().RealCityOf(cityId);
        return now && now->attackCountry() != 0 && !isSeen ? GuidePlace{Button[BATTLE].Root().Self()}
                                                           : GuidePlace{};
    });
    RegisterGuidePlace(*this, "attack", [this](int64_t) {
        return !isOwn && CanAnyTeamGo(cityId) ? GuidePlace{Button[WAR].Root().Self()} : GuidePlace{};
    });
    RegisterGuidePlace(*this, "fief", [this](int64_t) {
        const bool isOpen =
            isBig && isOwn && FiefClaim::Of(WarTutorial().RealCityOf(cityId)).state == FiefClaim::State::Open;
        return isOpen ? GuidePlace{Button[LORD].Root().Self()} : GuidePlace{};
    });
    const auto takesGifts = [this](int64_t keeps) {
        const bool isHome = WarTutorial().RealCityOf(cityId) == War().GetPlayerHomeCityIdNew();
        return isHome && CityDonations::CanDonate(keeps);
    };
    RegisterGuidePlace(*this, "gifts", [=, this](int64_t keeps) {
        return takesGifts(keeps) ? GuidePlace{Button[BUILD].Root().Self()} : GuidePlace{};
    });
    // Leads to the button for a fief, even if the player can't have one yet: the button then tells why.
    RegisterGuidePlace(*this, "lord", [=, this](int64_t) {
        return HasFief(WarTutorial().RealCityOf(cityId)) || takesGifts(0)
                   ? GuidePlace{}
                   : GuidePlace{FindVisibleNode(*this, "Button_2")};
    });
    RegisterGuidePlace(*this, "fetch", [this](int64_t) {  // a treasure box that waits for a team
        const WarTreasure box = WarTreasure::Of();
        const bool waits =
            isOwn && WarTutorial().RealCityOf(box.city) == WarTutorial().RealCityOf(cityId) && !box.HasArmy();
        return waits ? GuidePlace{Button[MOVE].Root().Self()} : GuidePlace{};
    });
    if (War().GetWarMapTmpl(cityId).durable() > 0) GetManager<GuideMgr>().Trigger();
    if (WarTutorial().checkBigCityState() == GuideWarMgr::BigCityLeft) lightButton(WAR);
}

script::Value UIHintCityWar::ScriptGet(std::string_view name) {
    if (name == "cityId") return cityId;
    if (name == "powerAmt") return powerAmt;
    return HintBase::ScriptGet(name);
}

const script::Methods* UIHintCityWar::ScriptMethods() const {
    static const script::Methods methods{
        {{"lightButton", script::Method<&UIHintCityWar::lightButton>},
         {"lightChallengeButton", script::Method<&UIHintCityWar::lightChallengeButton>}},
        HintBase::ScriptMethods()};
    return &methods;
}

void UIHintCityWar::ShowName() {
    const config::warcity row = War().GetWarMapTmpl(cityId);
    const std::string name = GetDesc(row.name());
    if (War().IsCityHomePlace(cityId))
        lbName->SetText(name);
    else
        SetLocalString(*lbName, name, row.level());
    SetLocalString(*lbForce, row.force());
    lyDurable->SetVisible(isBig);
}

void UIHintCityWar::Refresh() {
    const KeepCurrent kept(*this, [this] { Refresh(); });
    const auto city = War().City(cityId);
    const auto player = OneRecord<record::player>();
    if (!city) return;
    Defence defence{.wall = WallRecovery(*city),
                    .garrison = GarrisonRecovery(*city),
                    .isAttacked = city->attackCountry() != 0};
    if (defence.isAttacked) defence.garrison.left = city->npcDefAmt();
    defence.recovers = isBig && !defence.isAttacked && IsInFuture(defence.EndTime());
    ShowStrength(defence);
    ShowRecovery(defence);

    const int64_t status = city->status(), teams = city->teamAmt(), level = War().GetCityNpcLv(cityId);
    const bool isBesieged = status == CityStage::AtGate || status == CityStage::Inside;
    jieduan->SetOpacity(isBesieged ? 255 : 0);
    jieduanDesc->SetVisible(isBesieged);
    SetLocalString(*lbArmyLv, level);
    AvoidOverlap(*lbArmyLv, *lbArmyAmt);
    SetLocalString(*lbPlayerArmyAmt, teams);
    weixian->SetOpacity((player ? player->level() : 0) < level ? 255 : 0);
    zhuyi->SetOpacity(teams > 0 ? 255 : 0);

    const auto joiner = War().Joiner();
    isOwn = joiner && joiner->countryId() == city->countryId();
    const bool isAttacker = joiner && (city->attackCountry() >> (joiner->countryId() - 1) & 1);
    jieduanDesc->SetText(GetDesc(isOwn        ? "城市正被围攻，尽快派部队支援"
                                 : isAttacker ? "我国正在围攻此城，派更多部队助攻"
                                              : "城市正被其他势力围攻"));
    Button[WAR].ndDefend->SetVisible(isOwn);
    Button[WAR].ndAttack->SetVisible(!isOwn);
    PlaceOptions(AvailableOptions(*city));
    UpdateContentSize();
}

void UIHintCityWar::ShowStrength(const Defence& defence) {
    const double wall = defence.isAttacked ? defence.wall.left : defence.wall.Now();
    const double garrison = defence.isAttacked ? defence.garrison.left : defence.garrison.Now();
    if (isBig)
        ShowFraction(*pgDurable, *lbDurable, static_cast<int64_t>(wall),
                     static_cast<int64_t>(defence.wall.whole));
    lbArmyAmt->SetText(base::NumberText(garrison) + "/" + base::NumberText(defence.garrison.whole));
}

void UIHintCityWar::ShowRecovery(const Defence& defence) {
    separator1->SetVisible(defence.recovers);
    lbRecover->SetVisible(defence.recovers);
    if (!defence.recovers) return StopTimeCountDown(*lbRecover);
    SetTimeCountDown(*lbRecover, "%.2mm:%.2ss", defence.EndTime());
}

std::vector<int> UIHintCityWar::AvailableOptions(const record::warcity& city) const {
    if (isTutorialCapital) return {WAR};
    if (!isOwn) return {BATTLE, ORDER, WAR};
    if (city.attackCountry() != 0) return {BATTLE, ORDER, MOVE};
    if (isBig) return {ORDER, MOVE, LORD, SHADOW, BUILD};
    return {ORDER, MOVE};
}

// An odd number of buttons is placed in one row, an even number in rows of two.
void UIHintCityWar::PlaceOptions(const std::vector<int>& options) {
    auto layout = [this](int option) { return places_[static_cast<size_t>(option - 1)]; };
    const bool isOdd = options.size() % 2 == 1;
    const std::vector<float> columns = isOdd ? std::vector{layout(MOVE).x, layout(BATTLE).x, layout(LORD).x}
                                             : std::vector{layout(BUILD).x, layout(SHADOW).x};
    for (Choice& choice : Button) choice.Root().SetVisible(false);
    for (size_t i = 0; i < options.size(); ++i) {
        Node& button = Button[options[i]].Root();
        button.SetVisible(true);
        button.SetPosition(columns[i % columns.size()], layout(i < columns.size() ? MOVE : BUILD).y);
    }
    ButtonVisible->SetVisible(options.size() > columns.size());
}

// Shows the button for moving teams as a march or as a teleport. In the city where an official assembles the
// country's armies, teams are teleported instead of marching.
void UIHintCityWar::ShowMoveButton() {
    const KeepCurrent kept(*this, [this] { ShowMoveButton(); });
    const auto player = OneRecord<record::player>();
    const bool isAssembly =
        player && player->warGuide() >= TutorialState::Over && Offices().isAssembleCity(cityId);
    Choice& move = Button[MOVE];
    move.ndTeleport->SetVisible(isAssembly);
    move.ndMove->SetVisible(!isAssembly);
}

void UIHintCityWar::Choose(int option) {
    HideHint();
    switch (option) {
        case MOVE: return Campaign().triggerWarCityOpt(CITY_OPT_TYPE::MOVEARMY, cityId);
        case LORD: return Campaign().triggerWarCityOpt(CITY_OPT_TYPE::CITYPOWER, cityId);
        case BUILD: return Campaign().triggerWarCityOpt(CITY_OPT_TYPE::CITYBUILD, cityId);
        case SHADOW: return OpenShadows(cityId);
        case WAR:
            return Campaign().triggerWarCityOpt(isOwn ? CITY_OPT_TYPE::MOVEARMYDEF : CITY_OPT_TYPE::MOVEARMY,
                                                cityId);
        case BATTLE: return Campaign().triggerWarCityOpt(CITY_OPT_TYPE::MOVEARMYATK, cityId);
        default: break;
    }
    if (!hasOffice) return FloatMsg("需要是国家官员才可使用此功能", false);
    const config::season season = War().GetWarCampaignTmpl();
    OpenFeature(
        season.noInspire() == 1 ? "war.country.uicountryofficeorder2" : "war.country.uicountryofficeorder",
        cityId);
}

void UIHintCityWar::ShowCastellan() {
    const KeepCurrent kept(*this, [this] { ShowCastellan(); });
    const CastellanSeat seat(cityId);
    ShowSeat(seat, *lbCastellanName, *lbCastellanTime, *lbCastellanTimeEmpty);
    btCastellan->SetVisible(!seat.IsOwn() && !WarTutorial().isGuide);
    if (!seat.Holder()) return void(SetIcon(*ndCastellanHead, "head/311"));
    if (const script::Table hero = seat.Hero())
        SetIcon(*ndCastellanHead, "head/" + Heroes().GetHeroTemplate(hero.Int("tmplId")).icon());
}

void UIHintCityWar::Challenge() {
    HideHint();
    if (!HasFief(cityId)) return FloatMsg("在该城开辟封地后才能争夺城主", false);
    ConfirmChallenge(cityId, [city = cityId] { OpenFeature("war.uiwarcitywar", city); });
}

namespace {

void AddGlow(Node& button, const char* skeleton, float scale) {
    if (!button.IsVisible()) return;
    auto light = SetSimpleSkeleton(button, skeleton);
    const Size size = button.GetSize();
    light->SetPosition(size.width / 2, size.height / 2);
    light->SetScale(scale);
    light->Play("animation", true);
}

const ViewClass hintCityWarView{
    "war.uihintcitywar", {.layout = "ui/campaign_battle/nation/hint_citywar.csb"}, Make<UIHintCityWar>};

}  // namespace

void UIHintCityWar::lightButton(int option) {
    if (option >= 1 && option <= Button.Count())
        AddGlow(Button[option].Root(), "skeleton/war/hintbutton", 37 / 35.f);
}
void UIHintCityWar::lightChallengeButton() { AddGlow(*btCastellan, "skeleton/war/hintchallenge", 1); }

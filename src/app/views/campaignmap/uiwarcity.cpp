#include "app/views/campaignmap/uiwarcity.h"

#include "app/controls/app.h"
#include "app/controls/binding.h"
#include "app/controls/feedback.h"
#include "app/controls/hintbase.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/layoutlook.h"
#include "app/controls/letters.h"
#include "app/controls/listening.h"
#include "app/controls/markup.h"
#include "app/controls/popup.h"
#include "app/controls/portraitutil.h"
#include "app/controls/rowplaces.h"
#include "app/controls/signalcolors.h"
#include "app/controls/timeutil.h"
#include "app/models/guide/wartutorialsteps.h"
#include "app/views/campaignmap/campaignmap.h"
#include "base/log.h"
#include "config/season.h"
#include "config/warmap.h"
#include "engine/engine.h"
#include "engine/timeline.h"
#include "record/season.h"
#include "record/warmap.h"
#include "rules/clock/servertime.h"
#include "rules/tables/localization.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/cityattack.h"
#include "rules/war/cityrecovery.h"
#include "rules/war/guidewarmgr.h"
#include "rules/war/warrecords.h"

using namespace engine;

namespace {

// Scales the siege's effects to the size of the city's picture.
float SiegeScale(const std::string& icon) {
    static const std::map<std::string, float> scales{{"campaign/500.png", 0.7f},
                                                     {"campaign/501.png", 0.85f},
                                                     {"campaign/503.png", 1.15f},
                                                     {"campaign/504.png", 1.3f}};
    const auto found = scales.find(icon);
    return found == scales.end() ? 1 : found->second;
}

// Scale of the signs for owners, fights and orders. When the camera is far away, they are larger in relation
// to the cities.
float FarMarkerScale(float cameraScale) { return std::max(1.f, std::sqrt(LabelScale(cameraScale))); }

bool CanBeAttacked(const WarMapConfig::City& city) {
    const int64_t own = War().CountryId();
    const auto record = War().City(city.tmplid);
    return own && record && record->countryId() != own && WhyNotAttack(*record, own).empty() &&
           !city.isLost && !IsAtTruce(*record, own) && War().IsReachable(city.tmplid);
}

const ViewClass warCityView{
    "campaignmap.uiwarcity", {.layout = "ui/campaign_battle/nation/holycity_city.csb"}, Make<UIWarCity>};

}  // namespace

void UIWarCity::onCreate(CallArgs args) {
    UICampaignCity::onCreate(args);
    nddur->SetVisible(false);
    SetVisible(false);
    prizes.emplace(*ndBox, *lbYieldTime);
    ownerBackground = New<Image>("campaign/hold.png");
}

void UIWarCity::beforeSetVisible(bool visible) {
    UICampaignCity::beforeSetVisible(visible);
    StopTimeCountDown(*nddur);
    if (visible) return;
    if (castellanAt) lbCastellanName->SetVisible(false);
    if (flag) flag->SetVisible(false);
    if (ownerBackground->Parent()) ownerBackground->RemoveFromParent();
    prizes->Clear();
    for (const ViewPtr& line : std::exchange(jewelTaken, {})) line->RemoveFromParent();
}

void UIWarCity::UpdateScale(float cameraScale) {
    for (Node* grows : {&*ndMarks, &*ndBubble}) grows->SetScale(FarMarkerScale(cameraScale));
    UICampaignCity::UpdateScale(cameraScale);
    ndReach->SetVisible(!IsZoomedOut(cameraScale));
    ScaleOwnerBackground();
}

Rect UIWarCity::ShowLabels(LabelLevel most) {
    ndName->SetVisible(most == LabelLevel::All);
    for (Node* state : {&*ndSeat, &*ndState}) state->SetVisible(most >= LabelLevel::States);
    ndCountdowns->SetVisible(most >=
                             (events.HasOngoingEvent() ? LabelLevel::Events : LabelLevel::Countdowns));
    const auto hasContent = [](const Node& part) { return part.IsVisible() && part.GetSize().height > 0; };
    const bool isEmpty =
        !hasContent(*ndName) && !hasContent(*ndSeat) && !hasContent(*ndState) && !hasContent(*ndCountdowns);
    namePlate->SetVisible(!isEmpty);
    return isEmpty || !ndNameBg->IsVisible() ? Rect() : namePlate->WorldBox();
}

int64_t UIWarCity::CityWithRecord() const {
    const int64_t city = WarTutorial().isGuide ? WarTutorial().getGuideCity(cityConfig->id) : 0;
    return city ? city : cityConfig->id;
}

void UIWarCity::onUpdate(const WarPlace& place) {
    const bool isNew = !cityConfig;
    UICampaignCity::onUpdate(place);
    if (isNew) ListenToRecords();
    const config::warcity row = War().GetWarMapTmpl(place.id);
    if (row) ShowName(row);
    const auto city = War().City(place.id);
    if (War().CountryId() && !War().Season())
        printMismatch("can't find warTime");  // can happen briefly while the player leaves a season
    if (!city || !row) return;
    isCapitalAttacked = OneRecord<record::warguide>() && city->countryId() == War().CountryId() &&
                        War().IsCityHomePlace(place.id);
    ShowOwner();
    ShowSign();
    events.Refresh(place, [this] {
        if (cityConfig) onUpdate(*cityConfig);
    });
    ShowDurable(*city);
    ShowCastellan();
    ShowFight();
    ShowTarget();
    ShowPrizes();
    const Color letters = city->activityType() == WAR_ACTIVITY_TYPE::TypeDef_Holy ? blessedCityTint : Color{};
    cityName->SetTint(letters);
    ForEachSpriteFrameSpr(*cityName, [letters](Image& letter) { letter.SetTint(letters); });
    const int64_t status = city->status();
    ndSiege->SetVisible(status == CityStage::AtGate || status == CityStage::Inside);
    ndSiege->SetScale(SiegeScale(place.city->icon));
}

void UIWarCity::ListenToRecords() {
    const auto shown = [this](auto refresh) {
        return [this, refresh] {
            if (cityConfig && War().City(cityConfig->id)) refresh();
        };
    };
    ListenPlayerDataChange(*this, {"warcity"}, shown([this] {
        if (!WarTutorial().isGuide) return;  // in the tutorial other cities' records are used for this city
        ShowOwner();
        ShowFight();
    }));
    ListenPlayerDataChange(*this, {"player"}, shown([this] {
        if (events.IsTutorialUpToDate()) return;
        onUpdate(*cityConfig);
    }));
}

void UIWarCity::ShowName(const config::warcity& row) {
    const std::string name = GetDesc(row.name());
    const bool isCapital = War().IsCityHomePlace(cityConfig->id);
    SetSpriteFrameStr(*cityName, isCapital ? name : GetDesc("{1} Lv.{2}", name, row.level()),
                      {.letters = "campaign/fnt"});
    const auto joiner = War().Joiner();
    cityNameIcon->SetVisible(joiner && joiner->cityId() == cityConfig->id);
    CenterWithParent({&*cityNameIcon, &*cityName});
}

void UIWarCity::ShowOwner() {
    const auto city = War().City(CityWithRecord());
    const int64_t country = city ? city->countryId() : 0;
    const bool isHeld = country >= 1 && country <= 6;
    if (flag) flag->SetVisible(isHeld);
    ownerBackground->SetVisible(isHeld);
    namePlate->SetTint(isHeld ? BannerColor(country) : CountryColor(0));
    if (!isHeld) return;
    if (!flag) {
        flag = AppStatic->createView("base.view.uiemptyview",
                                     "ui/campaign_battle/nation/holycity_city_flag.csb");
        PutInto(*ndFlag, flag);
    }
    Timeline::Of(*flag->getResourceNode()).Play("flag", true);
    const Color color = CountryColor(country);
    const Node& cloths = flag->Part("ndFlag");
    for (const NodePtr& cloth : cloths.Children()) cloth->SetTint(color);
    if (cloths.Children().empty()) flag->Part("ndFlag").SetTint(color);  // `ndFlag` itself is the picture
    if (!ownerBackground->Parent()) bgNode->AddChild(ownerBackground);
    ownerBackground->SetPosition(cityConfig->pos);
    ownerBackground->SetTint(BannerColor(country));
    ScaleOwnerBackground();
}

void UIWarCity::ScaleOwnerBackground() {
    const PicturePtr picture = cityConfig ? ThePictures().Find(cityConfig->city->icon) : nullptr;
    if (!picture) return;
    ownerBackground->SetScale(picture->size.width / ownerBackground->GetSize().width * 1.12f *
                              FarMarkerScale(uiWarMap->Camera().Current().scale));
}

void UIWarCity::ShowDurable(const record::warcity& city) {
    StopTimeCountDown(*nddur);
    nddur->SetVisible(false);
    const Recovery wall = WallRecovery(city);
    if (!War().IsWarBigCity(cityConfig->id) || wall.whole <= 0) return;
    const auto show = [this, most = static_cast<int64_t>(wall.whole)](double now) {
        const auto durable = static_cast<int64_t>(now);
        nddur->SetVisible(durable < most);
        lastingBar->SetPercent(static_cast<float>(durable * 100 / most));
        SetLocalString(*lastingText, durable, most);
    };
    if (city.attackCountry()) return show(wall.left);
    const auto recover = [=, this] {
        show(wall.Now());
        ShowCastellan();
    };
    if (wall.EndTime() > ServerTime())
        SetTimeCountDown(*nddur, {}, wall.EndTime(), recover, [recover](int64_t) { recover(); });
    recover();
}

void UIWarCity::ShowCastellan() {
    const auto city = War().City(CityWithRecord());
    const bool hasSeat = city && War().IsWarBigCity(cityConfig->id) && !nddur->IsVisible();
    const std::string name = city ? city->castellanName() : "";
    ndCastellan->SetVisible(hasSeat && !name.empty());
    ndCastellanEmpty->SetVisible(hasSeat && name.empty());
    constexpr int longest = 4;
    lbCastellanName->SetText(CheckLongString(name, longest));
    lbCastellanName->SetVisible(hasSeat);
    // Moves the marks below the city's picture, unless the layout has them inside another node.
    for (Node* mark : {&*ndCastellan, &*ndCastellanEmpty})
        if (mark->Parent() == getResourceNode()) {
            const float drawn = marksDrawnAt.try_emplace(mark, mark->Position().y).first->second;
            mark->SetPosition(mark->Position().x, cityConfig->city->anchorB.y + drawn);
        }
    if (lbCastellanName->Parent() == getResourceNode()) {  // moves the name above the pictures of all cities
        castellanAt = lbCastellanName->Position();
        lbCastellanName->Reparent(*txtNode, 0);
    }
    if (castellanAt)
        lbCastellanName->SetPosition(cityConfig->pos + *castellanAt + Vec2{0, cityConfig->city->anchorB.y});
}

void UIWarCity::ShowFight() {
    const auto city = War().City(CityWithRecord());
    const bool fights = isCapitalAttacked || (city && city->attackCountry());
    const char* path = fights ? "skeleton/ui/holycity_combating" : "";
    SetSkeletonAnima(*ndSkCbt1, path, "effect2");
    SetSkeletonAnima(*ndSkCbt2, path, "effect1");
}

void UIWarCity::ShowSign() {
    const KeepCurrent kept(*this, [this] { ShowSign(); });
    sign.Refresh(cityConfig->id);
}

void UIWarCity::ShowTarget() {
    const KeepCurrent kept(*this, [this] { ShowTarget(); });
    if (!War().City(cityConfig->id)) return;  // keeps its appearance when its record is deleted
    ndTarget->SetVisible(!WarTutorial().isGuide && CanBeAttacked(*cityConfig->city));
}

void UIWarCity::ShowPrizes() {
    const KeepCurrent kept(*this, [this] { ShowPrizes(); });
    prizes->Refresh(cityConfig->id);
}

// ---- taps

int64_t UIWarCity::SelectableCity() const {
    const int64_t city = cityConfig->id;
    if (!WarTutorial().isGuide) return city;
    const int64_t tutorialCity = WarTutorial().getGuideCity(city);
    const auto record = tutorialCity ? War().City(tutorialCity) : nullptr;
    const bool isOwn = !record || record->countryId() == War().CountryId();
    return isOwn || WarTutorial().IsOpen(tutorialCity) ? tutorialCity : 0;
}

ViewPtr UIWarCity::onTouch() {
    if (!ConsumeTap() || !cityConfig) return nullptr;
    int64_t city = SelectableCity();
    if (!city) {
        TutorialSteps().HighlightTaskBar(true);
        FloatMsg("请先完成【国王任务】", false);
        if (const std::string next = TutorialSteps().DescribeNextCityToAttack(); !next.empty())
            FloatMsg(next);
        return nullptr;
    }
    if (WarTutorial().isGuide) {
        const GuideWarMgr::BigCityState state = WarTutorial().checkBigCityState();
        const bool isBig = city == WarTutorial().getBigGuideCityId();
        if (isBig ? state == GuideWarMgr::SmallCitiesLeft
                  : state == GuideWarMgr::BigCityLeft || state == GuideWarMgr::BigCityAttacked) {
            FloatMsg(isBig ? "请先占领1级小城" : "请先占领1级大城", false);
            return nullptr;
        }
    }
    if (!War().City(city)) city = cityConfig->id;
    const auto hint = AppStatic->createViewAs<HintBase>("war.uihintcitywar", city);
    const bool isRight = ToWorld({}).x > TheEngine().VisibleSize().width / 2;
    hint->ShowHint(ToWorld({isRight ? -100.f : 100.f, 0}), isRight ? HintSide::Left : HintSide::Right);
    return hint;
}

void UIWarCity::popJewelTaken(const std::string& player, int64_t jewel) {
    const ViewPtr line = AppStatic->createView(
        "base.view.uiemptyview", "ui/campaign_battle/nation/holycity_city_respoint_luckybag_node.csb");
    SetLocalString(line->Part<engine::Text>("lbWinAmt"), player,
                   GetDesc(War().GetWarJewelTmpl(jewel).name()));
    AddChild(line, 1);
    jewelTaken.push_back(line);
    const auto leave = [this, ended = line.get()] {
        const auto found = std::find_if(jewelTaken.begin(), jewelTaken.end(),
                                        [ended](const ViewPtr& shown) { return shown.get() == ended; });
        if (found == jewelTaken.end()) return;
        const ViewPtr gone = *found;
        jewelTaken.erase(found);
        gone->RemoveFromParent();
    };
    Timeline::Of(*line->getResourceNode()).PlayWithEvents("keepWin", {{"over", leave}});
}

const script::Methods* UIWarCity::ScriptMethods() const {
    static const script::Methods methods{{{"popJewelTaken", script::Method<&UIWarCity::popJewelTaken>}},
                                         UICampaignCity::ScriptMethods()};
    return &methods;
}

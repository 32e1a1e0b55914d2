#include "app/views/campaignmap/uiwararmy.h"

#include "app/controls/binding.h"
#include "app/controls/listening.h"
#include "app/controls/portraitutil.h"
#include "app/controls/scriptmodule.h"
#include "app/controls/timeutil.h"
#include "app/models/campaignmap/campaigncourse.h"
#include "app/views/campaignmap/campaignmap.h"
#include "app/views/campaignmap/uicampaigncity.h"
#include "app/views/campaignmap/uiwararmysidebar.h"
#include "app/views/campaignmap/warlines.h"
#include "config/heroes.h"
#include "config/warmap.h"
#include "record/warmap.h"
#include "rules/clock/synctimer.h"
#include "rules/hero/heromanager.h"
#include "rules/records/cached.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/marches.h"
#include "script/bind.h"

using namespace engine;

namespace {
const ScriptModule warArmyModule{"UIWarArmy", {{"GetCurrentShowArmyId", script::Method<[] {
                                                    const int64_t army = UIWarArmy::GetCurrentShowArmyId();
                                                    return army ? std::optional(army) : std::nullopt;
                                                }>}}};
}  // namespace

const script::Methods* UIWarArmy::ScriptMethods() const {
    static const script::Methods methods{{{"ShowArmy", script::Method<&UIWarArmy::ShowArmy>}},
                                         ViewBase::ScriptMethods()};
    return &methods;
}

namespace {

UIWarArmy* open = nullptr;  // the open marker
int64_t shownArmy = 0;

Vec2 PlaceOf(int64_t city) {
    const WarMapConfig::City* entry = War().GetCityConfig(city);
    return entry ? entry->pos : Vec2{};
}

const ViewClass warArmyView{
    "campaignmap.uiwararmy", {.layout = "ui/campaign_battle/nation/nation_army_node.csb"}, Make<UIWarArmy>};

}  // namespace

void ShowWarFigure(Node& slot, const record::wararmy* army, const char* stance, Vec2 direction) {
    const config::hero hero = army ? Heroes().GetHeroTemplate(army->heroTmplId()) : nullptr;
    if (!hero) {
        SetSkeletonAnima(slot, "");
        return;
    }
    std::string path = "skeleton/war/" + hero.walkid(hero.resid());
    if (!IsSkeletonExist(path)) path = "skeleton/war/0";
    SetSkeletonAnima(slot, path, std::string(stance) + GetAnimationDirection(direction));
}

int64_t UIWarArmy::GetCurrentShowArmyId() {
    ReadTracker::TrackEvent(CHANGE);
    return shownArmy;
}

void UIWarArmy::onCreate(CallArgs args) {
    armySideBar = args[0].As<Node>();
    nodeLine = args[1].As<Node>();
    uiWarMap = args.GetOrThrow<CampaignMap>(2, "the war map").get();
    for (Node& slot : ndArmy) slots.push_back(slot.Position());
    lyBg->OnClick([this] { ToggleOpen(); });
    ListenPlayerDataChange(*this, {CampaignCourse::CLOSEOPTVIEW}, [this] { doClose(); });
    SetUpdate([this](double) { onUpdatePos(); });
    OnCleanup([this] {
        doClose();
        for (const auto& line : std::exchange(lineList, {})) line->RemoveFromParent();
    });
}

void UIWarArmy::UpdateScale(float cameraScale) {
    SetScale(MarkerScale(cameraScale));
    ndTime->SetScale(std::max(1.f, 1 / (MarkerScale(cameraScale) * cameraScale)));
}

Rect UIWarArmy::ShowLabels(LabelLevel most) {
    ndTime->SetVisible(most >= LabelLevel::Countdowns);
    return ndTime->IsVisible() ? ndTime->WorldBox() : Rect();
}

// ---- armies of the marker

void UIWarArmy::pushArmy(const WarArmyInfo& info) {
    if (armyInfo.data.empty()) {
        armyInfo = info;
        onUpdatePos();
        return onUpdate();
    }
    bool isNew = false;
    for (const auto& army : info.data) {
        const auto same = std::find_if(armyInfo.data.begin(), armyInfo.data.end(),
                                       [&](const auto& other) { return other->dataId() == army->dataId(); });
        if (same != armyInfo.data.end()) {
            *same = army;  // during the tutorial every query creates new record objects
            if (showArmy && showArmy->dataId() == army->dataId()) showArmy = army;
            continue;
        }
        armyInfo.data.push_back(army);
        isNew = true;
    }
    if (isNew || routes != RouteKey()) onUpdate();  // armies may get another destination while marching
}

std::string UIWarArmy::RouteKey() const {
    std::string text;
    for (const auto& army : armyInfo.data) text += army->movePath() + ";";
    return text;
}

size_t UIWarArmy::popArmy(int64_t army) {
    const bool isGone =
        std::erase_if(armyInfo.data, [army](const auto& other) { return other->dataId() == army; }) > 0;
    if (isGone && !armyInfo.data.empty()) {
        if (showArmy && showArmy->dataId() == army) doClose();
        onUpdate();
    }
    return armyInfo.data.size();
}

// ---- open and closed

bool UIWarArmy::UsesSideBar() const {
    const auto bar = std::dynamic_pointer_cast<UIWarArmySideBar>(armySideBar);
    return bar && bar->Marker() == this;
}

void UIWarArmy::ToggleOpen() {
    if (armyInfo.data.empty()) return;
    if (open == this) return doClose();
    Open(armyInfo.data.front());
}

void UIWarArmy::ShowArmy(const PtrTo<record::wararmy>& army) {
    // Compares ids because during the tutorial every query creates new record objects.
    if (std::ranges::any_of(armyInfo.data, [&](const auto& own) { return own->dataId() == army->dataId(); }))
        Open(army);
}

void UIWarArmy::Open(const PtrTo<record::wararmy>& army) {
    if (open && open != this) open->doClose();
    open = this;
    showArmy = army;
    shownArmy = army->dataId();
    DispatchPlayerDataChange(CHANGE);
    onUpdate();
    uiWarMap->MoveCamera(Position());
    if (const auto bar = std::dynamic_pointer_cast<UIWarArmySideBar>(armySideBar);
        bar && armyInfo.data.size() > 1)
        bar->Show(*this, armyInfo.data);
}

void UIWarArmy::doClose() {
    if (open != this) return;
    open = nullptr;
    shownArmy = 0;
    DispatchPlayerDataChange(CHANGE);
    if (UsesSideBar()) std::static_pointer_cast<UIWarArmySideBar>(armySideBar)->Hide();
    showArmy = nullptr;
    onUpdate();
}

// ---- appearance

void UIWarArmy::onUpdate() {
    if (armyInfo.data.empty()) return;
    routes = RouteKey();
    if (open == this && UsesSideBar() && armyInfo.data.size() < 2)
        std::static_pointer_cast<UIWarArmySideBar>(armySideBar)->Hide();
    const size_t count = armyInfo.data.size();
    Size size{65, 75};
    if (count > 2 && slots.size() > 2) size.width += std::abs(slots[2].x);
    if (count > 1 && slots.size() > 1) {
        size.width += std::abs(slots[1].x);
        size.height += slots[1].y;
    }
    lyBg->SetSize(size);
    for (int i = 1; i <= ndArmy.Count(); ++i) {
        const size_t index = static_cast<size_t>(i - 1);
        const auto* army = index < count ? armyInfo.data[index].get() : nullptr;
        if (i == 1 && showArmy) army = showArmy.get();
        ShowWarFigure(ndArmy[i], army, "Move", armyInfo.to - armyInfo.from);
        ndArmy[i].SetCascadeOpacity(true);
        ndArmy[i].SetOpacity(showArmy && i > 1 ? 128 : 255);
        ndArmy[i].SetPosition(size.width / 2 + slots[index].x, slots[index].y);
    }
    ShowHead();
    ShowRoute();
    lbArmyAmt->SetVisible(false);
    SetTimeCountDown(*lbTime, {}, ArrivalTime(*armyInfo.data.front()));
}

void UIWarArmy::ShowHead() {
    lyHint->SetVisible(showArmy != nullptr);
    if (!showArmy) return;
    if (const auto city = War().City(showArmy->cityId()))
        SetLocalString(*lbName, War().GetHomePlaceName(city->countryId()), showArmy->name());
}

void UIWarArmy::ShowRoute() {
    std::vector<Vec2> way;
    if (showArmy) {
        way = {armyInfo.from, armyInfo.to};
        int64_t last = GetPathCity(showArmy->pathKey()).second;
        for (int64_t city : NextCities(*showArmy)) way.push_back(PlaceOf(last = city));
        SetLocalString(*lbToCityName, War().GetWarMapTmpl(last).name());
    }
    for (size_t i = 1; i < way.size(); ++i) {
        if (lineList.size() < i) {
            lineList.push_back(New<LinePrint>());
            nodeLine->AddChild(lineList.back());
        }
        lineList[i - 1]->Update(way[i - 1], way[i]);
    }
    while (!lineList.empty() && lineList.size() + 1 > way.size()) {
        lineList.back()->RemoveFromParent();
        lineList.pop_back();
    }
}

void UIWarArmy::onUpdatePos() {
    if (armyInfo.data.empty()) return;
    const double left = static_cast<double>(armyInfo.moveEndTime) - SyncTimer.Now();
    const float done = static_cast<float>(std::clamp(1 - left / armyInfo.moveTime, 0., 1.));
    SetPosition(armyInfo.from + (armyInfo.to - armyInfo.from) * done);
}

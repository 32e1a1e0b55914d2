#include "app/views/campaignmap/uicampaigncity.h"

#include "app/controls/listening.h"
#include "app/controls/portraitutil.h"
#include "app/controls/pressaction.h"
#include "app/models/campaignmap/campaigncourse.h"
#include "app/views/campaignmap/campaignmap.h"
#include "engine/picture.h"
#include "rules/war/campaignmapmgr.h"

using namespace engine;

std::string NodeKey(std::string_view view, int64_t id) {
    return std::string(view) + "_" + std::to_string(id);
}

const script::Methods* OptionView::ScriptMethods() const {
    static const script::Methods methods{{{"doClose", script::Method<&OptionView::doClose>}},
                                         ViewBase::ScriptMethods()};
    return &methods;
}

void UICampaignCity::onCreate(CallArgs args) {
    uiNode = args[0].As<Node>();
    uiWarMap = args.GetOrThrow<CampaignMap>(1, "the war map").get();
    bgNode = args[2].As<Node>();
    txtNode = args[3].As<Node>();
    if (ndBubble) bubblePlace = ndBubble->Position();
    lyIcon->OnClick([this] { onTouch(); });
    lyIcon->SetSwallowTouches(false);  // so that dragging the map can start here
    AddPressFeedback(*lyIcon);
    SetIconCompleteCallBack(*ndIcon, "UICampaignCity", [this] {
        if (!cityConfig) return;
        iconLoaded = true;
        Appear();
        FitTouchPanel();
    });
}

UICampaignCity::Look UICampaignCity::LookOf(const WarPlace& place) {
    if (const WarMapConfig::City* city = place.city)
        return {city->icon, city->imgoffset, city->anchorT, city->anchorB, city->flagpos};
    if (const WarMapConfig::Plot* plot = place.plot) return {plot->icon, plot->imgoffset, {}, {}, {}};
    return {};
}

bool UICampaignCity::ConsumeTap() {
    MapCamera& camera = uiWarMap->Camera();
    return !camera.m_bTouchMoved && camera.ClaimTap();
}

ViewPtr UICampaignCity::onTouch() {
    if (!ConsumeTap() || !cityConfig) return nullptr;
    const bool opens = uiWarMap->curOpenCityId != cityConfig->id && optViewFunc;
    uiWarMap->curOpenCityId = opens ? cityConfig->id : 0;
    const auto former = std::dynamic_pointer_cast<UICampaignCity>(uiWarMap->curOpenCity.lock());
    uiWarMap->curOpenCity.reset();
    if (former && former.get() != this && former->cityConfig) former->onUpdate(*former->cityConfig);
    if (opens) uiWarMap->curOpenCity = Self();
    if (clickViewFunc) clickViewFunc();
    if (cityConfig) onUpdate(*cityConfig);
    return nullptr;
}

void UICampaignCity::onUpdate(const WarPlace& place) {
    if (BeginListeningOnce()) {
        ListenPlayerDataChange(*this, {CampaignCourse::CLOSEOPTVIEW}, [this] {
            if (!cityConfig || uiWarMap->curOpenCityId != cityConfig->id) return;
            uiWarMap->curOpenCity.reset();
            uiWarMap->curOpenCityId = 0;
            onUpdate(*cityConfig);
        });
        OnCleanup([this] {
            if (uiWarMap->curOpenCity.lock().get() == this) {
                uiWarMap->curOpenCity.reset();
                uiWarMap->curOpenCityId = 0;
            }
            if (const ViewPtr view = std::exchange(optView, nullptr)) view->RemoveFromParent();
            cityConfig = nullptr;
            icon.clear();
            listening = false;
        });
    }
    cityConfig = &place;
    style = uiWarMap->curOpenCityId == place.id;
    const Look look = LookOf(place);
    if (std::exchange(icon, look.icon) != look.icon) {
        iconLoaded = false;
        SetVisible(false);  // until the picture is loaded
    }
    if (!SetIcon(*ndIcon, "#" + icon, {.ext = "", .anchor = {0, 0}}) && iconLoaded) Appear();
    ShowOptions();
}

void UICampaignCity::beforeSetVisible(bool visible) {
    if (visible) return;
    for (Node* above : {ndNameBg ? &*ndNameBg : nullptr, ndBubble ? &*ndBubble : nullptr})
        if (above) above->Reparent(*getResourceNode(), 0);
}

void UICampaignCity::Appear() {
    SetVisible(customVisible());
    PlaceAttachedNodes();
}

void UICampaignCity::PlaceAttachedNodes() {
    if (!cityConfig) return;
    if (ndNameBg) PlaceNamePlate();
    if (!ndBubble) return;
    if (ndBubble->Parent() != uiNode.get()) ndBubble->Reparent(*uiNode, 0);
    ndBubble->SetPosition(cityConfig->pos + bubblePlace * ndBubble->Scale());
    ndBubble->SetVisible(IsVisible());
}

void UICampaignCity::PlaceNamePlate() {
    if (ndNameBg->Parent() != txtNode.get()) ndNameBg->Reparent(*txtNode, 0);
    ndNameBg->SetPosition(cityConfig->pos + LookOf(*cityConfig).anchorT);
    ndNameBg->SetScale(LabelScale(uiWarMap->Camera().Current().scale));
    ndNameBg->SetVisible(IsVisible() && isNamed);
}

Rect UICampaignCity::ShowLabels(LabelLevel most) {
    if (!ndNameBg || !cityConfig) return {};
    isNamed = most == LabelLevel::All;
    PlaceNamePlate();
    return ndNameBg->IsVisible() ? ndNameBg->WorldBox() : Rect();
}

void UICampaignCity::ShowOptions() {
    if (!style || !optViewFunc) return CloseOptions();
    const ViewPtr wanted = optViewFunc();
    if (wanted == optView) return;
    CloseOptions();
    optView = wanted;
    if (!wanted) return;
    wanted->SetPosition(cityConfig->pos + LookOf(*cityConfig).anchorB);
    uiNode->AddChild(wanted, 1);
}

void UICampaignCity::CloseOptions() {
    const ViewPtr view = std::exchange(optView, nullptr);
    if (!view) return;
    if (auto* options = dynamic_cast<OptionView*>(view.get()))
        options->doClose();
    else
        view->RemoveFromParent();
}

void UICampaignCity::FitTouchPanel() {
    const Look look = LookOf(*cityConfig);
    Rect box;
    Vec2 middle;
    if (const PicturePtr picture = ThePictures().Find(look.icon)) {
        const Size size = picture->size;
        box = box.Union({look.offset.x, look.offset.y, size.width, size.height});
        middle = look.offset + Vec2{size.width / 2, size.height / 2};
    }
    if (ndNameBg) {
        const Size plate = ndNameBg->GetSize();
        const Vec2 anchor = ndNameBg->Anchor();
        box = box.Union({look.anchorT.x - anchor.x * plate.width, look.anchorT.y - anchor.y * plate.height,
                         plate.width, plate.height});
    }
    constexpr float finger = 80;  // minimum touch area for places without a picture and a name plate
    if (box.width <= 0 || box.height <= 0) box = {-finger / 2, -finger / 2, finger, finger};
    const Vec2 corner{box.x, box.y};
    lyIcon->SetSize({box.width, box.height});
    lyIcon->SetAnchor({(middle.x - box.x) / box.width, (middle.y - box.y) / box.height});
    lyIcon->SetPosition(middle);
    ndIcon->SetPosition(look.offset - corner);
    if (ndFlag) ndFlag->SetPosition(look.flag.value_or(look.offset) - corner);
}

void UICampaignCity::UpdateScale(float cameraScale) {
    if (oriScale == 0) oriScale = MarkerScale(cameraScale);
    if (optView) optView->SetScale(MarkerScale(cameraScale) / oriScale);
    PlaceAttachedNodes();
}

// ---- access for scripts in the game data

script::Table UICampaignCity::Entry() const {
    if (!cityConfig) return {};
    const CampaignMapMgr::MapTables& tables = War().TablesOfMap();
    if (cityConfig->barrier) return tables.barriers.Sub(cityConfig->id);
    return tables.map.Sub(cityConfig->plot ? "citySub" : "cities").Sub(cityConfig->id);
}

const script::Methods* UICampaignCity::ScriptMethods() const {
    using script::Field;
    using script::Method;
    static const script::Methods methods{{{"cityConfig", Field<&UICampaignCity::Entry>},
                                          {"optView", Field<&UICampaignCity::optView>},
                                          {"style", Field<&UICampaignCity::Style>},
                                          {"onTouch", Method<&UICampaignCity::onTouch>},
                                          // Ignores its arguments and refreshes the current place.
                                          {"onUpdate",
                                           [](script::Object& object, script::Args) {
                                               auto& node = dynamic_cast<UICampaignCity&>(object);
                                               if (node.cityConfig) node.onUpdate(*node.cityConfig);
                                           }},
                                          {"UpdateScale", Method<&UICampaignCity::UpdateScale>}},
                                         ViewBase::ScriptMethods()};
    return &methods;
}

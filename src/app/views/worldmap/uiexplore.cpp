#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/feedback.h"
#include "app/controls/layoutlook.h"
#include "app/controls/pager.h"
#include "app/controls/popup.h"
#include "app/controls/portraitutil.h"
#include "app/controls/usedplaces.h"
#include "app/views/base/dropwidgets.h"
#include "app/views/base/features.h"
#include "app/views/worldmap/explorechest.h"
#include "app/views/worldmap/ui/buildingpicture.h"
#include "config/lands.h"
#include "engine/button.h"
#include "engine/picture.h"
#include "record/world.h"
#include "rules/economy/dropmanager.h"
#include "rules/world/buildingmanager.h"
#include "rules/world/mapmanager.h"

using namespace engine;

namespace {

// Returns the scale at which a mask covers its map, since masks may be drawn smaller than the map.
float MaskScale(const std::string& picture, const std::string& mask) {
    const auto width = [](const std::string& name) { return ThePictures().Get("icon/" + name)->size.width; };
    return width(picture + landEnding) / std::max(1.f, width(mask + ".png"));
}

std::string MaskOf(const config::explored& held) { return "exploremap/mask" + held.icon(); }

Vec2 PlaceOf(const auto& row) { return {static_cast<float>(row.posx()), static_cast<float>(row.posy())}; }

struct Slot : Scope {
    Member<Node> ndIcon{*this, "ndIcon"}, imgQuality{*this, "imgQuality"};
    Member<Text> lbAmt{*this, "lbAmt"}, lbName{*this, "lbName"};
};

// Shows what the player holds, one map at a time: held regions are in colour, the rest is grey, and each
// place has a chest to claim.
class UIExplore final : public ViewBase {
    Member<Node> ndRoot{*this, "ndRoot"}, ndBox{*this, "ndBox"}, ndshow{*this, "ndshow"},
        boxtitle{*this, "boxtitle"}, ndBoxBonus{*this, "ndBoxBonus"}, lbgetbox{*this, "lbgetbox"};
    Maybe<Node> ndMap{*this, "ndMap"};
    Node* board = nullptr;  // `ndMap`, or a node of the picture's size: the parent of everything on the map
    // The chest's icon, in layouts where `ndBoxBonus` is a touch area.
    Maybe<Node> ndBoxIcon{*this, "ndBoxIcon"};
    Member<Widget> lyMap{*this, "lyMap"};
    Member<Text> lbDiscovery{*this, "lbDiscovery"};
    Member<Button> btClose{*this, "btClose"}, btSwapLeft{*this, "btSwapLeft"},
        btSwapRight{*this, "btSwapRight"};
    PlacesInOrder<Slot> nditem{*this, "nditem"};

    std::vector<config::circle> maps;
    size_t page = 0;
    int64_t newBuilding = 0;
    bool ready = false;  // the final chest can be claimed

    void onCreate(CallArgs args) override {  // args: building that was just taken
        newBuilding = args[0].Int();
        for (const config::circle& map : Maps().GetTransferTmpl().Rows()) {
            const int64_t id = map.mapId();
            if (!OneRecord<record::mapOpen>({.mapId = id}) || !Maps().GetDiscoveryInfo(id)) continue;
            if (id == Maps().GetMapID()) page = maps.size();
            maps.push_back(map);
        }
        btClose->OnClick([this] {
            if (ready) return FloatMsg("请先开启宝箱", false);
            CloseSecondaryView(*this);
        });
        for (Widget* area : {&*lyMap, dynamic_cast<Widget*>(&*ndBoxBonus)})
            if (area)
                area->OnClick([this] {
                    if (ready) OpenClaimView(LastReward(), finalChest);
                });
        board = &FindOrAddArea(ndMap, *lyMap, lyMap->GetSize());
        SetIcon(*ndBox, "exploremap/chest");
        Node& chest = ndBoxIcon ? *ndBoxIcon : *ndBoxBonus;
        SetIcon(chest, "exploremap/chest");
        GrayNode(*ndBox, true);
        ShakeChest(chest);
        if (!maps.empty())
            SetSwapDataAction({.view = *this,
                               .left = *btSwapLeft,
                               .right = *btSwapRight,
                               .count = static_cast<int>(maps.size()),
                               .show = [this](int index) { Show(static_cast<size_t>(index)); },
                               .start = static_cast<int>(page),
                               .managesArrows = true,
                               .sliding = &*ndRoot});
    }

    int64_t MapId() const { return maps[page].mapId(); }
    config::exploredall LastReward() const { return Config<config::exploredall>(MapId()); }
    void OpenClaimView(const script::Table& reward, int64_t chest) {
        OpenFeature("worldmap.uiexploreconfirm", reward, MapId(), chest);
        CloseSecondaryView(*this);
    }

    void Show(size_t index) {
        page = index;
        const auto discovery = Maps().GetDiscoveryInfo(MapId());
        board->RemoveAllChildren();
        const std::string picture = LandPicture(MapId());
        std::vector<std::string> large{"icon/" + picture + landEnding};
        for (const config::explored& held : discovery->held) large.push_back("icon/" + MaskOf(held) + ".png");
        ThePictures().LoadAll(large, WeakCallback([this, index, picture, discovery = *discovery] {
                                  if (index == page) ShowMap(picture, discovery);
                              }));
        ShowLastChest(*discovery);
        SetLocalString(*lbDiscovery, maps[page].name(), discovery->held.size(), discovery->count);
    }

    void ShowMap(const std::string& picture, const MapManager::Discovery& discovery) {
        board->RemoveAllChildren();  // runs twice if the player pages away and back while the map loads
        if (!ndMap) board->SetSize(ThePictures().Get("icon/" + picture + landEnding)->size);
        const Vec2 middle{board->GetSize().width / 2, board->GetSize().height / 2};
        auto ground = New<Node>();
        ground->SetPosition(middle);
        board->AddChild(ground);
        SetIcon(*ground, picture, {.ext = landEnding, .async = false});
        GrayNode(*ground, true);
        for (const config::explored& held : discovery.held) {
            auto area = New<Node>(), colours = New<Node>();
            const std::string mask = MaskOf(held);
            const float maskScale = MaskScale(picture, mask);
            area->SetPosition(middle);
            area->SetScale(maskScale);
            colours->SetScale(1 / maskScale);
            board->AddChild(area);
            CreateClipping(*area, mask, {.async = false})->AddChild(colours);
            SetIcon(*colours, picture, {.ext = landEnding, .async = false});
        }
        for (int i = 1; i <= discovery.count; ++i) ShowBuildingMarks(discovery.table.Sub(i), i);
    }

    void ShowBuildingMarks(const config::explored& entry, int64_t chest) {
        const int64_t building = entry.buildId();
        const bool isHeld = Buildings().IsBuildingOccupied(building),
                   isClaimed = IsChestClaimed(MapId(), chest);
        if (const config::exploremark place = Maps().getExplorePos(building); place && !isHeld) {
            auto marker = New<Node>();
            AddToBoard(marker, PlaceOf(place), 0.4375f);
            SetSkeletonAnima(*marker, "skeleton/ui/holyminimap_dots", "effect1");
        }
        const config::explorechest place = Maps().getBoxExplorePos(building);
        if (!place) return;
        if (!isClaimed) return ShowChest(entry, PlaceOf(place), chest, isHeld);
        for (const config::explorelair& lair : place.monster().Rows()) ShowMonster(lair);
    }

    void ShowChest(const config::explored& entry, Vec2 place, int64_t chest, bool isHeld) {
        constexpr float touchable = 100;
        auto button = New<Widget>();
        button->SetSize({touchable, touchable});
        AddToBoard(button, place, 1);
        auto icon = New<Node>();
        icon->SetPosition(touchable / 2, touchable / 2);
        icon->SetScale(ChooseCardScale(*getResourceNode(), 0.7f, 0.5f));
        button->AddChild(icon);
        SetIcon(*icon, "exploremap/chest");
        GrayNode(*icon, !isHeld);
        button->SetTouchEnabled(isHeld);
        if (!isHeld) return;
        ShakeChest(*icon);
        ViewPtr label = AppStatic->createView("base.view.uiemptyview", "ui/worldmap/map_exploremap_text.csb");
        const bool fitsAbove = button->Position().y + 80 < board->GetSize().height;
        label->SetPosition(touchable / 2, fitsAbove ? touchable + 6 : -6);
        button->AddChild(label);
        button->OnClick([this, entry, chest] { OpenClaimView(entry, chest); });
    }

    void ShowMonster(const config::explorelair& row) {
        const int64_t building = row.buildId();
        const auto beaten = OneRecord<record::mapMonster>({.tmplId = building});
        ViewPtr marker = AppStatic->createView("worldmap.uiexploremonster", building, row.headid(),
                                               beaten ? beaten->deadTime() : 0);
        AddToBoard(marker, PlaceOf(row), ChooseCardScale(*getResourceNode(), 0.9f, 0.75f));
        auto& panel = marker->Part<Widget>("pannel");
        panel.OnClick(
            [&panel, building] { OpenHint(panel, HintSide::Right, "worldmap.ui.hintmonster", building); });
    }

    void AddToBoard(const NodePtr& node, Vec2 place, float scale) {
        node->SetScale(scale);
        node->SetPosition(place);
        board->AddChild(node, 1);
    }

    void ShowLastChest(const MapManager::Discovery& discovery) {
        const bool isTaken = IsChestClaimed(MapId(), finalChest);
        const bool isNew = std::ranges::any_of(
            discovery.held, [this](const config::explored& entry) { return entry.buildId() == newBuilding; });
        ready = !isNew && !isTaken && discovery.IsComplete();
        ndshow->SetVisible(!isTaken);
        boxtitle->SetVisible(!isTaken);
        ndBox->SetVisible(!isTaken && !ready);
        ndBoxBonus->SetVisible(ready);
        lbgetbox->SetVisible(ready);
        const script::Table drops = isTaken ? nullptr : LastReward().dropList();
        for (int i = 1; i <= nditem.Count(); ++i) {
            Slot& slot = nditem[i];
            slot.Root().SetVisible(drops.Has(i));
            if (drops.Has(i))
                SetDrop(Drop(drops.Sub(i)),
                        {.icon = &*slot.ndIcon, .amount = &*slot.lbAmt, .quality = &*slot.imgQuality});
        }
    }
};

const ViewClass exploreView{
    "worldmap.uiexplore", {.layout = "ui/worldmap/map_exploremap.csb", .popup = true}, Make<UIExplore>};

}  // namespace

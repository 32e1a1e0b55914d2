#include "app/views/campaignmap/nodecity.h"

#include "app/controls/app.h"
#include "app/controls/portraitutil.h"
#include "app/controls/pressaction.h"
#include "app/views/campaignmap/uicampaigncity.h"
#include "base/log.h"
#include "rules/war/campaignmapmgr.h"
#include "script/bind.h"
#include "script/points.h"

using namespace engine;

const script::Methods* NodeCity::ScriptMethods() const {
    static const script::Methods methods{
        {{"onUpdate",  // gets an entry of the map's cities
          [](script::Object& self, script::Args args) {
              if (const WarMapConfig::City* city = War().GetCityConfig(args[0]["tmplid"].Int()))
                  dynamic_cast<NodeCity&>(self).onUpdate(*city);
          }},
         {"UpdateScale", script::Method<&NodeCity::UpdateScale>}},
        ViewBase::ScriptMethods()};
    return &methods;
}

namespace {
const ViewClass nodeCityView{"campaignmap.nodecity", {}, Make<NodeCity>};
}

void NodeCity::onCreate(CallArgs args) {
    enum : int64_t { top = 1, bottom = 2, all = 255 };
    touchFunc = args[0].AsFunction();
    const int64_t parts = args[1].Int(all);
    lyIcon = New<Panel>();
    nodeIcon = New<Node>();
    lyIcon->AddChild(nodeIcon);
    AddChild(lyIcon);
    if (touchFunc) {
        lyIcon->OnClick([this] { onTouch(); });
        AddPressFeedback(*lyIcon);
    }
    Rect box;
    const auto add = [&](const char* name) {
        auto part = AppStatic->createViewAs<MapCityPart>(name);
        AddChild(part);
        box = box.Union(part->Box());
        return part;
    };
    if (parts & top) topView = add("campaignmap.uimapcitytop");
    if (parts & bottom) bottomView = add("campaignmap.uimapcitybottom");
    lyIcon->SetSize({box.width, box.height});
    nodeIcon->SetPosition(box.width / 2, box.height / 2);
}

void NodeCity::onTouch() {
    if (!touchFunc || !cityConfig) return;
    printInfo("touch city %d", cityConfig->tmplid);
    const Vec2 place = ToWorld({});
    touchFunc(War().CityConfigForScripts(cityConfig->tmplid), script::PointTable(place));
}

void NodeCity::onUpdate(const WarMapConfig::City& city) {
    SetIcon(*nodeIcon, "#" + city.icon, {.ext = "", .async = false});
    if (topView) {
        topView->onUpdate(city);
        topView->SetPosition(city.anchorT);
    }
    if (bottomView) {
        bottomView->onUpdate(city);
        bottomView->SetPosition(city.anchorB);
    }
    SetVisible(city.isWarCity || (bottomView && bottomView->IsVisible()));
    cityConfig = &city;
}

void NodeCity::UpdateScale(float mapScale) {
    for (const auto& part : {topView, bottomView})
        if (part) part->SetScale(MarkerScale(mapScale));
}

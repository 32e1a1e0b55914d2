// What data texts ask of the war's screens.
#include "app/models/campaignmap/campaigncourse.h"
#include "app/models/campaignmap/warentry.h"
#include "app/models/screens.h"
#include "engine/engine.h"
#include "script/points.h"

namespace {

using script::Args;
using script::Object;
using script::Value;

const ManagerPart<CampaignMapMgr> campaignMapMgrPart{
    nullptr,
    {{"openCityId", script::Field<[] { return Campaign().openCityId; }>},
     {"PopWarCountryUpgrade", [](Object&, Args) { return Campaign().PopWarCountryUpgrade(); }},
     {"SetUnderAttackWarning",
      [](Object&, Args a) { return Campaign().SetUnderAttackWarning(a[0].Need<engine::Node>()), Value(); }},
     {"CheckHaveCountry",  // the call comes once the player may enter the war
      [](Object&, Args a) {
          engine::Node* scene = engine::TheEngine().RunningScene();
          if (scene) CheckHaveCountry(*scene, [pass = a[0].AsFunction()] { pass(); });
          return Value();
      }},
     {"onTouchCity",  // a city of the map's configuration, and where its tooltip may stand
      [](Object&, Args a) {
          constexpr int64_t castle = 1;
          if (a[0]["type"].Int() == castle)
              ShowHint("campaignmap.hintraid", {a[0]["tmplid"].Int()}, script::ReadPoint(a[1].AsTable()),
                       true);
          return Value();
      }},
     {"GoToCity", [](Object&, Args a) { return Campaign().GoToCity(a[0].Int()), Value(); }}}};

}  // namespace

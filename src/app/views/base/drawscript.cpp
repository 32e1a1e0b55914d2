// Functions for scripts in the game data that show prices, rewards and so on
// in their nodes. Pointer parameters may be nil.
#include "app/controls/scriptmodule.h"
#include "app/views/base/animationutil.h"
#include "app/views/base/buyactpoint.h"
#include "app/views/base/costwidgets.h"
#include "app/views/base/currencywidgets.h"
#include "app/views/base/dropwidgets.h"
#include "app/views/base/itemwidgets.h"
#include "app/views/base/purchase.h"
#include "app/views/base/soldierwidgets.h"
#include "rules/army/soldiermanager.h"
#include "rules/economy/actpointmgr.h"
#include "rules/economy/costmgr.h"
#include "rules/economy/currencymanager.h"
#include "rules/economy/dropmanager.h"
#include "rules/economy/forgemanager.h"
#include "rules/economy/itemmanager.h"
#include "script/points.h"

namespace {

using engine::Node;
using engine::Text;
using script::Method;
using script::Results;
using script::Table;
using script::Value;

// Shows a price on `node`, which can also be a table with the caller's own icon (`costIcon`) and text
// (`costVal`).
Results DrawPrice(const Value& node, const Cost& cost, bool checksColour, bool noHint, bool showsOwned) {
    const auto size =
        node.AsTable() ? SetCost(node["costIcon"].GetOrThrow<Node>(), node["costVal"].GetOrThrow<Text>(),
                                 cost, checksColour)
                       : SetCost(node.GetOrThrow<Node>(), cost,
                                 {.checksColour = checksColour, .noHint = noHint, .showsOwned = showsOwned});
    if (!size) return {};
    return {node, Table::New({{"width", size->width}, {"height", size->height}})};
}

void AddScriptHint(Node& node, const Cost& cost, const Table& size, float x, bool choosesSide) {
    AddCostHint(node, cost,
                {static_cast<float>(size.Number("width")), static_cast<float>(size.Number("height"))}, x,
                choosesSide);
}

const ManagerPart<CurrencyManager> drawnCurrencies{
    nullptr,
    {{"SetCurrency",
      Method<[](int64_t type, double value, Node* icon, Text* amount, Text* name, const Value&,
                bool redWhenShort) { SetCurrency(type, value, {icon, amount, name}, redWhenShort); }>},
     {"SetSpeCurrency", Method<[](int64_t dropType, double value, Node* icon, Text* amount, Text* name) {
          SetSpeCurrency(dropType, value, {icon, amount, name});
      }>}}};

const ManagerPart<CostMgr> drawnCosts{
    nullptr,
    {{"SetCostComp",
      Method<[](Node* icon, Text* amount, Text* name, Node* quality, const Cost& cost, bool checksColour) {
          SetCostComp({icon, amount, name, quality}, cost, checksColour);
      },
             true>},
     {"SetCost", Method<&DrawPrice, true, false, false>},
     {"AddHint", Method<&AddScriptHint>}}};

const ManagerPart<DropManager> drawnDrops{
    nullptr,
    {{"SetDrop", Method<[](const Drop& drop, Node* icon, Text* amount, Text* name, Node* quality,
                           bool keepsAmount, engine::Widget* click, Node* many) {
          SetDrop(drop, {icon, amount, name, quality, keepsAmount, click, many});
      }>},
     {"SetNodeDrop", Method<&SetNodeDrop>},
     {"SetNodeDropAry", Method<&SetNodeDropAry>},
     {"SetNodeDropAryContainer", Method<&SetNodeDropAryContainer>}}};

const ManagerPart<ItemManager> drawnItems{
    nullptr,
    {{"SetItemInfo", Method<[](int64_t id, const std::string& text, Node* icon, Text* amount, Text* name,
                               Node* quality) { SetItemInfo(id, text, {icon, amount, name, quality}); }>}}};

const ManagerPart<ForgeManager> drawnForge{
    nullptr, {{"SetForgeInfo", Method<[](int64_t index, Node* icon, Text* name, Node* quality) {
                   SetForgeInfo(index, {icon, nullptr, name, quality});
               }>}}};

const ManagerPart<SoldierManager> drawnLevels{
    nullptr,
    {{"SetSoldierLevelTag", Method<[](int64_t type, int64_t level, Text* rank, Text* step, Text* whole) {
          SetSoldierLevelTag(type, level, {rank, step, whole});
      }>},
     {"SetSoldierExLevelTag",
      Method<[](int64_t type, int64_t level, double extraLevels, Text* rank, Text* step, Text* whole) {
          SetSoldierExLevelTag(type, level, extraLevels, {rank, step, whole});
      }>}}};

// Functions that open dialogs. They ignore their first argument, the parent node: the parent is always the
// running scene.
const ScriptModule dialogs{
    "common.BaseUtil",
    {{"AlertBuy", Method<[](const Value&, const std::string& text, int64_t currency, double cost,
                            const Kept<void()>& ok) { AlertBuy(text, currency, cost, ok); }>},
     {"AlertDropBuy",
      Method<[](const Value&, const DropList& drops, const CostList& costs, const Value& boughtToday,
                const Kept<void()>& ok) { AlertDropBuy(drops, costs, boughtToday, ok); }>},
     {"ConfirmItem",
      script::Calling<Method<[](const Value&, int64_t item, const Kept<std::string(int)>& describe,
                                const Kept<int()>& amount, const Kept<void(int)>& ok) {
                          return ConfirmItem(item, {describe, amount, ok});
                      }>,
                      2, 3, 4>}}};

const ManagerPart<ActPointMgr> purchases{nullptr, {{"BuyActPoint", Method<&BuyActPoint>}}};

// ---- flying rewards; positions are {x, y} in world coordinates

template <auto search>
Value Place() {
    const FlyPoint place = search();
    return place ? Value(script::PointTable(*place)) : Value();
}

const ScriptModule flights{
    "component.animationUtil",
    {{"ResourceGet",
      Method<[](int type, int64_t amount, FlyPoint source, FlyPoint target, const Value& keepsBar) {
          ResourceGet(type, amount, source, target, keepsBar.IsNil());
      }>},
     {"PlayerXPGet", Method<&PlayerXPGet>},
     {"TeamHeroXPGet", Method<&TeamHeroXPGet>},
     {"ItemGet", Method<&ItemGet>},
     {"CreateResourceAnima",
      script::Calling<
          Method<[](int count, const std::function<engine::NodePtr(int)>& make, engine::Vec2 source,
                    engine::Vec2 target, const std::function<void(int)>& arrived) {
              CreateResourceAnima(
                  count, [&](int index) { return make(index + 1); }, source, target,
                  [arrived](int index) {
                      if (arrived) arrived(index + 1);
                  });
          }>,
          1>},
     {"SearchCurrencyGetDestPos", Method<[](int type) -> Results {
          const auto found = SearchCurrencyGetDestPos(type);
          if (!found) return {};
          return {script::PointTable(found->place), found->bar};
      }>},
     {"SearchPlayerXPGetDestPos", Method<&Place<SearchPlayerXPGetDestPos>>},
     {"SearchTeamHeroXPGetDestPos", Method<&Place<SearchTeamHeroXPGetDestPos>>},
     {"SearchItemGetDestPos", Method<&Place<SearchItemGetDestPos>>},
     {"blink", Method<&blink>},
     {"blinkFade", Method<&blinkFade, 0.5, 0>}}};

}  // namespace

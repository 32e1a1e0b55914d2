#include "app/views/base/costwidgets.h"

#include <typeinfo>

#include "app/controls/colorutil.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/portraitutil.h"
#include "app/controls/signalcolors.h"
#include "app/models/guide/guideplaces.h"
#include "app/models/screens.h"
#include "app/views/base/currencywidgets.h"
#include "app/views/base/itemwidgets.h"
#include "base/log.h"
#include "config/heroes.h"
#include "rules/economy/costmgr.h"
#include "rules/economy/droptypes.h"
#include "rules/hero/heromanager.h"
#include "rules/tables/localization.h"

using engine::New;
using engine::Node;
using engine::Text;

namespace {

constexpr engine::Color white{255, 255, 255};
constexpr float iconPlace = 21, iconScale = 0.4375f, valuePlace = 42, height = 42;

// Child nodes that show a price on a plain node. They are reused for the next price.
struct CostParts {
    std::shared_ptr<Node> icon;
    std::shared_ptr<Text> value, owned;
    std::shared_ptr<engine::Widget> touch;
};

std::shared_ptr<Text> AddText(Node& node, float x) {
    auto text = New<Text>("", 22, userFont);
    text->SetAnchor({0, 0.5f});
    text->SetPosition(x, -4);
    node.AddChild(text);
    return text;
}

// Shows a price. Returns false for cost types that can't be shown. Cheers (`Guwu`) are shown only with
// `withCheers`.
bool DrawCost(const Cost& cost, const ItemNodes& nodes, bool withCheers) {
    switch (cost.type) {
        case DROP_TYPE::Guwu:
            if (!withCheers) return false;
            [[fallthrough]];
        case DROP_TYPE::WarDevote:
        case DROP_TYPE::WarjoinerDevote:
        case DROP_TYPE::PlayerXP:
        case DROP_TYPE::TeamHeroEXP:
        case DROP_TYPE::TeamHeroXP:
            SetSpeCurrency(cost.type, cost.value, {nodes.icon, nodes.amount});
            return true;
        case DROP_TYPE::Currency:
            SetCurrency(cost.param, cost.value, {nodes.icon, nodes.amount});
            return true;
        case DROP_TYPE::Item: SetItemInfo(cost.param, "x" + base::NumberText(cost.value), nodes); return true;
    }
    return false;
}

void ColourPrice(Text& value, const Cost& cost, bool checks, engine::Color payable = white) {
    const KeepCurrent kept(value,
                           [&value, cost, checks, payable] { ColourPrice(value, cost, checks, payable); });
    const bool isShort = checks && !CostMgr::CheckCost(cost.type, cost.param, cost.value).ok;
    value.SetSignalColor(isShort ? lackingColor : payable);
}

}  // namespace

std::optional<engine::Size> SetCost(Node& icon, Text& value, const Cost& cost, bool checksColour) {
    ColourPrice(value, cost, checksColour);
    if (cost.type == DROP_TYPE::Hero || cost.type == DROP_TYPE::HeroSoul) {
        SetIcon(icon, "head/" + Heroes().GetHeroTemplate(cost.param).icon(), {.async = false});
        value.SetText("x" + base::NumberText(std::max(1.0, cost.value)));
    } else if (!DrawCost(cost, {&icon, &value}, true)) {
        printInfo("Unknown Cost Type:%d", cost.type);
        return std::nullopt;
    }
    return engine::Size{valuePlace + value.GetSize().width, height};
}

void SetCostComp(const ItemNodes& nodes, const Cost& cost, bool checksColour) {
    if (nodes.amount) ColourPrice(*nodes.amount, cost, checksColour);
    if (!DrawCost(cost, nodes, false)) printInfo("Unknown Cost Type:%d", cost.type);
}

std::optional<engine::Size> SetCost(Node& node, const Cost& cost, const CostLook& look) {
    auto& parts = node.Attach<CostParts>();
    if (!parts.icon) {
        parts.icon = New<Node>();
        parts.icon->SetCascadeOpacity(true);
        parts.icon->SetPosition(iconPlace, 0);
        parts.icon->SetScale(iconScale);
        node.AddChild(parts.icon);
        parts.value = AddText(node, valuePlace);
        node.ScriptSet("costIcon", parts.icon);  // used by scripts in the game data
        node.ScriptSet("costVal", parts.value);
    }
    const bool showsOwned = look.showsOwned && cost.type == DROP_TYPE::Item;
    if (parts.owned && !showsOwned) {
        parts.owned->RemoveFromParent();
        parts.owned = nullptr;
        node.ScriptSet("costCurVal", {});
    }
    std::optional<engine::Size> size = SetCost(*parts.icon, *parts.value, cost, look.checksColour);
    if (!size) return size;
    if (look.greenWhenPayable) ColourPrice(*parts.value, cost, true, enoughColor);
    if (showsOwned) {
        if (!parts.owned) {
            parts.owned = AddText(node, size->width);
            parts.owned->SetSignalColor(enoughColor);
            node.ScriptSet("costCurVal", parts.owned);
        }
        parts.owned->SetText(GetDesc("({1})", CostMgr::CheckCost(cost.type, cost.param, 0).owned));
        size->width += parts.owned->GetSize().width;
    }
    if (!look.noHint) AddCostHint(node, cost, *size, iconPlace);
    return size;
}

void GrayUnlessPayable(Node& button, const CostList& costs, bool isGray) {
    const KeepCurrent kept(button, [&button, costs, isGray] { GrayUnlessPayable(button, costs, isGray); });
    GrayNode(button, isGray || !CostMgr::CanPay(costs));
    button.Attach<PricedButton>().costs = costs;
}

void AddCostHint(Node& node, const Cost& cost, engine::Size size, float x, bool choosesSide) {
    if (typeid(node) != typeid(Node)) return;  // widgets handle taps themselves
    auto& touch = node.Attach<CostParts>().touch;
    if (!touch) {
        touch = New<engine::Widget>();
        touch->SetAnchor({0, 0});
        touch->SetPosition(0, -size.height / 2);
        node.AddChild(touch);
        node.ScriptSet("costTouchNode", touch);
    }
    touch->SetSize(size);
    touch->OnClick([&node, cost, size, x, choosesSide] {
        ShowHint("hint.hintcost", {cost}, node.ToWorld({x, size.height / 2}), !choosesSide,
                 choosesSide ? engine::Size{} : engine::Size{0, size.height});
    });
}

// Prices on the screen: red when the player can't pay, tapped for what they are.
#include <typeinfo>

#include "app/controls/common/localization.h"
#include "app/controls/component/portraitutil.h"
#include "app/models/cost/costmgr.h"
#include "app/models/currency/currencymanager.h"
#include "app/models/drop/droptypes.h"
#include "app/models/hero/heromanager.h"
#include "app/models/item/itemmanager.h"
#include "app/models/support/screens.h"
#include "base/log.h"

using engine::New;
using engine::Node;
using engine::Text;

namespace {

constexpr engine::Color white{255, 255, 255}, red{255, 0, 0}, green{40, 238, 40};
constexpr float iconPlace = 21, iconScale = 0.4375f, valuePlace = 42, height = 42;

// What a price hangs on a plain node, used again with the next one.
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

// False for a kind that isn't drawn. Cheers are drawn as a price of their own only.
bool Draw(const Cost& cost, const ItemNodes& nodes, bool withCheers) {
    switch (cost.type) {
        case DROP_TYPE::Guwu:
            if (!withCheers) return false;
            [[fallthrough]];
        case DROP_TYPE::WarDevote:
        case DROP_TYPE::WarjoinerDevote:
        case DROP_TYPE::PlayerXP:
        case DROP_TYPE::TeamHeroEXP:
        case DROP_TYPE::TeamHeroXP:
            Currencies().SetSpeCurrency(cost.type, cost.value, {nodes.icon, nodes.amount});
            return true;
        case DROP_TYPE::Currency:
            Currencies().SetCurrency(cost.param, cost.value, {nodes.icon, nodes.amount});
            return true;
        case DROP_TYPE::Item:
            Items().SetItemInfo(cost.param, "x" + base::NumberText(cost.value), nodes);
            return true;
    }
    return false;
}

void Colour(Text& value, const Cost& cost, bool checks) {
    value.SetTextColor(!checks || CostMgr::CheckCost(cost.type, cost.param, cost.value).ok ? white : red);
}

}  // namespace

void CostMgr::SetCostComp(const ItemNodes& nodes, const Cost& cost, bool checksColour) {
    if (nodes.amount) Colour(*nodes.amount, cost, checksColour);
    if (!Draw(cost, nodes, false)) printInfo("Unknown Cost Type:%d", cost.type);
}

std::optional<engine::Size> CostMgr::SetCost(Node& node, const Cost& cost, const CostLook& look) {
    auto& parts = node.Attach<CostParts>();
    if (!parts.icon) {
        parts.icon = New<Node>();
        parts.icon->SetPosition(iconPlace, 0);
        parts.icon->SetScale(iconScale);
        node.AddChild(parts.icon);
        parts.value = AddText(node, valuePlace);
    }
    if (parts.owned && !look.showsOwned) {
        parts.owned->RemoveFromParent();
        parts.owned = nullptr;
    }
    Colour(*parts.value, cost, look.checksColour);
    if (cost.type == DROP_TYPE::Hero || cost.type == DROP_TYPE::HeroSoul) {
        SetIcon(*parts.icon, "head/" + Heroes().GetHeroTemplate(cost.param).Text("icon"), {.async = false});
        parts.value->SetText("x" + base::NumberText(std::max(1.0, cost.value)));
    } else if (!Draw(cost, {parts.icon.get(), parts.value.get()}, true)) {
        printInfo("Unknown Cost Type:%d", cost.type);
        return std::nullopt;
    }
    engine::Size size{valuePlace + parts.value->GetSize().width, height};
    if (look.showsOwned && cost.type == DROP_TYPE::Item) {
        if (!parts.owned) {
            parts.owned = AddText(node, size.width);
            parts.owned->SetTextColor(green);
        }
        parts.owned->SetText(GetDesc("({1})", CheckCost(cost.type, cost.param, 0).owned));
        size.width += parts.owned->GetSize().width;
    }
    if (!look.noHint) AddHint(node, cost, size, iconPlace);
    return size;
}

void CostMgr::AddHint(Node& node, const Cost& cost, engine::Size size, float x, bool choosesSide) {
    if (typeid(node) != typeid(Node)) return;  // widgets have taps of their own
    auto& touch = node.Attach<CostParts>().touch;
    if (!touch) {
        touch = New<engine::Widget>();
        touch->SetAnchor({0, 0});
        touch->SetPosition(0, -size.height / 2);
        node.AddChild(touch);
    }
    touch->SetSize(size);
    touch->OnClick([&node, cost, size, x, choosesSide] {
        ShowHint("hint.hintcost", {cost}, node.ToWorld({x, size.height / 2}), !choosesSide);
    });
}

#include "app/views/base/dropwidgets.h"

#include "app/controls/portraitutil.h"
#include "app/controls/qualityutil.h"
#include "app/controls/readable.h"
#include "app/controls/scriptmodule.h"
#include "app/models/screens.h"
#include "app/views/base/currencywidgets.h"
#include "app/views/base/itemwidgets.h"
#include "base/log.h"
#include "config/equipment.h"
#include "config/heroes.h"
#include "rules/army/soldiermanager.h"
#include "rules/economy/currencymanager.h"
#include "rules/economy/dropmanager.h"
#include "rules/economy/itemmanager.h"
#include "rules/hero/heromanager.h"
#include "rules/tables/localization.h"
#include "script/bind.h"

using engine::New;
using engine::Node;
using engine::Text;

namespace {

// The reward whose tooltip a tap on the icon shows. Empty if a reused
// cell now shows a reward without a tooltip.
struct TapHint {
    std::optional<Drop> drop;
};

// Adds an overlay to the icon: the mark of hero souls, or a soldier's picture.
// Scripts in the game data access it as "iconSubNode".
void SetOverlay(Node& icon, const engine::NodePtr& over) {
    const auto old = icon.ScriptGet("iconSubNode").As<Node>();
    if (old) old->RemoveFromParent();
    if (old || over) icon.ScriptSet("iconSubNode", over);
    if (over) icon.AddChild(over, 2);
}

engine::NodePtr NewPicture(const std::string& icon, float scaleX, float scaleY) {
    auto node = New<Node>();
    node->SetCascadeOpacity(true);
    node->SetScale(scaleX, scaleY);
    SetIcon(*node, icon, {.async = false});
    return node;
}

// A soldier's head on the background for its grade.
engine::NodePtr NewSoldierPicture(const config::soldiertype& soldier, const Node& icon) {
    auto group = New<Node>();
    group->SetCascadeOpacity(true);
    float scale = icon.ScaleY() != 0 ? 0.408f / icon.ScaleY() : 1;
    group->AddChild(NewPicture("#soldier/bg_s" + std::to_string(soldier.grade() + 2) + ".png", scale, scale));
    group->AddChild(NewPicture("head/" + soldier.resid(), 0.8f, 0.8f));
    return group;
}

bool HasHint(const Drop& drop) {
    switch (GetRootDropType(drop.type)) {
        case DROP_TYPE::Currency:
        case DROP_TYPE::Item:
        case DROP_TYPE::WarjoinerDevote:
        case DROP_TYPE::WarDevote:
        case DROP_TYPE::Hero:
        case DROP_TYPE::TeamHeroXP:
        case DROP_TYPE::HeroSoul:
        case DROP_TYPE::Guwu: return true;
    }
    return false;
}

const ScriptModule hintDropModule{"HintDrop",
                                  {{"SupportDrop", script::Method<[](const script::Table& drop) {
                                        return HasHint({drop.Int("type", drop.Int("droptype")), 0, 0});
                                    }>}}};

void ShowDropHint(const Drop& drop, Node& icon, engine::Size size) {
    std::string view = "hint.hintcost";
    script::Value argument = drop;
    if (GetRootDropType(drop.type) == DROP_TYPE::Item) {
        const config::item item = Items().GetItemTemplate(drop.param);
        const config::equipment equip = item ? nullptr : Items().GetEquipTemplate(drop.param);
        if (equip) view = "bag.hintequiptmpl", argument = equip;
        if (item.type() == ItemManager::Tp_EquipChart) view = "bag.uihintartifactchart", argument = item;
        if (item.type() == ItemManager::Tp_EquipFuwen) view = "bag.uihintartifactequip", argument = item;
    }
    ShowHint(view, {argument}, icon.ToWorld({0, 0}), false, size);
}

void SetTexts(const DropNodes& nodes, const std::string& amount, const std::string& name) {
    if (nodes.amount) nodes.amount->SetText(amount);
    if (nodes.name) nodes.name->SetText(name);
}

}  // namespace

static bool DrawDrop(const Drop& drop, const DropNodes& nodes) {
    std::string amount = base::NumberText(drop.amount);
    auto icon = [&](const std::string& name) {
        if (nodes.icon) SetIcon(*nodes.icon, name, {.async = false});
    };
    auto quality = [&](int64_t value) {
        if (nodes.quality) SetQuality(*nodes.quality, value);
    };
    AmountNodes amounts{nodes.icon, nodes.amount, nodes.name};
    int64_t type = GetRootDropType(drop.type);
    switch (type) {
        case 0:  // no reward
            icon("");
            SetTexts(nodes, "", "");
            return true;
        case DROP_TYPE::WarDevote:
        case DROP_TYPE::WarjoinerDevote:
        case DROP_TYPE::TeamHeroEXP:
        case DROP_TYPE::Guwu:
            SetSpeCurrency(type, drop.amount, amounts);
            quality(type == DROP_TYPE::WarDevote || type == DROP_TYPE::WarjoinerDevote ? 2 : 0);
            return true;
        case DROP_TYPE::Currency:
            SetCurrency(drop.param, drop.amount, amounts);
            quality(CurrencyManager::GetCurrencyQuality(drop.param));
            return true;
        case DROP_TYPE::Item:
            SetItemInfo(drop.param, amount, {nodes.icon, nodes.amount, nodes.name, nodes.quality});
            return true;
        case DROP_TYPE::Soldier:
        case DROP_TYPE::HomeSoldier:
        case DROP_TYPE::TeamSoldier: icon("head/" + Soldiers().GetSoldierTemplate(drop.param).resid()); break;
        case DROP_TYPE::PlayerXP: icon("other/playerxp"); break;
        case DROP_TYPE::TeamHeroXP: icon("currency/heroxp"); break;
        case DROP_TYPE::Hero:
        case DROP_TYPE::HeroSoul: {
            const config::hero hero = Heroes().GetHeroTemplate(drop.param);
            const int64_t level = hero.quality();
            icon("head/" + hero.icon());
            if (nodes.icon && type == DROP_TYPE::HeroSoul)
                SetOverlay(*nodes.icon, NewPicture("herosoul/q" + std::to_string(level), 1, 1));
            if (nodes.name) SetTextQuality(*nodes.name, level);
            quality(level);
            if (type == DROP_TYPE::Hero) amount = "1";
            break;
        }
        case DROP_TYPE::SoldierCost:
            if (nodes.icon) {
                icon("");
                SetOverlay(*nodes.icon,
                           NewSoldierPicture(Soldiers().GetSoldierTemplate(drop.param), *nodes.icon));
            }
            amount = ShortAmountText(drop.amount);
            break;
        case DROP_TYPE::Plot: return false;
        default: printMismatch("can't show drop type %d", type); return false;
    }
    SetTexts(nodes, amount, Drops().GetDropName(drop));
    return true;
}

void SetDrop(const Drop& drop, const DropNodes& nodes) {
    if (nodes.icon) SetOverlay(*nodes.icon, nullptr);
    DrawDrop(drop, nodes);
    if (nodes.amount) KeepReadable(*nodes.amount);
    int64_t type = GetRootDropType(drop.type);
    if (nodes.amount && !nodes.keepsAmount && type != DROP_TYPE::SoldierCost)
        nodes.amount->SetVisible(type != DROP_TYPE::Hero && drop.amount > 1);
    if (nodes.many) nodes.many->SetVisible(drop.amount > 1);
    if (!nodes.icon) return;
    auto* parent = dynamic_cast<engine::Widget*>(nodes.icon->Parent());
    engine::Widget* click = nodes.click ? nodes.click : HasHint(drop) ? parent : nullptr;
    TapHint& tapHint = nodes.icon->Attach<TapHint>();
    tapHint.drop.reset();
    if (!click) return;
    tapHint.drop = drop;
    click->OnClick([&tapHint, click, icon = nodes.icon] {
        if (tapHint.drop) ShowDropHint(*tapHint.drop, *icon, click->GetSize());
    });
}

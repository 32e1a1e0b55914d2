#include "app/views/hero/heroequipment.h"

#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/portraitutil.h"
#include "app/controls/qualityutil.h"
#include "app/views/bag/uitreasureselect.h"
#include "app/views/base/features.h"
#include "config/equipment.h"
#include "engine/engine.h"
#include "message/smithy.h"
#include "record/goods.h"
#include "rules/economy/itemmanager.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {

// Returns the pieces that the hero can wear: first the one that the hero wears, then those in the bag in the
// order of their templates' "sortid".
script::Value WearableEquipment(int64_t heroId, int type) {
    PtrsTo<record::equip> pieces = FinishedEquipment(type);
    std::erase_if(pieces, [&](const auto& piece) { return piece->heroId() && piece->heroId() != heroId; });
    std::stable_sort(pieces.begin(), pieces.end(), [](const auto& a, const auto& b) {
        auto rank = [](const auto& piece) {
            return std::pair(piece->heroId() == 0, Items().GetEquipTemplate(piece->tmplId()).sortid());
        };
        return rank(a) < rank(b);
    });
    return script::Table::List({pieces.begin(), pieces.end()});
}

}  // namespace

void ChooseEquipment(const HeroInfo& hero, int type, const PtrTo<record::equip>& worn) {
    int64_t heroId = hero.id(), wornId = worn ? worn->dataId() : 0;
    auto choose = Callback([heroId, wornId](CallArgs args) {
        int64_t chosen = args[0]["dataId"].Int();
        if (chosen)
            AskServer(request::Equip_Equip{.equipId = chosen, .heroId = chosen == wornId ? 0 : heroId});
    });
    script::Value current = worn ? script::Value(worn) : script::Value();
    if (type == treasureType) {
        auto suits = Callback([hero](CallArgs args) -> script::Value {
            return IsWearableBy(args[0], hero.RecordWithTemplate());
        });
        OpenFeatureWith(
            "bag.uitreasureselect",
            TreasureChoice{
                .current = current, .choose = choose, .hero = hero.RecordWithTemplate(), .filter = suits});
    } else {
        OpenFeature("bag.uiequipselect", WearableEquipment(heroId, type), current, choose, GetDesc("装  备"),
                    GetDesc("卸  下"));
    }
}

void EquipSlot::ExposeFields() {
    auto& fields = Root().Attach<ScriptFields>();
    fields.get = [this, members = fields.get](std::string_view name) -> script::Value {
        if (name == "heroEquip") return worn_ ? script::Value(worn_) : script::Value();
        if (name == "bagEquip") return free_ ? script::Value(free_) : script::Value();
        return members ? members(name) : script::Value();
    };
}

void EquipSlot::ShowClosed() {
    worn_ = nullptr;
    free_ = 0;
    SetUnlocked(false);
    ShowStars(0, 0);
}

// Shows the slot as unlocked or locked. Its parts can be siblings of their background, so each one is shown
// or hidden separately.
void EquipSlot::SetUnlocked(bool open) {
    for (Node* part : {&*imgOpen, &*ndIcon, &*imgAdd, &*imgDot, &*imgQuality, static_cast<Node*>(&*lbName)})
        part->SetVisible(open);
    imgClose->SetVisible(!open);
}

void EquipSlot::Show(int type, const PtrTo<record::equip>& worn) {
    worn_ = worn;
    free_ = static_cast<int>(UnwornEquipment(type).size());
    SetUnlocked(true);
    const config::equipment tmpl = worn ? Items().GetEquipTemplate(worn->tmplId()) : nullptr;
    SetIcon(*ndIcon, tmpl ? "item/" + tmpl.icon() : "", {.async = false});
    imgAdd->SetVisible(!worn);
    imgDot->SetVisible(!worn && free_ > 0);
    lbName->SetText(tmpl ? tmpl.name() : GetDesc("equipType_" + std::to_string(type)));
    SetTextQuality(*lbName, tmpl.quality());
    SetQuality(*imgQuality, tmpl.quality());
    ShowStars(tmpl.star(), tmpl.maxstar());
}

void EquipSlot::ShowStars(int64_t stars, int64_t maximum) {
    lyStar->SetVisible(maximum > 0);
    for (int i = 1; i <= star.Count(); ++i) star[i].SetVisible(i <= stars);
    for (int i = 1; i <= starGray.Count(); ++i) starGray[i].SetVisible(i > stars && i <= maximum);
}

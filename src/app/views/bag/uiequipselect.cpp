#include "app/controls/binding.h"
#include "app/controls/popup.h"
#include "app/controls/tableviewutil.h"
#include "app/models/guide/guideplaces.h"
#include "app/views/bag/equipdetails.h"
#include "app/views/bag/uibagnode.h"
#include "config/heroes.h"
#include "engine/button.h"
#include "record/army.h"
#include "record/goods.h"
#include "rules/hero/heromanager.h"

using namespace engine;

namespace {

// Popup for selecting one of several pieces of equipment.
class UIEquipSelect final : public EquipView {
    Member<Node> lyList{*this, "lyList"};
    Member<engine::Text> lbHero{*this, "lbHero"};
    Member<Button> btSelect{*this, "btSelect"};
    std::shared_ptr<ListView> list;
    PtrTo<record::equip> shown;
    int64_t current = 0;
    script::Value otherLabel, currentLabel;

    // Arguments: "equip" records, the current one or nil, callback for the selected one, the button's text
    // for other pieces and for the current one.
    void onCreate(CallArgs args) override {
        ListRows rows;
        for (const script::Entry& entry : args[0].AsTable().Entries())
            if (entry.value.As<Record>()) rows.push_back(entry.value);
        if (!args[1].IsNil()) current = args[1]["dataId"].Int();
        otherLabel = args[3];
        currentLabel = args[4];
        list = AddList(*lyList, {.viewName = "bag.uiequipselectnode",
                                 .cellSize = {110, 110},
                                 .update =
                                     [this](UIBagNode& cell, const RecordPtr& entry) {
                                         RecordPtr piece = entry;
                                         cell.Update(piece, piece == shown);
                                     },
                                 .touched =
                                     [this](const PtrTo<record::equip>& entry) {
                                         Show(entry);
                                         list->Reload();
                                     },
                                 .grid = true});
        btSelect->OnClick([this, choose = args[2].AsFunction()] {
            RecordPtr chosen = shown;
            CloseSecondaryView(*this);
            if (choose && chosen) choose(chosen);
        });
        for (const script::Value& row : rows)
            if (!shown || row["dataId"].Int() == current) shown = row.As<record::equip>();
        if (shown) Show(shown);
        list->UpdateData(rows);
        // Guides never point to the button while it would deselect the current piece.
        RegisterGuidePlace(*this, "other", [this](int64_t) {
            return shown && shown->dataId() != current ? GuidePlace{btSelect->Self()} : GuidePlace{};
        });
    }

    void Show(const PtrTo<record::equip>& piece) {
        shown = piece;
        ShowEquip(piece);
        auto hero = piece->heroId() ? GetRecord<record::hero>(piece->heroId()) : nullptr;
        lbHero->SetVisible(bool(hero));
        if (hero) SetLocalString(*lbHero, Heroes().GetHeroTemplate(hero->tmplId()).name());
        const script::Value& label = piece->dataId() == current ? currentLabel : otherLabel;
        if (!label.IsNil()) btSelect->SetTitle(label.Text());
    }
};

const ViewClass equipSelectView{
    "bag.uiequipselect", {.layout = "ui/hero/hero_equip.csb", .popup = true}, Make<UIEquipSelect>};

}  // namespace

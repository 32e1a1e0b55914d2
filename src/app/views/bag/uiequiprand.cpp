#include "app/controls/askserver.h"
#include "app/controls/colorutil.h"
#include "app/controls/feedback.h"
#include "app/controls/hastytap.h"
#include "app/controls/hintbase.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/usedplaces.h"
#include "app/controls/usedup.h"
#include "app/models/askforpayment.h"
#include "app/views/bag/equiptexts.h"
#include "app/views/bag/rerollprice.h"
#include "app/views/base/features.h"
#include "app/views/base/itemwidgets.h"
#include "app/views/base/modelinits.h"
#include "config/equipment.h"
#include "engine/richtext.h"
#include "message/smithy.h"
#include "record/goods.h"
#include "rules/economy/itemmanager.h"

using namespace engine;

namespace {

// Rerolls the extra attributes of a piece of equipment, except locked ones. Old and new attributes are shown
// side by side until the player decides which to keep.
class UIEquipRand final : public ViewBase {
    struct Row : Scope {
        Member<RichText> lbValue{*this, "lbValue"};
        Member<Node> imgLock{*this, "imgLock"}, imgUnlock{*this, "imgUnlock"}, imgLucky{*this, "imgLucky"};
        Member<Widget> btHint{*this, "btHint"};
    };
    Member<engine::Text> lbName{*this, "lbName"};
    Member<Node> ndIcon{*this, "ndIcon"}, imgQuality{*this, "imgQuality"}, ndNew{*this, "ndNew"},
        ndSingle{*this, "ndSingle"}, ndChoice{*this, "ndChoice"}, ndCost{*this, "ndCost"};
    Members<Row> current{*this, "current"}, result{*this, "result"};
    Members<Widget> btRand{*this, "btRand"};  // one per button group (`ndSingle`, `ndChoice`)
    Member<Widget> btCancel{*this, "btCancel"}, btSave{*this, "btSave"}, btAll{*this, "btAll"};

    PtrTo<record::equip> piece;
    config::equipment tmpl;
    PtrsTo<record::equipExAttr> extras;
    std::map<int64_t, bool> locks;  // by the attribute's dataId

    void onCreate(CallArgs args) override {  // the "equip" record
        piece = RecordArgument<record::equip>(args, 0);
        tmpl = Items().GetEquipTemplate(piece->tmplId());
        SetPiece(tmpl, *ndIcon, *lbName, *imgQuality);
        size_t next = 0;
        for (Row& row : current) row.RootAs<Widget>().OnClick([this, at = next++] { ToggleLock(at); });
        for (Widget& button : btRand) button.OnClick([this] { Reroll(); });
        btCancel->OnClick([this] { SaveOrReject(0); });
        btSave->OnClick([this] { SaveOrReject(1); });
        btAll->OnClick([this] { OpenFeature("bag.uiequipallattr", tmpl); });
        Refresh();
    }

    void ToggleLock(size_t index) {
        if (index >= extras.size()) return;
        bool& lock = locks[extras[index]->dataId()];
        lock = !lock;
        Refresh();
    }

    RerollPrice Price() const {
        auto locked = std::count_if(locks.begin(), locks.end(), [](const auto& lock) { return lock.second; });
        return PriceOfReroll(tmpl.grade(), static_cast<int>(locked), static_cast<int>(extras.size()));
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        extras = AllRecords<record::equipExAttr>({.equipId = piece->dataId()});
        std::erase_if(locks,
                      // Drop the locks of attributes that have been replaced.
                      [](const auto& lock) { return !GetRecord<record::equipExAttr>(lock.first); });
        for (const auto& extra : extras) locks.try_emplace(extra->dataId(), extra->lock() != 0);
        bool pending = std::any_of(extras.begin(), extras.end(),
                                   [](const auto& extra) { return extra->randTmplId() != 0; });
        Show(current, "tmplId", "value");
        if (pending) Show(result, "randTmplId", "randValue");
        ndNew->SetVisible(pending);  // when hidden, the current attributes are centred
        ndChoice->SetVisible(pending);
        ndSingle->SetVisible(!pending);
        RerollPrice price = Price();
        ShowCostRow(*ndCost, price.costs);
        bool possible = !price.allLocked && CostMgr::CanPay(price.costs);
        for (Widget& button : btRand) GrayNode(button, !possible);
    }

    void Show(Members<Row>& rows, const char* tmplField, const char* valueField) {
        ShowInPlaces(rows, extras, [&](Row& row, const RecordPtr& extra) {
            const config::extraattribute rolled = Items().GetEquipExAttrTemplate(extra->Int(tmplField));
            const ExtraAttribute shown =
                rolled ? ReadExtraAttribute(rolled, extra->Number(valueField)) : ExtraAttribute{};
            row.lbValue->SetText(shown.text);
            row.imgLucky->SetVisible(shown.lucky);
            row.btHint->SetVisible(!shown.description.empty());
            SetHintString(*row.btHint, shown.description, *row.btHint);
            bool locked = locks[extra->dataId()];
            row.imgLock->SetVisible(locked);
            row.imgUnlock->SetVisible(!locked);
            GrayNode(*row.lbValue, locked);
        });
    }

    void Reroll() {
        RerollPrice price = Price();
        if (!AskForPayment(price.costs)) return;
        if (price.allLocked) return FloatMsg("没有可以洗练的附加属性", false);
        request::Equip_RandExAttr roll{.equipId = piece->dataId(), .locked = {}};
        for (const auto& [id, lock] : locks)
            if (lock) roll.locked.push_back(id);
        ExpectRecordChange("equipExAttr");
        AskServer(*this, roll);
        RefuseHastyNextTap();
    }

    void SaveOrReject(int save) {
        if (IsHastyTap()) return;
        AskServer(*this, request::Equip_RandExAttrSave{.equipId = piece->dataId(), .takesNew = save != 0});
    }
};

const ViewClass equipRandView{
    "bag.uiequiprand", {.layout = "ui/hero/hero_clear.csb", .popup = true}, Make<UIEquipRand>};

}  // namespace

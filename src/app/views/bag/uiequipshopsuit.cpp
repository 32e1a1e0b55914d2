#include "app/controls/askserver.h"
#include "app/controls/feedback.h"
#include "app/controls/hastytap.h"
#include "app/controls/hintbase.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/tableviewutil.h"
#include "app/models/askforpayment.h"
#include "app/views/bag/pieceslot.h"
#include "app/views/base/features.h"
#include "app/views/base/modelinits.h"
#include "config/equipment.h"
#include "message/smithy.h"
#include "record/goods.h"
#include "rules/economy/itemmanager.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {

constexpr Color emptySlot{255, 165, 0};

class UIEquipShopSuitNode final : public ViewBase {
    Member<Node> imgRare{*this, "imgRare"};
    Member<Widget> lyHint{*this, "lyHint"};
    Members<PieceSlot> slot{*this, "slot"};

  public:
    void Update(const config::setpiece& row) {
        const int64_t id = row.tmplId();
        imgRare->SetVisible(row.rare() == 1);
        slot[1].Show(id);
        lyHint->OnClick([this, id] {
            OpenHint(*lyHint, HintSide::Auto, "bag.hintequiptmpl", Items().GetEquipTemplate(id));
        });
    }
};

// Rerolls the set that a piece of equipment belongs to. The new piece is shown beside the old one until the
// player decides which to keep.
class UIEquipShopSuit final : public ViewBase {
    Members<PieceSlot> slot{*this, "slot"};  // 1: single piece; 2, 3: before and after the reroll
    Member<Node> ndSingle{*this, "ndSingle"}, ndChoice{*this, "ndChoice"}, lbHint{*this, "lbHint"},
        lyList{*this, "lyList"}, ndEmpty{*this, "ndEmpty"}, ndCost{*this, "ndCost"};
    Member<Widget> btChoose{*this, "btChoose"}, btRoll{*this, "btRoll"}, btAgain{*this, "btAgain"},
        btCancel{*this, "btCancel"}, btSave{*this, "btSave"};
    // Backgrounds: for a reroll that the player has to decide on, for no selected piece, for a selected
    // piece.
    Members<Node> ndGround{*this, "ndGround"};
    std::shared_ptr<ListView> suits;
    PtrTo<record::equip> piece;  // null until a piece is selected
    config::equipment listedFor;

    void onCreate(CallArgs) override {
        suits = AddList(*lyList, {.viewName = "bag.uiequipshopsuitnode",
                                  .cellSize = {95.5f, 0},
                                  .update = [](UIEquipShopSuitNode& cell,
                                               const config::setpiece& row) { cell.Update(row); },
                                  .horizontal = true});
        piece = Items().GetGradeRandEquip();
        btChoose->OnClick([this] { Choose(); });
        btRoll->OnClick([this] { Reroll(); });
        btAgain->OnClick([this] { Reroll(); });
        btCancel->OnClick([this] { SaveOrReject(0); });
        btSave->OnClick([this] { SaveOrReject(1); });
        Refresh();
    }

    bool HasUnsavedReroll() const { return piece && piece->randTmplId() > 0; }
    config::equipment Template() const { return Items().GetEquipTemplate(piece->tmplId()); }
    CostList Price() const { return ReadNumberedCosts(Items().GetRandSuitCost(Template().grade())); }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        if (piece) piece = GetRecord<record::equip>(piece->dataId());
        const bool isRolled = HasUnsavedReroll();
        ndSingle->SetVisible(!isRolled);
        ndChoice->SetVisible(isRolled);
        lbHint->SetVisible(!piece);
        btRoll->SetVisible(piece && !isRolled);
        for (Widget* button : {&*btAgain, &*btCancel, &*btSave}) button->SetVisible(isRolled);
        lyList->SetVisible(piece != nullptr);
        ndCost->SetVisible(piece != nullptr);
        ndEmpty->SetVisible(!piece);
        if (ndGround.Count() == 3) ndGround.ShowOnly(isRolled ? 1 : piece ? 3 : 2);
        slot[1].Show(piece ? piece->tmplId() : 0, emptySlot);
        if (!piece) return;
        slot[2].Show(piece->tmplId());
        slot[3].Show(piece->randTmplId());
        ShowCostRow(*ndCost, Price(), {.greenWhenPayable = true});
        if (const config::equipment tmpl = Template(); tmpl != listedFor) {
            listedFor = tmpl;
            const auto rows = Items().GetRandSuitList(tmpl.grade(), tmpl.type());
            suits->UpdateData({rows.begin(), rows.end()});
        }
    }

    void Choose() {
        const auto candidates = Items().GetGradeRandEquipList();
        if (candidates.empty()) return FloatMsg("没有3星装备，可通过【打造】获得", false);
        OpenFeature("bag.uiequipselect", script::Table::List({candidates.begin(), candidates.end()}), piece,
                    Callback(WeakCallback([this](CallArgs chosen) {
                        const auto other = chosen[0].As<record::equip>();
                        piece = piece && other->dataId() == piece->dataId() ? nullptr : other;
                        Refresh();
                    })),
                    GetDesc("选  择"), GetDesc("取消选择"));
    }

    void Reroll() {
        if (!AskForPayment(Price())) return;
        Send(request::Equip_GradeRandTmpl{.equipId = piece->dataId()});
        RefuseHastyNextTap();
    }
    void SaveOrReject(int save) {
        if (IsHastyTap()) return;
        Send(request::Equip_AckRandTmpl{.equipId = piece->dataId(), .takesNew = save != 0},
             save ? "保存成功" : "");
    }
    void Send(const auto& request, const std::string& done = "") {
        AskServer(*this, request, [this, done] {
            if (!done.empty()) FloatMsg(done, true);
            Refresh();
        });
    }
};

const ViewClass equipShopSuitView{
    "bag.uiequipshopsuit", {.layout = "ui/treasure/treasure_Suit.csb"}, Make<UIEquipShopSuit>};
const ViewClass equipShopSuitNodeView{
    "bag.uiequipshopsuitnode", {.layout = "ui/treasure/treasure_Suit_node.csb"}, Make<UIEquipShopSuitNode>};

}  // namespace

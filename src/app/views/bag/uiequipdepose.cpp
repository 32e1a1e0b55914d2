#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/feedback.h"
#include "app/controls/hastytap.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/tableviewutil.h"
#include "app/views/bag/uibagnode.h"
#include "app/views/base/features.h"
#include "config/equipment.h"
#include "message/smithy.h"
#include "record/goods.h"
#include "rules/economy/artifacts.h"
#include "rules/economy/currencytypes.h"
#include "rules/economy/droptypes.h"
#include "rules/economy/itemmanager.h"

using namespace engine;

namespace {

// Melts down several pieces of equipment for iron. Checkboxes select all pieces of a quality.
class UIEquipDepose final : public ViewBase {
    struct Box : Scope {
        Member<Node> imgTick{*this, "imgTick"};
        bool isOn = false;
    };
    Member<Node> lyList{*this, "lyList"};
    Member<engine::Text> lbIron{*this, "lbIron"};
    Member<Widget> btDecompose{*this, "btDecompose"};
    Members<Box> box{*this, "box"};
    std::shared_ptr<ListView> list;
    std::set<int64_t> selected;

    void onCreate(CallArgs) override {
        list = AddList(*lyList, {.viewName = "bag.uiequipdeposenode",
                                 .cellSize = {100, 100},
                                 .update =
                                     [this](UIBagNode& cell, const PtrTo<record::equip>& piece) {
                                         cell.Update(piece, selected.contains(piece->dataId()));
                                         if (Template(piece).star() == 0) cell.HideStars();
                                     },
                                 .touched =
                                     [this](const RecordPtr& entry) {
                                         const int64_t id = entry->dataId();
                                         if (!selected.erase(id)) selected.insert(id);
                                         ShowTotals();
                                     },
                                 .grid = true});
        for (int number = 1; number <= box.Count(); ++number) {
            box[number].imgTick->SetVisible(false);
            box[number].RootAs<Widget>().OnClick([this, number] { Toggle(number); });
        }
        btDecompose->OnClick([this] { Dissolve(); });
        Refresh();
    }

    static config::equipment Template(const PtrTo<record::equip>& piece) {
        return Items().GetEquipTemplate(piece->tmplId());
    }

    // Pieces with rerolled attributes that the player has paid for but neither kept nor rejected yet.
    static std::set<int64_t> PiecesWithUnsavedReroll() {
        std::set<int64_t> rolled;
        for (const auto& extra : AllRecords<record::equipExAttr>())
            if (extra->randTmplId() > 0) rolled.insert(extra->equipId());
        return rolled;
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        const std::set<int64_t> rolled = PiecesWithUnsavedReroll();
        std::vector<std::pair<std::array<int64_t, 4>, RecordPtr>> pieces;
        for (const auto& piece : AllRecords<record::equip>({.heroId = 0, .randTmplId = 0, .forgeEndtime = 0}))
            if (const config::equipment tmpl = Template(piece);
                tmpl && tmpl.type() != treasureType && !rolled.contains(piece->dataId()))
                pieces.push_back({{-tmpl.star(), -tmpl.quality(), -tmpl.grade(), piece->dataId()}, piece});
        std::sort(pieces.begin(), pieces.end());
        ListRows rows;
        std::set<int64_t> stillSelected;
        for (const auto& [order, piece] : pieces) {
            rows.push_back(piece);
            if (selected.contains(piece->dataId())) stillSelected.insert(piece->dataId());
        }
        selected = std::move(stillSelected);
        list->UpdateData(rows);
        ShowTotals();
    }

    // Checkboxes 1 to 4 select a quality, the others a number of stars within quality 5.
    static bool BelongsToBox(int box, const config::equipment& tmpl) {
        constexpr int plain = 4, best = 5;
        if (box <= plain) return tmpl.quality() == box;
        return tmpl.quality() == best && tmpl.star() == box - best;
    }

    void Toggle(int number) {
        const bool isOn = box[number].isOn = !box[number].isOn;
        box[number].imgTick->SetVisible(isOn);
        for (const script::Value& row : list->Rows()) {
            const auto piece = row.As<record::equip>();
            if (!BelongsToBox(number, Template(piece))) continue;
            if (isOn)
                selected.insert(piece->dataId());
            else
                selected.erase(piece->dataId());
        }
        ShowTotals();
    }

    int64_t IronFromDissolving() const {
        int64_t iron = 0;
        for (int64_t id : selected)
            if (const auto piece = GetRecord<record::equip>(id)) iron += Template(piece).dissolveIron();
        return iron;
    }

    void ShowTotals() {
        const int64_t iron = IronFromDissolving();
        SetLocalString(*lbIron, iron);
        GrayNode(*btDecompose, iron == 0);
        list->Reload();
    }

    void Dissolve() {
        if (IsHastyTap()) return;
        const int64_t iron = IronFromDissolving();
        if (selected.empty() || iron < 1) return FloatMsg("请选择装备", false);
        AskServer(*this, request::Equip_DissolveEx{{selected.begin(), selected.end()}}, [this, iron] {
            FloatMsg("分解成功", true);
            OpenFeature(
                "activity.uiactivityget",
                ToValue(DropList{{DROP_TYPE::Currency, CURRENCY_TYPE::Iron, static_cast<double>(iron)}}));
            selected.clear();
            ShowTotals();
        });
    }
};

const ViewClass equipDeposeView{
    "bag.uiequipdepose", {.layout = "ui/treasure/treasure_decompose.csb"}, Make<UIEquipDepose>};
const ViewClass equipDeposeNodeView{
    "bag.uiequipdeposenode", {.layout = "ui/treasure/treasure_decompose_node.csb"}, Make<UIBagNode>};

}  // namespace

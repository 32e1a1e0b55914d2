#include "app/controls/askserver.h"
#include "app/controls/colorutil.h"
#include "app/controls/feedback.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/popup.h"
#include "app/views/bag/pieceslot.h"
#include "app/views/bag/uitreasureselect.h"
#include "app/views/base/features.h"
#include "config/equipment.h"
#include "message/smithy.h"
#include "record/goods.h"
#include "rules/economy/itemmanager.h"

using namespace engine;

namespace {

// Inserts runes into an artifact and removes them.
class UITreasureAddrune final : public ViewBase {
    Members<PieceSlot> slot{*this, "slot"};
    Member<Widget> btOffAll{*this, "btOffAll"};
    int64_t artifact = 0;
    std::map<int, int64_t> runes;  // rune item ids by slot

    void onCreate(CallArgs args) override {  // the artifact's dataId
        artifact = args[0].Int();
        for (int place = 1; place <= slot.Count(); ++place)
            slot[place].RootAs<Widget>().OnClick([this, place] { Choose(place); });
        btOffAll->OnClick([this] { offRune(0); });
        Refresh();
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        const auto piece = GetRecord<record::equip>(artifact);
        if (!piece) return CloseSecondaryView(*this);
        runes.clear();
        for (const auto& rune : AllRecords<record::equipSymbol>({.equipId = artifact}))
            runes[static_cast<int>(rune->pos())] = rune->tmplId();
        const int64_t places = Items().GetEquipTemplate(piece->tmplId()).symbolAmt();
        for (int place = 1; place <= slot.Count(); ++place) {
            slot[place].Root().SetVisible(place <= places);
            slot[place].Show(runes.contains(place) ? runes[place] : 0);
        }
        GrayNode(*btOffAll, runes.empty());
    }

    void Choose(int place) {
        script::Value present;
        if (runes.contains(place))
            present =
                script::Table::New({{"dataId", -1}, {"new", 0}, {"stack", 1}, {"tmplId", runes[place]}});
        const auto isFree = Callback([inlaid = runes](CallArgs rune) -> script::Value {
            return std::ranges::none_of(
                inlaid, [id = rune[0]["id"].Int()](const auto& entry) { return entry.second == id; });
        });
        const auto choose = Callback(WeakCallback([this, place](CallArgs picked) {
            if (picked[0]["dataId"].Int() == -1)
                offRune(picked[0]["tmplId"].Int());
            else
                equipRune(picked[0]["tmplId"].Int(), place);
        }));
        OpenFeatureWith(
            "bag.uitreasureselect",
            TreasureChoice{.runes = true, .current = present, .choose = choose, .filter = isFree});
    }

    void equipRune(int64_t rune, int place) {
        AskServer(*this, request::Equip_SymbolInlay{.equipId = artifact, .rune = rune, .pos = place},
                  [] { FloatMsg("镶嵌成功", true); });
    }
    void offRune(int64_t rune) {  // 0 removes all runes
        if (runes.empty()) return;
        AskServer(*this, request::Equip_SymbolRemove{.equipId = artifact, .rune = rune});
    }
};

const ViewClass treasureAddruneView{"bag.uitreasureaddrune",
                                    {.layout = "ui/treasure/treasure_addrune.csb", .popup = true},
                                    Make<UITreasureAddrune>};

}  // namespace

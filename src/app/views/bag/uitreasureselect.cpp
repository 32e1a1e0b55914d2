#include "app/views/bag/uitreasureselect.h"

#include "app/controls/app.h"
#include "app/controls/binding.h"
#include "app/controls/popup.h"
#include "app/controls/portraitutil.h"
#include "app/controls/qualityutil.h"
#include "app/controls/tableviewutil.h"
#include "app/views/bag/equipstars.h"
#include "app/views/bag/equiptexts.h"
#include "app/views/bag/runetexts.h"
#include "app/views/base/itemwidgets.h"
#include "config/equipment.h"
#include "engine/button.h"
#include "engine/text.h"
#include "rules/economy/artifacts.h"
#include "rules/economy/itemmanager.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {

enum Kind { Artifact = 1, Rune };
constexpr int64_t runeType = ItemManager::Tp_EquipFuwen,
                  inlaid = -1;  // dataId of the entry for the rune that is already in the artifact

class UITreasureSelectNode final : public ViewBase {
    Member<Node> ndIcon{*this, "ndIcon"}, imgQuality{*this, "imgQuality"}, imgSelect{*this, "imgSelect"},
        imgWorn{*this, "imgWorn"}, imgNew{*this, "imgNew"}, lbAmt{*this, "lbAmt"};
    EquipStars stars{*this};

  public:
    void Update(const script::Value& entry, bool selected) {
        SetIcon(*ndIcon, "item/" + entry["icon"].Text(), {.async = false});
        SetQuality(*imgQuality, entry["quality"].Int());
        imgWorn->SetVisible(entry["heroId"].Int() != 0);
        imgNew->SetVisible(false);
        lbAmt->SetVisible(false);
        imgSelect->SetVisible(selected);
        stars.Show(entry["star"].Int(), entry["maxstar"].Int());
    }
};

// Popup for selecting an artifact or a rune from the bag.
class UITreasureSelect final : public ViewBase {
    Member<Node> lyList{*this, "lyList"}, ndDetail{*this, "ndDetail"}, ndIcon{*this, "ndIcon"},
        imgQuality{*this, "imgQuality"}, lbRunes{*this, "lbRunes"};
    Member<engine::Text> lbName{*this, "lbName"};
    Members<RichText> lbAttr{*this, "lbAttr"}, lbRuneAttr{*this, "lbRuneAttr"};
    Member<Button> btSelect{*this, "btSelect"};
    EquipStars stars{*this};
    std::shared_ptr<ListView> list;
    int64_t kind = Artifact, hero = 0;
    script::Value shown;

    void onCreate(CallArgs args) override {  // see TreasureChoice; args[2]: dataIds to exclude
        kind = args[0].Int(Artifact);
        hero = args[4]["dataId"].Int();
        const ListRows rows = SelectableArtifacts(args[1], args[2].AsTable(), args[5].AsFunction());
        const int64_t wanted = args[1]["dataId"].Int();
        if (!args[1].IsNil())
            // Shows the current artifact even if the list excludes it, because a hero can wear one that no
            // longer suits them.
            shown = WithTemplate(args[1]);
        for (const script::Value& row : rows)
            if (shown.IsNil() || row["dataId"].Int() == wanted) shown = row;
        list = AddList(*lyList, {.viewName = "bag.uitreasureselectnode",
                                 .cellSize = {110, 110},
                                 .update =
                                     [this](UITreasureSelectNode& cell, const script::Value& entry) {
                                         cell.Update(entry, entry["dataId"] == shown["dataId"]);
                                     },
                                 .touched =
                                     [this](const script::Value& entry) {
                                         shown = entry;
                                         onUpdateRightInfo();
                                         list->Reload();
                                     },
                                 .grid = true});
        list->UpdateData(rows);
        onUpdateRightInfo();
        btSelect->OnClick([this, choose = args[3].AsFunction()] {
            const script::Value chosen = shown;
            CloseSecondaryView(*this);
            if (choose && !chosen.IsNil()) choose(chosen);
        });
    }

    script::Table TemplateOf(const script::Value& entry) const {
        const int64_t id = entry["tmplId"].Int();
        if (kind == Artifact) return Items().GetEquipTemplate(id);
        return Items().GetItemTemplate(id);
    }
    script::Value WithTemplate(const script::Value& entry) const {
        return MergeInfo({entry, TemplateOf(entry)});
    }

    ListRows SelectableArtifacts(const script::Value& first, const script::Table& excluded,
                                 const script::Function& filter) const {
        std::vector<std::pair<std::pair<bool, int64_t>, script::Value>> found;
        for (const RecordPtr& record : AllRecords(kind == Artifact ? "equip" : "item")) {
            const config::equipment tmpl = TemplateOf(record);
            if (!tmpl || tmpl.type() != (kind == Artifact ? treasureType : runeType)) continue;
            if (excluded && excluded.Has(record->dataId())) continue;
            const script::Value entry = MergeInfo({record, tmpl});
            if (filter && !filter(kind == Artifact ? entry : script::Value(tmpl)).IsTrue()) continue;
            const int64_t wearer = kind == Artifact ? record->Int("heroId") : 0;
            if (wearer && wearer != hero) continue;
            found.push_back({{wearer == 0, kind == Artifact ? tmpl.sortid() : record->dataId()}, entry});
        }
        std::stable_sort(found.begin(), found.end(),
                         [](const auto& a, const auto& b) { return a.first < b.first; });
        ListRows rows;
        if (kind == Rune && first["dataId"].Int() == inlaid) rows.push_back(WithTemplate(first));
        for (const auto& [order, entry] : found) rows.push_back(entry);
        return rows;
    }

    void onUpdateRightInfo() {
        ndDetail->SetVisible(!shown.IsNil());
        btSelect->SetVisible(!shown.IsNil());
        if (shown.IsNil()) return;
        SetPiece(shown, *ndIcon, *lbName, *imgQuality);
        stars.Show(shown["star"].Int(), shown["maxstar"].Int());
        if (kind == Rune) {
            btSelect->SetTitle(GetDesc(shown["dataId"].Int() == inlaid ? "卸  下" : "选  择"));
            ShowLines(lbAttr, RuneTexts(shown["tmplId"].Int()));
            ShowLines(lbRuneAttr, {});
            return lbRunes->SetVisible(false);
        }
        const bool isWorn = hero && shown["heroId"].Int() == hero;
        btSelect->SetTitle(GetDesc(isWorn ? "卸  下" : hero ? "装  备" : "选  择"));
        ShowLines(lbAttr, AttributeTexts(shown["baseAttr"].AsTable(), AttributeText));
        const std::vector<std::string> runes = InlaidRuneTexts(shown["dataId"].Int());
        lbRunes->SetVisible(!runes.empty());
        ShowLines(lbRuneAttr, runes);
    }
};

const ViewClass treasureSelectView{"bag.uitreasureselect",
                                   {.layout = "ui/treasure/treasure_equip.csb", .popup = true},
                                   Make<UITreasureSelect>};
const ViewClass treasureSelectNodeView{"bag.uitreasureselectnode",
                                       {.layout = "ui/treasure/treasure_equip_node.csb"},
                                       Make<UITreasureSelectNode>};

}  // namespace

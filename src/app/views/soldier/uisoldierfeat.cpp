#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/layoutlook.h"
#include "app/controls/portraitutil.h"
#include "app/controls/signalcolors.h"
#include "app/controls/tableviewutil.h"
#include "app/views/soldier/soldierentry.h"
#include "app/views/soldier/uitinysoldierskill.h"
#include "rules/tables/localization.h"

using namespace engine;
using script::Table;
using script::Value;

namespace {

// Shows what each star of a soldier type gives: a percentage of an attribute, and skills.
class UISoldierFeat final : public ViewBase {
    struct Feat : Scope {
        Member<Node> featBg{*this, "featBg"}, nodeIcon{*this, "nodeIcon"};
        Member<Text> featDesc{*this, "featDesc"};
    };
    Members<Feat> soldierFeat{*this, "soldierFeat"};
    Member<Node> nodeSkillTable{*this, "nodeSkillTable"};
    Value soldier;
    std::shared_ptr<ListView> skills;

    void onCreate(CallArgs args) override {  // args: the soldier's record
        constexpr Size size{539, 250};
        soldier = MergeInfo({args[0], TemplateOf(args[0])});
        skills = New<ListView>(EnsureSize(*nodeSkillTable, size));
        FillArea(*nodeSkillTable, skills);
        skills->Setup(
            {.viewName = "soldier.uitinysoldierskill",
             .sizeOf = [this](const Value& row,
                              int) { return UITinySoldierSkill::CaculateSize(soldier, row.AsTable()); },
             .update =
                 [this](UITinySoldierSkill& cell, const script::Table& row, int index) {
                     bool isLast = index + 1 == static_cast<int>(skills->Rows().size());
                     cell.Show(soldier, row, isLast);
                 }});
        onUpdate();
    }

    void onUpdate() {
        const KeepCurrent kept(*this, [this] { onUpdate(); });
        auto tmpl = TemplateOf(soldier);
        const Table feats = tmpl.feats();
        for (int star = 1; star <= soldierFeat.Count(); ++star) {
            const std::vector<script::Entry> feat = feats.Sub(star).Entries();
            soldierFeat[star].Root().SetVisible(!feat.empty());
            if (!feat.empty()) ShowFeat(soldierFeat[star], star, feat.front());
        }
        std::map<int64_t, Value> byStar;
        for (const script::Entry& entry : tmpl.skills().Entries())
            if (int64_t star = entry.key.Int(); star > 0)
                if (Table skill = SkillAt(entry.value.AsTable(), soldier["star"].Int()))
                    byStar[star] = Table::New({{"star", star}, {"skInfo", skill}});
        ListRows rows;
        for (const auto& [star, row] : byStar) rows.push_back(row);
        skills->UpdateData(std::move(rows));
    }

    void ShowFeat(Feat& row, int star, const script::Entry& feat) {
        constexpr Color white{255, 255, 255};
        std::string key = feat.key.Text();
        bool active = soldier["star"].Int() >= star;
        SetIcon(*row.nodeIcon, "feat/" + key + "_b");
        GrayNode(*row.featBg, !active);
        row.featDesc->SetSignalColor(active ? white : lackingColor);
        row.featDesc->SetText(active ? GetDesc("{1}+{2}%", GetDesc(key), feat.value.Int() / 10)
                                     : GetDesc("{1}星激活", star));
    }
};

const ViewClass soldierFeatView{
    "soldier.uisoldierfeat", {.layout = "ui/soldier/solider_single_skill.csb"}, Make<UISoldierFeat>};

}  // namespace

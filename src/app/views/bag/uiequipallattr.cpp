#include "app/controls/app.h"
#include "app/controls/binding.h"
#include "app/controls/specialinits.h"
#include "app/controls/tableviewutil.h"
#include "config/equipment.h"
#include "engine/richtext.h"
#include "rules/economy/itemmanager.h"

using namespace engine;

namespace {

// Lists the extra attributes that a piece of equipment can get.
class UIEquipAllAttr final : public ViewBase {
    Member<Node> lyList{*this, "lyList"};

    void onCreate(CallArgs args) override {  // the equipment's template
        auto list = AddList(
            *lyList, {.make =
                          [] {
                              return AppStatic->createView("base.view.uiemptyview",
                                                           "ui/hero/hero_clear_rare_node.csb");
                          },
                      .update = [](ViewBase& cell,
                                   const config::attributechance& row) { FillAttributeRow(cell, row); }});
        const config::equipment tmpl = args[0].AsTable();
        const auto rows =
            Items().GetEquipRandExAttrDescTemplate(tmpl.grade(), tmpl.star(), tmpl.quality(), tmpl.type());
        list->UpdateData({rows.begin(), rows.end()});
    }

    static void FillAttributeRow(ViewBase& cell, const config::attributechance& row) {
        SetLocalString(cell.Part<engine::Text>("lbName"), row.name());
        cell.Part<RichText>("lbNormal").SetText(row.normalDesc());
        cell.Part<RichText>("lbLucky").SetText(row.luckyDesc());
        SetStar(cell.Part("ndStar"), row.star());
    }
};

const ViewClass equipAllAttrView{
    "bag.uiequipallattr", {.layout = "ui/hero/hero_clear_rare.csb", .popup = true}, Make<UIEquipAllAttr>};

}  // namespace

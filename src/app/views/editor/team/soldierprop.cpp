#include "app/models/editor/soldiereditor.h"
#include "app/models/editor/teameditor.h"
#include "app/views/editor/propertyrow.h"
#include "app/views/editor/viewconfig.h"
#include "packages/mvc/viewbase.h"

using viewconfig::listHeight;
using viewconfig::sideWidth;

namespace {

const TemplateDefine fields{RecordChoiceField(ListOf<SoldierEditor>, "id", false),
                            {.name = "count"},
                            {.name = "level"},
                            {.name = "star"}};

// The fields of the stack on the selected slot.
class SoldierProperty final : public ViewBase {
    TeamEditor& teameditor = GetManager<TeamEditor>();
    PropertyColumn rows{*this, NOTIFY_TAG::EDITOR_TEAM_DATA_CHANGE};

    void onCreate(CallArgs) override {
        AddBackground(*this, {0, 0, sideWidth, listHeight});
        rows.Make(fields, {0, listHeight}, sideWidth);
        AddTextButton(*this, "add", {sideWidth / 2, 30}, [this] { teameditor.AddSoldier(); });
        auto show = [this] { rows.Show(teameditor.GetCurSelectSoldier()); };
        ListenEditor(*this,
                     {NOTIFY_TAG::EDITOR_TEAM_SELECT_CHANGE, NOTIFY_TAG::EDITOR_TEAM_POS_SELECT_CHANGE,
                      NOTIFY_TAG::EDITOR_TEAM_DATA_CHANGE},
                     show);
        show();
    }
};

const ViewClass soldierPropertyView{"editor.team.soldierprop", {}, Make<SoldierProperty>};

}  // namespace

#include "app/controls/app.h"
#include "app/models/editor/mapeditor.h"
#include "app/views/editor/viewconfig.h"
#include "engine/panel.h"

using namespace engine;

namespace {

constexpr Size pageSize{1136, 640 * 8 / 9.f};  // the screen without the editor's tabs
constexpr float boardWidth = pageSize.width * 0.75f;
constexpr Size battleScreen{960, 640};  // the board's origin is at its centre

// The selected board, with the list of boards, the board's fields and the selected tile's fields beside it.
class MapEditView final : public ViewBase {
    void onCreate(CallArgs) override {
        SetAnchor({0, 0});
        SetSize(pageSize);
        AddBackground(*this, {0, 0, pageSize.width, pageSize.height}, viewconfig::boardPageColor);
        auto board = New<Panel>();  // clips the background, which is wider than the available space
        board->SetAnchor({0, 0});
        board->SetSize({boardWidth, pageSize.height});
        board->SetClipping(true);
        AddChild(board);
        ViewPtr map = AppStatic->createView("editor.map.mapview");
        map->SetPosition(boardWidth / 2, pageSize.height / 2);
        map->SetScale(boardWidth / battleScreen.width, pageSize.height / battleScreen.height);
        board->AddChild(map);

        ViewPtr tab = AppStatic->createView("editor.map.propertytab");
        tab->SetAnchor({0, 0});
        tab->SetPosition(boardWidth, 0);
        tab->SetScale((pageSize.width - boardWidth) / viewconfig::sideWidth);
        AddChild(tab);
        AddTextButton(*this, "save", {boardWidth / 2, pageSize.height - viewconfig::TabSize.height / 2},
                      [] { GetManager<MapEditor>().Save(); });
    }
};

const ViewClass mapEditView{"editor.map.mapeditview", {.autoLayout = true}, Make<MapEditView>};

}  // namespace

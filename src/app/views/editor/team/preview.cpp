#include "app/models/editor/soldiereditor.h"
#include "app/models/editor/teameditor.h"
#include "app/views/combat/soldiersprite.h"
#include "app/views/editor/viewconfig.h"
#include "base/files.h"
#include "battle/map.h"
#include "engine/shapes.h"
#include "engine/touch.h"
#include "packages/mvc/viewbase.h"

using namespace engine;

namespace {

constexpr Color plain{120, 120, 120, 120}, chosen{120, 120, 179, 120}, edge{0, 0, 0, 128};

// The start slots of the attacking side, on a board of 9 columns and 5 rows, with the team's stacks. A tap
// selects one of the first five slots. Dragging moves a stack or swaps two stacks.
class PreView final : public ViewBase {
    struct Slot {
        Vec2 centre;
        std::shared_ptr<Shapes> shape;
        NodePtr soldier;
    };
    TeamEditor& teameditor = GetManager<TeamEditor>();
    battle::Layout m_Layout{.size = {98, 79}, .origin = {-594, -297}};
    std::vector<Slot> m_tTiles;
    int touched = 0;  // the slot where the touch began; 0: none
    bool dragging = false;

    void onCreate(CallArgs) override {
        for (const battle::OffsetCoord& place : battle::MAP_INIT_POS) {
            battle::Hex hex = battle::roffset_to_cube(battle::EVEN, place);
            m_tTiles.push_back({hex_to_pixel(m_Layout, hex), New<Shapes>(), nullptr});
            AddChild(m_tTiles.back().shape);
        }
        ListenEditor(*this,
                     {NOTIFY_TAG::EDITOR_TEAM_DATA_CHANGE, NOTIFY_TAG::EDITOR_TEAM_POS_SELECT_CHANGE,
                      NOTIFY_TAG::EDITOR_TEAM_SELECT_CHANGE},
                     [this] { Redraw(); });
        TouchListener listener;
        listener.swallow = false;
        listener.began = [this](const Touch& touch) {
            if (touched > 0 || !teameditor.list.Selected()) return false;  // another touch is in progress
            touched = SlotNumberAt(touch);
            return touched > 0;
        };
        listener.moved = [this](const Touch& touch) {
            const NodePtr& soldier = SlotByNumber(touched).soldier;
            if (!soldier) return;
            dragging = true;
            soldier->SetPosition(ToLocal(touch.position));
        };
        listener.ended = [this](const Touch& touch) {
            int from = std::exchange(touched, 0);
            if (!std::exchange(dragging, false)) {
                teameditor.ChangeSelPos(from);
            } else if (int to = SlotNumberAt(touch); to > 0 && to != from) {
                teameditor.MoveSoldierPos(from, to);
            } else {
                Redraw();
            }
            return false;
        };
        listener.cancelled = [this](const Touch&) {
            touched = 0;
            dragging = false;
            Redraw();
        };
        ListenTouch(std::move(listener));
        Redraw();
    }

    Slot& SlotByNumber(int slot) { return m_tTiles[static_cast<size_t>(slot - 1)]; }

    int SlotNumberAt(const Touch& touch) const {
        auto place = battle::roffset_from_cube(battle::EVEN, pixel_to_hex(m_Layout, ToLocal(touch.position)));
        auto found = std::find(battle::MAP_INIT_POS.begin(), battle::MAP_INIT_POS.end(), place);
        return found == battle::MAP_INIT_POS.end()
                   ? 0
                   : static_cast<int>(found - battle::MAP_INIT_POS.begin()) + 1;
    }

    void Redraw() {
        std::vector<Vec2> corners;
        for (int corner = 1; corner <= 6; ++corner)
            corners.push_back(battle::hex_corner_offset(m_Layout, corner));
        for (int slot = 1; slot <= static_cast<int>(m_tTiles.size()); ++slot) {
            Slot& tile = SlotByNumber(slot);
            if (tile.soldier) tile.soldier->RemoveFromParent();
            tile.soldier = nullptr;
            tile.shape->SetPosition(tile.centre);
            tile.shape->Clear();
            tile.shape->AddPolygon(corners, slot == teameditor.m_nSelPos ? chosen : plain, 1, edge);
        }
        script::Table team = teameditor.list.Selected();
        if (!team || !team.Sub("soldiers")) return;
        for (const auto& [place, stack] : team.Sub("soldiers").Entries()) {
            int64_t slot = stack["initpos"].Int(), id = stack["id"].Int();
            if (id <= 0 || slot < 1 || slot > static_cast<int64_t>(m_tTiles.size())) continue;
            Slot& tile = SlotByNumber(static_cast<int>(slot));
            tile.soldier = MakeFigure(id);
            tile.soldier->SetPosition(tile.centre);
            AddChild(tile.soldier, 1);
        }
    }

    // Returns the figure of a soldier type, or its number as text if the type has no skeleton.
    static NodePtr MakeFigure(int64_t id) {
        const TemplateList* soldiers = ReadableList<SoldierEditor>();
        script::Table soldier = soldiers ? soldiers->Find(static_cast<double>(id)) : script::Table();
        int64_t resid = soldier ? soldier.Int("resid", id) : id;
        if (!base::TheFiles().Exists("skeleton/soldier/" + std::to_string(resid) + "/skeleton.json"))
            return New<engine::Text>(std::to_string(id), 44);
        auto sprite = New<SoldierSprite>(static_cast<int>(resid));
        sprite->ShowSkeleton(false);
        return sprite;
    }
};

const ViewClass preView{
    "editor.team.preview",
    {.resources = {{"spritesheets/uicombat", "spritesheet", "spritesheets/uicombat.plist"}},
     .loadDirect = true},
    Make<PreView>};

}  // namespace

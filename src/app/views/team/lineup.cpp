#include "app/views/team/lineup.h"

#include "app/controls/portraitutil.h"
#include "app/views/combat/herowalk.h"
#include "battle/startslot.h"
#include "config/heroes.h"
#include "engine/clipping.h"
#include "engine/palette.h"
#include "engine/shapes.h"
#include "record/army.h"
#include "rules/army/soldiermanager.h"
#include "rules/hero/heromanager.h"

using namespace engine;

namespace {

const battle::Layout board{.size = {28, 28}, .origin = {61, -126}};
constexpr Vec2 heroPlace{-46, -40};
constexpr float headSize = 0.6f, heroSize = 0.88f;

std::shared_ptr<Shapes> MakeTile(const char* fill, const char* edge) {
    std::vector<Vec2> corners;
    for (int corner = 1; corner <= 6; ++corner) corners.push_back(battle::hex_corner_offset(board, corner));
    auto tile = New<Shapes>();
    tile->AddPolygon(corners, fill ? PaletteColor(fill) : Color{0, 0, 0, 0}, 2, PaletteColor(edge));
    return tile;
}

}  // namespace

Lineup::Lineup() {
    for (const battle::OffsetCoord& place : battle::MAP_INIT_POS) {
        const Vec2 centre = battle::hex_to_pixel(board, battle::roffset_to_cube(battle::EVEN, place));
        if (stacks_.size() < Formation::places) {  // as many slots as a team has places
            const NodePtr tile = MakeTile("steel", "iron");
            tile->SetPosition(centre);
            AddChild(tile);
        }
        auto head = New<Node>();
        head->SetScale(headSize);
        auto cut = New<ClippingNode>(MakeTile("white", "white"));
        cut->AddChild(head);
        auto stack = New<Node>();
        stack->SetPosition(centre);
        stack->AddChild(cut);
        stack->AddChild(MakeTile(nullptr, "sky"));
        AddChild(stack, 1);
        stacks_.push_back({stack, head});
    }
    hero_ = New<Node>();
    hero_->SetPosition(heroPlace);
    hero_->SetScale(heroSize);
    AddChild(hero_);
}

std::map<int, int64_t> StartSlots(const Formation::Troops& troops) {
    std::map<int, int64_t> types;
    for (const auto& [place, troop] : troops) {
        if (troop.amount <= 0) continue;
        const int64_t type = troop.kind.tmplId, wanted = Soldiers().GetSoldierTemplate(type).initpos();
        types[battle::FindFreeStartSlot(static_cast<int>(wanted),
                                        [&](int slot) { return !types.contains(slot); })] = type;
    }
    return types;
}

void Lineup::Show(const Formation::Troops& troops, const PtrTo<record::hero>& hero) {
    const std::map<int, int64_t> types = StartSlots(troops);
    for (int slot = 1; slot <= static_cast<int>(stacks_.size()); ++slot) {
        const Stack& stack = stacks_[static_cast<size_t>(slot - 1)];
        const auto type = types.find(slot);
        stack.node->SetVisible(type != types.end());
        if (type != types.end())
            SetIcon(*stack.head, "head/" + Soldiers().GetSoldierTemplate(type->second).resid());
    }
    SetSkeletonAnima(*hero_, hero ? HeroSkeletonFolder(Heroes().GetHeroTemplate(hero->tmplId())) : "",
                     "StandRight");
}

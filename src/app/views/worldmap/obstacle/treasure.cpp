#include "app/views/worldmap/obstacle/treasure.h"

#include "app/controls/askserver.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/screenturn.h"
#include "app/controls/scriptmodule.h"
#include "app/views/base/animationutil.h"
#include "app/views/base/features.h"
#include "app/views/worldmap/groundlayer.h"
#include "app/views/worldmap/mapscene.h"
#include "app/views/worldmap/playernode.h"
#include "base/log.h"
#include "config/lands.h"
#include "engine/particles.h"
#include "engine/touch.h"
#include "message/lands.h"
#include "rules/tables/config.h"
#include "rules/world/mapmanager.h"
#include "rules/world/treasurebits.h"
#include "script/bind.h"

using namespace engine;

namespace {

enum Style { Choose = 1, Agree = 2 };  // with any other style the player gets everything at once
// `drop` may be a table or a record.
const ScriptModule treasureModule{
    "Treasure",
    {{"AnimaTreasure",
      script::Method<[](const script::Value& drop, const Node& from, const script::Value& keepsBar) {
          AnimaTreasure(Drop(drop["droptype"].Int(), drop["dropparam"].Int(), drop["dropamount"].Number()),
                        from, keepsBar.IsNil());
      }>},
     {"TakeTreasure", script::Method<&Treasure::TakeTreasure, 0>}}};

constexpr const char *chooseView = "worldmap.ui.uitreasurechoose",
                     *confirmView = "worldmap.ui.uitreasureconfirm";

DropList Rewards(const config::chest& row) {
    DropList rewards;
    for (int i = 1;; ++i) {
        const std::string number = std::to_string(i);
        const int64_t type = row.Int("droptype" + number);
        if (type == 0) return rewards;
        rewards.emplace_back(type, row.Int("dropparam" + number), row.Number("dropamount" + number));
    }
}

}  // namespace

Treasure::Treasure(GroundLayer& ground, int64_t id, const TreasureEntry& entry)
    : ground_(ground), id_(id), sprite_(New<Image>(entry.image)) {
    constexpr float tapDistance = 10;
    sprite_->SetAnchor({0, 0});
    AddChild(sprite_);
    auto glitter = New<Particles>("particles/treasure.plist");
    glitter->SetPosition(sprite_->GetSize().width / 2, sprite_->GetSize().height / 2);
    AddChild(glitter, 1);
    auto isTap = std::make_shared<bool>(false);
    ListenTouch(
        {[this, isTap](const Touch& touch) { return *isTap = sprite_->ContainsPoint(touch.position); },
         [isTap](const Touch& touch) {
             if (touch.position.Distance(touch.start) > tapDistance) *isTap = false;
         },
         [this, isTap](const Touch&) {
             if (std::exchange(*isTap, false) && !ground_.scene.Camera().m_bTouchMoved) WalkToTreasure();
             return false;
         }});
}

void Treasure::WalkToTreasure() {
    constexpr float before = 25, reach = 64;
    const Vec2 target = Position() + Vec2{sprite_->GetSize().width / 2, before};
    const auto arrived = ground_.WeakCallback([&ground = ground_, id = id_, target] {
        const bool isThere = TreasureBoxId(id).IsThere();
        if (isThere && ground.sprPlayer->Position().Distance(target) <= reach) Open(ground, id);
    });
    ground_.movePlayerTo(target, arrived, "TapObj");
}

// Gives the player the rewards of a box, after a question if the box has one. Static, since the box's node
// may be gone when the marker arrives.
void Treasure::Open(GroundLayer& ground, int64_t id) {
    const config::chest row = Config<config::chest>(id);
    if (!row) return printMismatch("can't find treasure box %d", id);
    const DropList rewards = Rewards(row);
    auto showGain = ground.WeakCallback([&ground, id, rewards](int64_t choice) {
        if (const auto box = ground.m_tTreasure.find(std::to_string(id)); box != ground.m_tTreasure.end())
            for (size_t i = 0; i < rewards.size(); ++i)
                if (choice == 0 || choice == static_cast<int64_t>(i + 1))
                    AnimaTreasure(rewards[i], *box->second->sprite_);
    });
    auto take = [showGain, id](int64_t choice) {
        showGain(choice);
        TakeTreasure(id, choice);
    };
    const auto style = row.style();
    if (style != Agree && (style != Choose || rewards.size() < 2)) return take(0);
    if (ground.goal.HasPendingStage()) return;  // the player has chosen another target
    // Waits, since the player may have opened something during the walk.
    ShowWhenScreenIsFree(ScreenPriority::News, ground, ground.goal.SetNextStage([=] {
        if (style == Choose) {
            OpenFeature(
                chooseView, ToValue(rewards), [take](CallArgs args) { take(args[0].Int()); },
                Maps().TreasureDesc(style));
        } else {
            script::Table list = script::Table::New();
            for (const Drop& drop : rewards)
                list.Append(script::Table::New(
                    {{"droptype", drop.type}, {"dropparam", drop.param}, {"dropamount", drop.amount}}));
            OpenFeature(confirmView, row, list, [take] { take(0); });
        }
    }));
}

void Treasure::TakeTreasure(int64_t id, int64_t choice) {
    TellServer(request::Map_CollectTreasureBox{.tmplId = id, .choice = choice});
    TreasureBoxId(id).SetTaken();
}

void AnimaTreasure(const Drop& drop, const Node& from, bool feedsBar) {
    const Vec2 start = from.ToWorld({from.GetSize().width / 2, from.GetSize().height / 2});
    const auto amount = static_cast<int64_t>(drop.amount);
    switch (GetRootDropType(drop.type)) {
        case DROP_TYPE::Currency:
            return ResourceGet(static_cast<int>(drop.param), amount, start, {}, feedsBar);
        case DROP_TYPE::PlayerXP: return PlayerXPGet(amount, start);
        case DROP_TYPE::Item: return ItemGet(drop.param, amount, start);
        case DROP_TYPE::TeamHeroXP: return TeamHeroXPGet(amount, start);
        default: break;
    }
}

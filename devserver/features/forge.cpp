// Forging equipment in the smithy.
#include "config/equipment.h"
#include "devserver/economy.h"
#include "devserver/server.h"
#include "message/smithy.h"
#include "record/goods.h"
#include "record/player.h"
#include "rules/economy/artifacts.h"
#include "rules/economy/forgemanager.h"
#include "rules/economy/itemmanager.h"
#include "rules/tables/logicglobaldef.h"

namespace dev {
namespace {

// Turns a plain piece into the one on the drawing.
void UpgradePiece(Lord& lord, int64_t pieceId, int64_t drawing) {
    auto& piece = FindFinishedPiece(lord, pieceId);
    RequireNoPendingReroll(lord, piece);
    const config::item item = Items().GetItemTemplate(drawing);
    const config::drawing chart = item ? Items().GetEquipChartTemplate(item.param()) : nullptr;
    Require(CanConvertWith(piece, chart), "材料不符");
    CostList costs = ReadCosts(chart.cost());
    costs.push_back({DROP_TYPE::Item, drawing, 1});
    Pay(lord, costs);
    piece.Set({.tmplId = chart.equipTmplId()});
    RollExtraAttributes(lord, piece);
}

bool RollChance(Lord& lord, int64_t thousandths) { return lord.realm().RandomBelow(1000) < thousandths; }

// The id of a random weapon, helmet, armour or boots. With luck it belongs to a set; otherwise it is plain
// and has up to two stars.
int64_t RollForgedPiece(Lord& lord, const config::forging& row, const config::forginghours& bonus) {
    const int64_t kind = 1 + lord.realm().RandomBelow(4), grade = row.quality();
    const std::vector<config::setpiece> suits = Items().GetRandSuitList(grade, kind);
    if (!suits.empty() && RollChance(lord, row.set() + bonus.set()))
        return lord.realm().RandomOf(suits).tmplId();
    const script::Table chances = row.stars();
    const int64_t lot = lord.realm().RandomBelow(1000), one = chances.Int(1), two = chances.Int(2),
                  stars = lot < two         ? 2
                          : lot < two + one ? 1
                                            : 0;
    return kind * 1000000 + grade * 10000 + stars * 1000 + 1;
}

const OnRequest build{[](Lord& lord, const request::Equip_Build& request) {
    if (!request.place) return UpgradePiece(lord, request.from, request.drawing);
    const int64_t recipe = request.from, place = *request.place;
    const config::forging row = Forge().GetForgeTemplate(recipe);
    Require(row && Forge().CheckAvailable(recipe), "铁匠铺等级不足");
    Require(place >= 1 && place <= lord.FindOrThrow<record::player>().forgepos(), "打造位未开启");
    Require(!lord.FindOne<record::equip>({.forgePos = place}), "打造位已占用");
    Pay(lord, ReadCosts(row.generalforege()));
    const ForgeManager::CurrentBonus hour = Forge().getCurrentUp();
    const script::Table saved =
        LogicGlobalDef.List("War_Forege_buildlvReduceTime").Sub(Forge().GetCurSmithLevel());
    const int64_t share = hour.row ? hour.row.time(1000) : 1000,
                  seconds = row.time() * (100 - (saved ? saved.Int(recipe) : 0)) * share / 100000;
    auto& piece = GiveEquipment(lord, RollForgedPiece(lord, row, hour.row));
    piece.Set({.forgeEndtime = lord.Now() + seconds, .forgePos = place, .new_ = 0});
}};

record::equip& FindForgedPiece(Lord& lord, int64_t id) {
    auto& piece = lord.FindOrThrow<record::equip>({.dataId = id});
    Require(piece.forgeEndtime() > 0, "装备不在打造中");
    return piece;
}

void ReleasePiece(record::equip& piece) { piece.Set({.forgeEndtime = 0, .forgePos = 0, .new_ = 1}); }

const OnRequest speed{[](Lord& lord, const request::Equip_Build_Speed& request) {
    auto& piece = FindForgedPiece(lord, request.equipId);
    PayGold(lord, ForgeManager::GetSpeedUpGold(piece.forgeEndtime() - lord.Now()));
    ReleasePiece(piece);
}};

const OnRequest collect{[](Lord& lord, const request::Equip_Build_Get& request) {
    auto& piece = FindForgedPiece(lord, request.equipId);
    Require(piece.forgeEndtime() <= lord.Now(), "打造尚未完成");
    ReleasePiece(piece);
}};

const OnRequest open{[](Lord& lord, const request::Equip_Build_OpenForgePos&) {
    auto& player = lord.FindOrThrow<record::player>();
    const int64_t places = player.forgepos();
    Require(places < LogicGlobalDef.List("War_Forege_SloxOpen").Length(), "打造位已全部开启");
    PayGold(lord, ForgeManager::GetOpenPosGold(places));
    player.Add({.forgepos = 1});
}};

}  // namespace
}  // namespace dev

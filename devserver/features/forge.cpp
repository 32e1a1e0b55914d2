// Equipment is forged in the smithy's places.
#include "devserver/economy.h"
#include "native/msgtag.h"
#include "rules/city/citymgr.h"
#include "rules/economy/forgemanager.h"
#include "rules/economy/itemmanager.h"
#include "rules/tables/logicglobaldef.h"

namespace dev {
namespace {

constexpr int64_t kinds = 4, secondsByQuality = 900;

// A plain piece becomes what the drawing tells of.
void Upgrade(Lord& lord, const TqrNetMsg& request, int64_t pieceId, int64_t drawing) {
    Row& piece = lord.Must("equip", {{"dataId", pieceId}});
    const script::Table item = Items().GetItemTemplate(drawing),
                        chart = item ? Items().GetEquipChartTemplate(item.Int("param")) : script::Table();
    Need(chart && Items().GetEquipTemplate(piece.Int("tmplId")).Int("chartKey") == chart.Int("chartKey"),
         "材料不符");
    CostList costs = ReadCosts(chart.Sub("cost"));
    costs.push_back({4, drawing, 1});
    Pay(lord, costs);
    piece.Set("tmplId", chart.Int("equipTmplId"));
    lord.Reply(request, "");
}

const On build{
    MSG_TAG::Equip_Build, [](Lord& lord, const TqrNetMsg& request) {
        World& world = lord;
        int64_t recipe = request.ReadLLong(), drawing = request.ReadLLong();
        if (request.AtEnd()) return Upgrade(lord, request, recipe, drawing);
        int64_t place = request.ReadLLong(), smith = LevelOfFunc(world, CityMgr::BuildingFunc_Blacksmith);
        script::Table row = Forge().GetForgeTemplate(recipe);
        Need(row && row.Int("smithlevel") <= smith, "铁匠铺等级不足");
        Need(place >= 1 && place <= world.Must("player").Int("forgepos"), "打造位未开启");
        for (Row* piece : world.All("equip", {{"forgePos", place}}))
            Need(piece->Int("forgeEndtime") == 0, "打造位已占用");
        Pay(lord, ReadCosts(row.Sub("generalforege")));
        int64_t quality = row.Int("quality"),
                kind = static_cast<int64_t>(world.All("equip").size()) % kinds + 1;
        script::Table saved = LogicGlobalDef.List("War_Forege_buildlvReduceTime").Sub(smith);
        int64_t seconds = secondsByQuality * quality * (100 - (saved ? saved.Int(recipe) : 0)) / 100;
        world.Add("equip", {{"tmplId", kind * 1000000 + quality * 10000 + 1},
                            {"forgeEndtime", lord.Now() + seconds},
                            {"forgePos", place}});
        lord.Reply(request, "");
    }};

Row& Forged(Lord& lord, const TqrNetMsg& request) {
    Row& piece = lord.Must("equip", {{"dataId", request.ReadLLong()}});
    Need(piece.Int("forgeEndtime") > 0, "装备不在打造中");
    return piece;
}

void HandOver(Lord& lord, const TqrNetMsg& request, Row& piece) {
    piece.Set("forgeEndtime", 0);
    piece.Set("forgePos", 0);
    lord.Reply(request, "");
}

const On speed{MSG_TAG::Equip_Build_Speed, [](Lord& lord, const TqrNetMsg& request) {
                   Row& piece = Forged(lord, request);
                   PayGold(lord, ForgeManager::GetSpeedUpGold(piece.Int("forgeEndtime") - lord.Now()));
                   HandOver(lord, request, piece);
               }};

const On collect{MSG_TAG::Equip_Build_Get, [](Lord& lord, const TqrNetMsg& request) {
                     Row& piece = Forged(lord, request);
                     Need(piece.Int("forgeEndtime") <= lord.Now(), "打造尚未完成");
                     HandOver(lord, request, piece);
                 }};

const On open{MSG_TAG::Equip_Build_OpenForgePos, [](Lord& lord, const TqrNetMsg& request) {
                  Row& player = lord.Must("player");
                  int64_t places = player.Int("forgepos");
                  Need(places < LogicGlobalDef.List("War_Forege_SloxOpen").Length(), "打造位已全部开启");
                  PayGold(lord, ForgeManager::GetOpenPosGold(places));
                  player.Add("forgepos", 1);
                  lord.Reply(request, "");
              }};

}  // namespace
}  // namespace dev

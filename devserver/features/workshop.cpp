// What the workshop does beside the forge: melting down, suits, runes, drawings, and the vendor's syntheses.
#include "devserver/economy.h"
#include "native/msgtag.h"
#include "rules/economy/currencytypes.h"
#include "rules/economy/itemmanager.h"
#include "rules/economy/vendormgr.h"

namespace dev {
namespace {

constexpr int64_t itemType = 4;

Row& Piece(Lord& lord, int64_t id) { return lord.Must("equip", {{"dataId", id}}); }
script::Table Template(Row& piece) { return Items().GetEquipTemplate(piece.Int("tmplId")); }
void NeedFree(Row& piece) {
    Need(piece.Int("heroId") == 0 && piece.Int("forgeEndtime") == 0, "装备正在使用中");
}

const On meltMany{MSG_TAG::Equip_DissolveEx, [](Lord& lord, const TqrNetMsg& request) {
                      double iron = 0;
                      for (int left = request.ReadCount(); left > 0; --left) {
                          Row& piece = Piece(lord, request.ReadLLong());
                          NeedFree(piece);
                          iron += Template(piece).Number("dissolveIron");
                          RemovePiece(lord, piece);
                      }
                      Give(lord, {{DROP_TYPE::Currency, CURRENCY_TYPE::Iron, iron}});
                      lord.Reply(request, "");
                  }};

const On melt{MSG_TAG::Equip_Dissolve, [](Lord& lord, const TqrNetMsg& request) {
                  Row& piece = Piece(lord, request.ReadLLong());
                  NeedFree(piece);
                  Give(lord, ReadDrops(Template(piece).Sub("dissolveDropList")));
                  RemovePiece(lord, piece);
                  lord.Reply(request, "");
              }};

const On rollSuit{
    MSG_TAG::Equip_GradeRandTmpl, [](Lord& lord, const TqrNetMsg& request) {
        Row& piece = Piece(lord, request.ReadLLong());
        const script::Table tmpl = Template(piece), price = Items().GetRandSuitCost(tmpl.Int("grade"));
        const auto suits = Items().GetRandSuitList(tmpl.Int("grade"), tmpl.Int("type"));
        Need(price && !suits.empty(), "该装备不能重铸");
        Pay(lord, ReadNumberedCosts(price));
        piece.Set("randTmplId", suits[static_cast<size_t>(lord.realm().Lot(static_cast<int64_t>(suits.size())))].Int("tmplId"));
        lord.Reply(request, "");
    }};

const On decideSuit{MSG_TAG::Equip_AckRandTmpl, [](Lord& lord, const TqrNetMsg& request) {
                        Row& piece = Piece(lord, request.ReadLLong());
                        if (request.ReadLLong() == 1 && piece.Int("randTmplId"))
                            piece.Set("tmplId", piece.Int("randTmplId"));
                        piece.Set("randTmplId", 0);
                        lord.Reply(request, "");
                    }};

const On inlay{
    MSG_TAG::Equip_SymbolInlay, [](Lord& lord, const TqrNetMsg& request) {
        Row& piece = Piece(lord, request.ReadLLong());
        const int64_t rune = request.ReadLLong(), place = request.ReadLLong();
        Need(place >= 1 && place <= Template(piece).Int("symbolAmt"), "没有这个符文槽");
        if (Row* former = lord.One("equipSymbol", {{"equipId", piece.id()}, {"pos", place}})) {
            Give(lord, {{itemType, former->Int("tmplId"), 1}});
            lord.Delete(*former);
        }
        Pay(lord, {{itemType, rune, 1}});
        lord.Add("equipSymbol", {{"equipId", piece.id()}, {"pos", place}, {"tmplId", rune}});
        lord.Reply(request, "");
    }};

const On takeOut{MSG_TAG::Equip_SymbolRemove, [](Lord& lord, const TqrNetMsg& request) {
                     Row& piece = Piece(lord, request.ReadLLong());
                     const int64_t rune = request.ReadLLong();
                     for (Row* inlaid : lord.All("equipSymbol", {{"equipId", piece.id()}})) {
                         if (rune && inlaid->Int("tmplId") != rune) continue;
                         Give(lord, {{itemType, inlaid->Int("tmplId"), 1}});
                         lord.Delete(*inlaid);
                     }
                     lord.Reply(request, "");
                 }};

const On buy{MSG_TAG::Vendor_Buy, [](Lord& lord, const TqrNetMsg& request) {
                 const script::Table row = Vendor().getVendorTmpl(request.ReadLLong());
                 Need(bool(row), "没有这个配方");
                 const bool hasArtifact = request.ReadLLong() == 1;
                 if (hasArtifact) request.ReadString();
                 Row* artifact = hasArtifact ? &Piece(lord, request.ReadLLong()) : nullptr;
                 CostList costs;
                 for (int column = 1; column <= 10; ++column) {
                     const std::string number = std::to_string(column);
                     const Cost cost{row.Int("costType" + number), row.Int("costParam" + number),
                                     row.Number("costValue" + number)};
                     if (cost.type == 0) continue;
                     const bool isPiece = cost.type == itemType && !Items().GetItemTemplate(cost.param);
                     if (isPiece)
                         Need(artifact && artifact->Int("tmplId") == cost.param, "请先添加合成所需的神器");
                     if (!isPiece) costs.push_back(cost);
                 }
                 Pay(lord, costs);
                 if (artifact) RemovePiece(lord, *artifact);
                 Give(lord, {{row.Int("dropType1"), row.Int("dropParam1"), row.Number("dropAmount1")}});
                 lord.Reply(request, "");
             }};

const On engrave{
    MSG_TAG::ExTavern_Gamble, [](Lord& lord, const TqrNetMsg& request) {
        World& world = lord;
        const int64_t id = request.ReadLLong();
        script::Table row;
        for (const ItemManager::ExtavernGroup& group : Items().GetExtavernTmpl())
            for (const script::Table& stage : group.ary)
                if (stage.Int("id") == id) row = stage;
        Need(bool(row), "没有这种铭刻");
        Pay(lord, ReadCosts(row.Sub("cost")));
        const int64_t limit = row.Int("dailyLimit"), times = std::max<int64_t>(1, row.Int("dropTimes"));
        if (limit) {
            Row& used = OneOrNew(world, "extaverndailylimit", {{"tmplId", limit}});
            if (!lord.IsToday(used.Int("refreshTime"))) used.Set("count", 0);
            used.Add("count", times);
            used.Set("refreshTime", lord.Now());
        }
        const std::vector<double> prizes = Items().GetexchartequipList().Sub(row.Int("groupId")).Numbers();
        TqrNetMsg reply(request.ReadType());
        reply.Write("").Write(times);
        for (int64_t i = 0; i < times; ++i) {
            const auto prize =
                static_cast<int64_t>(prizes[static_cast<size_t>(lord.Now() + i) % prizes.size()]);
            Give(lord, {{itemType, prize, 1}});
            reply.Write(itemType).Write(prize).Write(1);
        }
        lord.Send(reply);
    }};

const On resetDrawings{MSG_TAG::Equip_RandChart, [](Lord& lord, const TqrNetMsg& request) {
                           CostList sheets;
                           for (int left = request.ReadCount(); left > 0; --left) {
                               const int64_t item = request.ReadLLong();
                               sheets.push_back({itemType, item, request.ReadNumber()});
                           }
                           for (const Cost& sheet : sheets) Pay(lord, {sheet});
                           constexpr int64_t result = 5102;
                           Give(lord, {{itemType, result, 1}});
                           lord.Reply(request, "", 1, result);
                       }};

}  // namespace
}  // namespace dev

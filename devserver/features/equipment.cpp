// Equipment: wearing it, random attributes, suits, runes and melting.
#include "devserver/economy.h"
#include "native/tags/goods.h"
#include "record/army.h"
#include "record/goods.h"
#include "rules/economy/artifacts.h"
#include "rules/economy/currencytypes.h"
#include "rules/economy/forgemanager.h"
#include "rules/economy/itemmanager.h"
#include "rules/tables/logicglobaldef.h"

namespace dev {
namespace {

record::equip& ReadPiece(Lord& lord, const TqrNetMsg& request) {
    return FindFinishedPiece(lord, request.ReadLLong());
}
script::Table Template(const record::equip& piece) { return Items().GetEquipTemplate(piece.tmplId()); }
void RequireSmithyLevel(const char* level) {
    Require(Forge().GetCurSmithLevel() >= LogicGlobalDef.Int(level), "铁匠铺等级不足");
}

// ---- wearing

void TakeOff(Lord& lord, record::equip& piece) {
    lord.DeleteAll<record::heroequip>({.equipId = piece.id()});
    piece.Set({.heroId = 0});
}

void PutOn(Lord& lord, record::equip& piece, const record::hero& hero) {
    const script::Table tmpl = Template(piece);
    Require(IsWearableBy(tmpl, GetRecord<record::hero>(hero.id())), "该英雄不能装备此神器");
    Require(piece.heroId() == 0 || piece.heroId() == hero.id(), "装备正在使用中");
    for (auto* other : lord.All<record::equip>({.heroId = hero.id()}))
        if (Template(*other).Int("type") == tmpl.Int("type")) TakeOff(lord, *other);
    piece.Set({.heroId = hero.id()});
    lord.Add<record::heroequip>({.heroId = hero.id(), .equipId = piece.id()});
}

const OnMessage wear{MSG_TAG::Equip_Equip, [](Lord& lord, const TqrNetMsg& request) {
    auto& piece = ReadPiece(lord, request);
    if (const int64_t hero = request.ReadLLong())
        PutOn(lord, piece, lord.FindOrThrow<record::hero>({.dataId = hero}));
    else
        TakeOff(lord, piece);
    lord.Reply(request, "");
}};

// ---- random attributes: locked ones stay, the others are rerolled, and the player
// accepts or rejects the result

const OnMessage rollExtras{MSG_TAG::Equip_RandExAttr, [](Lord& lord, const TqrNetMsg& request) {
    const auto& piece = ReadPiece(lord, request);
    std::set<int64_t> locked, taken;
    for (int count = request.ReadCount(); count > 0; --count) {
        const auto& extra =
            lord.FindOrThrow<record::equipExAttr>({.dataId = request.ReadLLong(), .equipId = piece.id()});
        locked.insert(extra.id());
        taken.insert(extra.tmplId());
    }
    const auto extras = lord.All<record::equipExAttr>({.equipId = piece.id()});
    Require(locked.size() < extras.size(), "没有可以洗练的附加属性");
    const int64_t grade = Template(piece).Int("grade");
    const script::Table row = Items().GetEquipRandExAttrTemplate(grade);
    CostList price = ReadCosts(row.Sub("cost"));
    for (Cost cost : ReadCosts(row.Sub("lockCost"))) {
        cost.value *= static_cast<double>(locked.size());
        price.push_back(cost);
    }
    Pay(lord, price);
    for (auto* extra : extras) {
        const bool stays = locked.contains(extra->id());
        const ExtraAttribute next =
            stays ? ExtraAttribute{extra->tmplId(), extra->value()} : RollExtraAttribute(lord, grade, taken);
        extra->Set({.lock = stays, .randTmplId = next.tmplId, .randValue = next.value});
    }
    lord.Reply(request, "");
}};

const OnMessage decideExtras{MSG_TAG::Equip_RandExAttrSave, [](Lord& lord, const TqrNetMsg& request) {
    const auto& piece = ReadPiece(lord, request);
    const bool takesNew = request.ReadLLong() == 1;
    const auto extras = lord.All<record::equipExAttr>({.equipId = piece.id()});
    Require(std::any_of(extras.begin(), extras.end(),
                        [](const record::equipExAttr* extra) { return extra->randTmplId() > 0; }),
            "没有可以洗练的附加属性");
    for (auto* extra : extras) {
        if (takesNew) {
            extra->Set({.tmplId = extra->randTmplId(), .value = extra->randValue()});
        }
        extra->Set({.randTmplId = 0, .randValue = 0});
    }
    lord.Reply(request, "");
}};

// ---- suits

const OnMessage rollSuit{MSG_TAG::Equip_GradeRandTmpl, [](Lord& lord, const TqrNetMsg& request) {
    auto& piece = ReadPiece(lord, request);
    const script::Table tmpl = Template(piece);
    RequireSmithyLevel("EquipRand_BlackSmithLv");
    Require(tmpl.Int("grade") >= 2 && tmpl.Int("star") >= 3, "该装备不能重铸");
    std::vector<int64_t> suits, weights;
    constexpr int64_t common = 3, rare = 1;
    for (const script::Table& suit : Items().GetRandSuitList(tmpl.Int("grade"), tmpl.Int("type"))) {
        if (suit.Int("tmplId") == piece.tmplId()) continue;
        suits.push_back(suit.Int("tmplId"));
        weights.push_back(suit.Int("rare") ? rare : common);
    }
    Require(!suits.empty(), "该装备不能重铸");
    Pay(lord, ReadNumberedCosts(Items().GetRandSuitCost(tmpl.Int("grade"))));
    piece.Set({.randTmplId = suits[lord.realm().RandomByWeight(weights)]});
    lord.Reply(request, "");
}};

const OnMessage decideSuit{MSG_TAG::Equip_AckRandTmpl, [](Lord& lord, const TqrNetMsg& request) {
    auto& piece = ReadPiece(lord, request);
    Require(piece.randTmplId() > 0, "该装备不能重铸");
    if (request.ReadLLong() == 1) piece.Set({.tmplId = piece.randTmplId()});
    piece.Set({.randTmplId = 0});
    lord.Reply(request, "");
}};

// ---- runes of artifacts

void ReturnRune(Lord& lord, record::equipSymbol& rune) {
    Give(lord, {{DROP_TYPE::Item, rune.tmplId(), 1}});
    lord.Delete(rune);
}

const OnMessage inlay{MSG_TAG::Equip_SymbolInlay, [](Lord& lord, const TqrNetMsg& request) {
    const auto& piece = ReadPiece(lord, request);
    const int64_t rune = request.ReadLLong(), place = request.ReadLLong();
    RequireSmithyLevel("EquipRand_BlackChartSmithLv");
    Require(place >= 1 && place <= Template(piece).Int("symbolAmt"), "没有这个符文槽");
    Require(bool(Items().GetEquipSymbolExAttrTemplate(rune)), "不能使用该物品");
    Require(!lord.FindOne<record::equipSymbol>({.equipId = piece.id(), .tmplId = rune}),
            "不能镶嵌相同的符文");
    Pay(lord, {{DROP_TYPE::Item, rune, 1}});
    if (auto* former = lord.FindOne<record::equipSymbol>({.equipId = piece.id(), .pos = place}))
        ReturnRune(lord, *former);
    lord.Add<record::equipSymbol>({.equipId = piece.id(), .pos = place, .tmplId = rune});
    lord.Reply(request, "");
}};

const OnMessage takeOut{MSG_TAG::Equip_SymbolRemove, [](Lord& lord, const TqrNetMsg& request) {
    const auto& piece = ReadPiece(lord, request);
    const int64_t rune = request.ReadLLong();  // 0: all
    for (auto* inlaid : lord.All<record::equipSymbol>({.equipId = piece.id()}))
        if (!rune || inlaid->tmplId() == rune) ReturnRune(lord, *inlaid);
    lord.Reply(request, "");
}};

// ---- melting

record::equip& ReadUnwornPiece(Lord& lord, const TqrNetMsg& request) {
    auto& piece = ReadPiece(lord, request);
    Require(piece.heroId() == 0, "装备正在使用中");
    RequireNoPendingReroll(lord, piece);
    return piece;
}

const OnMessage meltMany{MSG_TAG::Equip_DissolveEx, [](Lord& lord, const TqrNetMsg& request) {
    double iron = 0;
    for (int left = request.ReadCount(); left > 0; --left) {
        auto& piece = ReadUnwornPiece(lord, request);
        Require(Template(piece).Int("type") != treasureType, "该装备不能分解");
        iron += Template(piece).Number("dissolveIron");
        RemoveEquipment(lord, piece);
    }
    Give(lord, {{DROP_TYPE::Currency, CURRENCY_TYPE::Iron, iron}});
    lord.Reply(request, "");
}};

const OnMessage melt{MSG_TAG::Equip_Dissolve, [](Lord& lord, const TqrNetMsg& request) {
    auto& piece = ReadUnwornPiece(lord, request);
    const script::Table tmpl = Template(piece);
    Require(tmpl.Int("dissolve") > 0, "该装备不能分解");
    RemoveEquipment(lord, piece);
    Give(lord, ReadDrops(tmpl.Sub("dissolveDropList")));
    lord.Reply(request, "");
}};

}  // namespace
}  // namespace dev

// Equipment: wearing it, random attributes, suits, runes and melting.
#include "config/equipment.h"
#include "devserver/economy.h"
#include "devserver/server.h"
#include "message/smithy.h"
#include "record/army.h"
#include "record/goods.h"
#include "rules/economy/artifacts.h"
#include "rules/economy/currencytypes.h"
#include "rules/economy/forgemanager.h"
#include "rules/economy/itemmanager.h"
#include "rules/tables/logicglobaldef.h"

namespace dev {
namespace {

config::equipment Template(const record::equip& piece) { return Items().GetEquipTemplate(piece.tmplId()); }
void RequireSmithyLevel(const char* level) {
    Require(Forge().GetCurSmithLevel() >= LogicGlobalDef.Int(level), "铁匠铺等级不足");
}

// ---- wearing

void TakeOff(Lord& lord, record::equip& piece) {
    lord.DeleteAll<record::heroequip>({.equipId = piece.id()});
    piece.Set({.heroId = 0});
}

void PutOn(Lord& lord, record::equip& piece, const record::hero& hero) {
    const config::equipment tmpl = Template(piece);
    Require(IsWearableBy(tmpl, GetRecord<record::hero>(hero.id())), "该英雄不能装备此神器");
    Require(piece.heroId() == 0 || piece.heroId() == hero.id(), "装备正在使用中");
    for (auto* other : lord.All<record::equip>({.heroId = hero.id()}))
        if (Template(*other).type() == tmpl.type()) TakeOff(lord, *other);
    piece.Set({.heroId = hero.id()});
    lord.Add<record::heroequip>({.heroId = hero.id(), .equipId = piece.id()});
}

const OnRequest wear{[](Lord& lord, const request::Equip_Equip& request) {
    auto& piece = FindFinishedPiece(lord, request.equipId);
    if (request.heroId)
        PutOn(lord, piece, lord.FindOrThrow<record::hero>({.dataId = request.heroId}));
    else
        TakeOff(lord, piece);
}};

// ---- random attributes: locked ones stay, the others are rerolled, and the player
// accepts or rejects the result

const OnRequest rollExtras{[](Lord& lord, const request::Equip_RandExAttr& request) {
    const auto& piece = FindFinishedPiece(lord, request.equipId);
    std::set<int64_t> locked, taken;
    for (const int64_t id : request.locked) {
        const auto& extra = lord.FindOrThrow<record::equipExAttr>({.dataId = id, .equipId = piece.id()});
        locked.insert(extra.id());
        taken.insert(extra.tmplId());
    }
    const auto extras = lord.All<record::equipExAttr>({.equipId = piece.id()});
    Require(locked.size() < extras.size(), "没有可以洗练的附加属性");
    const int64_t grade = Template(piece).grade();
    const config::attributereroll row = Items().GetEquipRandExAttrTemplate(grade);
    CostList price = ReadCosts(row.cost());
    for (Cost cost : ReadCosts(row.lockCost())) {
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
}};

const OnRequest decideExtras{[](Lord& lord, const request::Equip_RandExAttrSave& request) {
    const auto& piece = FindFinishedPiece(lord, request.equipId);
    const auto extras = lord.All<record::equipExAttr>({.equipId = piece.id()});
    Require(std::any_of(extras.begin(), extras.end(),
                        [](const record::equipExAttr* extra) { return extra->randTmplId() > 0; }),
            "没有可以洗练的附加属性");
    for (auto* extra : extras) {
        if (request.takesNew) extra->Set({.tmplId = extra->randTmplId(), .value = extra->randValue()});
        extra->Set({.randTmplId = 0, .randValue = 0});
    }
}};

// ---- suits

const OnRequest rollSuit{[](Lord& lord, const request::Equip_GradeRandTmpl& request) {
    auto& piece = FindFinishedPiece(lord, request.equipId);
    const config::equipment tmpl = Template(piece);
    RequireSmithyLevel("EquipRand_BlackSmithLv");
    Require(tmpl.grade() >= 2 && tmpl.star() >= 3, "该装备不能重铸");
    std::vector<int64_t> suits, weights;
    constexpr int64_t common = 3, rare = 1;
    for (const config::setpiece& suit : Items().GetRandSuitList(tmpl.grade(), tmpl.type())) {
        if (suit.tmplId() == piece.tmplId()) continue;
        suits.push_back(suit.tmplId());
        weights.push_back(suit.rare() ? rare : common);
    }
    Require(!suits.empty(), "该装备不能重铸");
    Pay(lord, ReadNumberedCosts(Items().GetRandSuitCost(tmpl.grade())));
    piece.Set({.randTmplId = suits[lord.realm().RandomByWeight(weights)]});
}};

const OnRequest decideSuit{[](Lord& lord, const request::Equip_AckRandTmpl& request) {
    auto& piece = FindFinishedPiece(lord, request.equipId);
    Require(piece.randTmplId() > 0, "该装备不能重铸");
    if (request.takesNew) piece.Set({.tmplId = piece.randTmplId()});
    piece.Set({.randTmplId = 0});
}};

// ---- runes of artifacts

void ReturnRune(Lord& lord, record::equipSymbol& rune) {
    Give(lord, {{DROP_TYPE::Item, rune.tmplId(), 1}});
    lord.Delete(rune);
}

const OnRequest inlay{[](Lord& lord, const request::Equip_SymbolInlay& request) {
    const auto& piece = FindFinishedPiece(lord, request.equipId);
    const int64_t rune = request.rune, place = request.pos;
    RequireSmithyLevel("EquipRand_BlackChartSmithLv");
    Require(place >= 1 && place <= Template(piece).symbolAmt(), "没有这个符文槽");
    Require(bool(Items().GetEquipSymbolExAttrTemplate(rune)), "不能使用该物品");
    Require(!lord.FindOne<record::equipSymbol>({.equipId = piece.id(), .tmplId = rune}),
            "不能镶嵌相同的符文");
    Pay(lord, {{DROP_TYPE::Item, rune, 1}});
    if (auto* former = lord.FindOne<record::equipSymbol>({.equipId = piece.id(), .pos = place}))
        ReturnRune(lord, *former);
    lord.Add<record::equipSymbol>({.equipId = piece.id(), .pos = place, .tmplId = rune});
}};

const OnRequest takeOut{[](Lord& lord, const request::Equip_SymbolRemove& request) {
    const auto& piece = FindFinishedPiece(lord, request.equipId);
    for (auto* inlaid : lord.All<record::equipSymbol>({.equipId = piece.id()}))
        if (!request.rune || inlaid->tmplId() == request.rune) ReturnRune(lord, *inlaid);
}};

// ---- melting

record::equip& FindUnwornPiece(Lord& lord, int64_t id) {
    auto& piece = FindFinishedPiece(lord, id);
    Require(piece.heroId() == 0, "装备正在使用中");
    RequireNoPendingReroll(lord, piece);
    return piece;
}

const OnRequest meltMany{[](Lord& lord, const request::Equip_DissolveEx& request) {
    double iron = 0;
    for (const int64_t id : request.equipIds) {
        auto& piece = FindUnwornPiece(lord, id);
        Require(Template(piece).type() != treasureType, "该装备不能分解");
        iron += Template(piece).dissolveIron();
        RemoveEquipment(lord, piece);
    }
    Give(lord, {{DROP_TYPE::Currency, CURRENCY_TYPE::Iron, iron}});
}};

const OnRequest melt{[](Lord& lord, const request::Equip_Dissolve& request) {
    auto& piece = FindUnwornPiece(lord, request.equipId);
    const config::equipment tmpl = Template(piece);
    Require(tmpl.dissolve() > 0, "该装备不能分解");
    RemoveEquipment(lord, piece);
    Give(lord, ReadDrops(tmpl.dissolveDropList()));
}};

}  // namespace
}  // namespace dev

#include "devserver/economy.h"

#include "base/format.h"
#include "config/city.h"
#include "config/equipment.h"
#include "config/heroes.h"
#include "config/season.h"
#include "config/shops.h"
#include "devserver/features/calendar.h"
#include "devserver/features/chat.h"
#include "devserver/markup.h"
#include "devserver/refused.h"
#include "record/army.h"
#include "record/city.h"
#include "record/country.h"
#include "record/goods.h"
#include "record/season.h"
#include "row/own.h"
#include "row/player.h"
#include "rules/army/soldiermanager.h"
#include "rules/city/citymgr.h"
#include "rules/economy/actpointmgr.h"
#include "rules/economy/currencytypes.h"
#include "rules/economy/itemmanager.h"
#include "rules/economy/playermgr.h"
#include "rules/hero/heromanager.h"
#include "rules/tables/config.h"

namespace dev {

void Require(bool holds, const char* refusal) {
    if (!holds) throw Refused(refusal);
}
void ThrowIfRefused(const std::string& refusal) { Require(refusal.empty(), refusal.c_str()); }

namespace {

// Adds what a regenerating currency has gained up to now.
void RegenerateCurrency(Lord& lord, int64_t currency) {
    const config::recovery rule = ActPoints().GetRecoverTmpl(currency);
    const auto most = static_cast<int64_t>(rule.maxPoint());
    if (most <= 0) return;
    auto& player = lord.FindOrThrow<record::player>();
    const char* column = CURRENCY_NAME(currency);
    auto* record = lord.FindOne<row::actPoint>({.currencyType = currency});
    if (!record) {
        lord.Add<row::actPoint>({.currencyType = currency, .freshTime = lord.Now()});
        return player.Set(column, std::max(player.Int(column), most));
    }
    // "buyAmt" counts the day's purchases.
    if (!lord.IsToday(record->freshTime())) record->Set({.buyAmt = 0});
    int64_t periods =
        std::max<int64_t>(0, lord.Now() - record->freshTime()) / std::max<int64_t>(1, rule.recoverTime());
    if (player.Int(column) < most)
        player.Set(column, std::min(most, player.Int(column) + periods * rule.recoverPoint()));
    record->Add({.freshTime = periods * rule.recoverTime()});
}

}  // namespace

void Pay(Lord& lord, const CostList& costs, int64_t times) {
    RealmView& world = lord;
    for (bool take : {false, true}) {
        for (const Cost& cost : costs) {
            // More than any lord can have; also keeps the conversion below in range.
            constexpr double tooMuch = 1e15;
            const double price = std::floor(cost.value) * static_cast<double>(times);
            if (price <= 0) continue;
            Require(price < tooMuch, "资源不足");
            const auto amount = static_cast<int64_t>(price);
            bool isItem = cost.type == DROP_TYPE::Item;
            if (!isItem && !take) RegenerateCurrency(lord, cost.param);
            Row* row = world.FindOne<record::player>();
            if (isItem) row = world.FindOne<record::item>({.tmplId = cost.param});
            const char* column = isItem ? "stack" : CURRENCY_NAME(cost.param);
            Require(row && column && row->Int(column) >= amount, "资源不足");
            if (!take) continue;
            row->Add(column, -amount);
            if (!isItem && cost.param == CURRENCY_TYPE::RMB) CountSpentDiamonds(lord, amount);
            if (isItem && row->Int(column) == 0) world.Delete(*row);
        }
    }
}

void PayGold(Lord& lord, double amount) { Pay(lord, {{DROP_TYPE::Currency, CURRENCY_TYPE::RMB, amount}}); }

std::set<int64_t> FixedTalents(const config::hero& hero) {
    std::set<int64_t> talents;
    for (const config::talentplace& place : hero.talent().Rows()) talents.insert(place.skill());
    return talents;
}

config::talentdraw RollTalent(Lord& lord, int64_t group, std::set<int64_t>& taken) {
    std::vector<config::talentdraw> free;
    std::vector<int64_t> weights;
    for (const config::talentdraw& talent : ConfigList<config::talentdraw>(group).Rows()) {
        if (taken.contains(talent.skillId())) continue;
        free.push_back(talent);
        weights.push_back(std::max<int64_t>(1, talent.weight()));
    }
    if (free.empty()) throw std::logic_error(base::Format("herorandskill/%d has no talent left", group));
    const config::talentdraw& talent = free[lord.realm().RandomByWeight(weights)];
    taken.insert(talent.skillId());
    return talent;
}

ExtraAttribute RollExtraAttribute(Lord& lord, int64_t grade, std::set<int64_t>& taken) {
    std::vector<int64_t> kinds;
    for (const script::Entry& kind : Items().GetEquipRandExAttrTemplate(grade).attr().Entries())
        if (!taken.contains(kind.value.Int())) kinds.push_back(kind.value.Int());
    if (kinds.empty())
        throw std::logic_error(base::Format("equip/randexattr has no attribute left for grade %d", grade));
    const int64_t kind =
        kinds[static_cast<size_t>(lord.realm().RandomBelow(static_cast<int64_t>(kinds.size())))];
    taken.insert(kind);
    return {kind, 1 + lord.realm().RandomBelow(Items().GetEquipExAttrTemplate(kind).attrValueMax())};
}

void RollExtraAttributes(Lord& lord, const record::equip& piece) {
    lord.DeleteAll<record::equipExAttr>({.equipId = piece.id()});
    const config::equipment tmpl = Items().GetEquipTemplate(piece.tmplId());
    std::set<int64_t> taken;
    for (int64_t left = tmpl.exAttr(); left > 0; --left) {
        const ExtraAttribute extra = RollExtraAttribute(lord, tmpl.grade(), taken);
        lord.Add<record::equipExAttr>({.equipId = piece.id(), .tmplId = extra.tmplId, .value = extra.value});
    }
}

record::equip& GiveEquipment(Lord& lord, int64_t tmplId) {
    auto& piece = lord.Add<record::equip>({.tmplId = tmplId, .new_ = 1});
    RollExtraAttributes(lord, piece);
    return piece;
}

record::equip& FindFinishedPiece(Lord& lord, int64_t id) {
    auto& piece = lord.FindOrThrow<record::equip>({.dataId = id});
    Require(piece.forgeEndtime() == 0, "装备正在使用中");
    return piece;
}

void RequireNoPendingReroll(Lord& lord, const record::equip& piece) {
    const auto extras = lord.All<record::equipExAttr>({.equipId = piece.id()});
    const bool isRolled =
        piece.randTmplId() ||
        std::ranges::any_of(extras, [](const record::equipExAttr* extra) { return extra->randTmplId() > 0; });
    Require(!isRolled, "请先选择重铸结果");
}

namespace {

// Adds the hero's random talents, besides those that all heroes of this template have.
void RollTalents(Lord& lord, const record::hero& hero, const config::hero& tmpl) {
    std::set<int64_t> taken = FixedTalents(tmpl);
    for (int place = 1; place <= tmpl.talent().Length(); ++place) {
        const int64_t group = tmpl.talent().Sub(place).skillGrp();
        if (group == 0) continue;
        const config::talentdraw talent = RollTalent(lord, group, taken);
        lord.Add<record::herotalent>(
            {.heroId = hero.id(), .pos = place, .tmplId = talent.skillId(), .hTmplId = talent.hSkillId()});
    }
}

void GiveHero(Lord& lord, int64_t tmplId, int64_t level) {
    const config::hero tmpl = Heroes().GetHeroTemplate(tmplId);
    int64_t exclusive = tmpl.exSkill(), most = lord.FindOrThrow<record::player>().level();
    RollTalents(lord,
                lord.Add<record::hero>({.tmplId = tmplId,
                                        .level = std::clamp<int64_t>(level, 1, most),
                                        .new_ = 1,
                                        .exSkillTmplId = exclusive,
                                        .exSkillLv = exclusive ? 1 : 0}),
                tmpl);
    constexpr int64_t famous = 4;
    if (tmpl.quality() >= famous && (lord.IsOnline() || lord.FindOne<row::played>()))
        Proclaim(lord.realm(),
                 Markup("{hero}追随了{name}",
                        {{"hero", tmpl.name()}, {"name", lord.FindOrThrow<record::player>().name()}}));
}

int64_t SoldierLevel(Lord& lord, int64_t tmplId) {
    auto* known = lord.FindOne<record::soldier>({.tmplId = tmplId});
    return known ? known->level() : std::max<int64_t>(1, Soldiers().GetSoldierTemplate(tmplId).initLv());
}

// Returns false if the lord can't receive the reward: devotion outside a season.
bool GiveDrop(Lord& lord, Drop& drop) {
    auto amount = static_cast<int64_t>(drop.amount);
    const int64_t kind = GetRootDropType(drop.type), level = GetSubDropType(drop.type);
    auto known = [&](bool holds) {
        if (!holds)
            throw std::logic_error(
                base::Format("a reward has an unknown type or id: {%d, %d}", drop.type, drop.param));
    };
    drop.type = kind;
    switch (kind) {
        case DROP_TYPE::Currency: {
            const char* column = CURRENCY_NAME(drop.param);
            known(column != nullptr);
            RegenerateCurrency(lord, drop.param);
            lord.FindOrThrow<record::player>().Add(column, amount);
            return true;
        }
        case DROP_TYPE::Hero:
            known(bool(Heroes().GetHeroTemplate(drop.param)));
            drop.amount = static_cast<double>(amount = std::max<int64_t>(1, amount));
            for (int64_t i = 0; i < amount; ++i) GiveHero(lord, drop.param, level);
            return true;
        case DROP_TYPE::Soldier:
        case DROP_TYPE::HomeSoldier:
        case DROP_TYPE::TeamSoldier:
            known(bool(Soldiers().GetSoldierTemplate(drop.param)));
            drop.type = DROP_TYPE::HomeSoldier;
            AddToReserve(lord, drop.param, level ? level : SoldierLevel(lord, drop.param), amount);
            return true;
        case DROP_TYPE::Item:
            if (Items().GetItemTemplate(drop.param)) {
                auto* item = lord.FindOne<record::item>({.tmplId = drop.param});
                if (!item) item = &lord.Add<record::item>({.tmplId = drop.param, .new_ = 1});
                item->Add({.stack = amount});
            } else {
                known(bool(Items().GetEquipTemplate(drop.param)));
                for (int64_t i = 0; i < amount; ++i) GiveEquipment(lord, drop.param);
            }
            return true;
        case DROP_TYPE::HeroSoul:
            known(bool(Heroes().GetHeroTemplate(drop.param)));
            FindOrAdd<record::heroSoul>(lord, {.tmplId = drop.param}).Add({.stack = amount});
            return true;
        case DROP_TYPE::PlayerXP: GainPlayerExp(lord, amount); return true;
        case DROP_TYPE::TeamHeroXP:
        case DROP_TYPE::TeamHeroEXP:
            for (auto* team : lord.All<record::team>())
                if (auto* hero = lord.Find<record::hero>(team->heroId())) GainHeroExp(lord, *hero, amount);
            return true;
        case DROP_TYPE::WarjoinerDevote:
        case DROP_TYPE::WarDevote: {
            auto* joiner = lord.FindOne<record::warjoiner>({.warPlayerId = lord.playerId()});
            if (!joiner) return false;
            joiner->Add({.devote = amount});
            return true;
        }
        case DROP_TYPE::Guwu: {
            auto* joiner = lord.FindOne<record::warjoiner>({.warPlayerId = lord.playerId()});
            if (!joiner) return false;
            lord.FindOrThrow<record::warcountry>({.countryId = joiner->countryId()})
                .Add({.inspireCount = amount});
            return true;
        }
    }
    known(false);
    return false;
}

}  // namespace

DropList Give(Lord& lord, const DropList& drops) {
    DropList given;
    for (Drop drop : drops) {
        drop.amount +=
            static_cast<double>(lord.realm().RandomBelow(static_cast<int64_t>(drop.randamount) + 1));
        drop.randamount = 0;
        drop.fixed = false;
        auto same = std::find_if(given.begin(), given.end(), [&](const Drop& other) {
            return other.type == drop.type && other.param == drop.param;
        });
        if (same == given.end())
            given.push_back(drop);
        else
            same->amount += drop.amount;
    }
    std::erase_if(given, [&](Drop& drop) { return !GiveDrop(lord, drop); });
    return given;
}

void GiveBox(Lord& lord, const DropList& drops) {
    lord.DeleteAll<record::tempdrop>();
    for (const Drop& drop : Give(lord, drops))
        lord.Add<record::tempdrop>({.droptype = drop.type,
                                    .dropparam = drop.param,
                                    .dropamount = static_cast<int64_t>(drop.amount)});
}

void OpenBox(Lord& lord, const config::item& box, int64_t amount, int64_t choice) {
    DropList contents = ReadDrops(box.dropList());
    if (box.subtype() == ItemManager::ItemType_Choose) {
        Require(choice >= 1 && choice <= std::ssize(contents), "请选择一件物品");
        contents = {contents[static_cast<size_t>(choice - 1)]};
    }
    DropList all;
    for (; amount > 0; --amount) all.insert(all.end(), contents.begin(), contents.end());
    GiveBox(lord, all);
}

void AddToReserve(RealmView& world, int64_t tmplId, int64_t level, int64_t amount) {
    if (amount > 0)
        FindOrAdd<record::homesoldier>(world, {.tmplId = tmplId, .level = level}).Add({.amount = amount});
}

int64_t TakeFromReserve(RealmView& world, int64_t tmplId, int64_t level, int64_t most) {
    auto* stack = world.FindOne<record::homesoldier>({.tmplId = tmplId, .level = level});
    int64_t taken = stack ? std::min(stack->amount(), std::max<int64_t>(0, most)) : 0;
    if (taken) stack->Add({.amount = -taken});
    if (stack && stack->amount() == 0) world.Delete(*stack);
    return taken;
}

void RemoveEquipment(Lord& lord, record::equip& piece) {
    for (auto* rune : lord.All<record::equipSymbol>({.equipId = piece.id()})) {
        Give(lord, {{DROP_TYPE::Item, rune->tmplId(), 1}});
        lord.Delete(*rune);
    }
    lord.DeleteAll<record::equipExAttr>({.equipId = piece.id()});
    lord.Delete(piece);
}

void RemoveHero(Lord& lord, record::hero& hero) {
    for (auto* piece : lord.All<record::equip>({.heroId = hero.id()})) piece->Set({.heroId = 0});
    for (const char* tag : {"heroskill", "herotalent", "heroequip", "heroselectskill"})
        lord.DeleteAll(tag, {{"heroId", hero.id()}});
    lord.Delete(hero);
}

namespace {

// Adds experience to a lord or hero. At the highest level, `most`, the bar fills up and the rest is
// lost. Returns the experience that was used. `needed` returns the experience needed for the next
// level, or nil at the last one.
template <class Needed>
int64_t AddExperience(Row& who, int64_t given, int64_t most, Needed needed) {
    int64_t level = who.Int("level"), exp = who.Int("exp") + given, lost = 0;
    for (script::Value next; !(next = needed(level)).IsNil() && exp >= next.Int(); ++level) {
        if (level >= most) {
            lost = exp - (next.Int() - 1);
            exp -= lost;
            break;
        }
        exp -= next.Int();
    }
    who.Set("level", level);
    who.Set("exp", exp);
    return given - lost;
}

}  // namespace

void GainPlayerExp(Lord& lord, int64_t exp) {
    int64_t season = std::max<int64_t>(
        1, lord.FindOrThrow<row::dsplayerinfo>({.infoPlayerId = lord.playerId()}).warLevel());
    AddExperience(lord.FindOrThrow<record::player>(), exp,
                  Config<config::warlevel>().Sub(season).playerMaxLevel(),
                  [](int64_t level) { return GetManager<PlayerMgr>().GetLevelMaxExp(level); });
}

int64_t GainHeroExp(Lord& lord, record::hero& hero, int64_t exp) {
    int64_t quality = Heroes().GetHeroTemplate(hero.tmplId()).quality();
    return AddExperience(hero, exp, lord.FindOrThrow<record::player>().level(),
                         [&](int64_t level) { return Heroes().GetLevelMaxExp(quality, level); });
}

std::string DefaultName(const Lord& lord) {
    constexpr int64_t before = 1000;  // ids of lords start after this number
    return base::Format("Lord %d", lord.playerId() - before);
}

Lord* FindLordNamed(Realm& realm, const std::string& name) {
    for (Lord* lord : realm.Lords())
        if (name != unnamed && (lord->FindOne<record::player>({.name = name}) ||
                                lord->FindOne<row::formername>({.name = name}) || DefaultName(*lord) == name))
            return lord;
    return nullptr;
}

Lord& RequireLordNamed(Realm& realm, const std::string& name) {
    if (Lord* lord = FindLordNamed(realm, name)) return *lord;
    throw Refused("玩家不存在");
}

Row& FindOrAdd(RealmView& world, const TagName& tag, const Fields& fields) {
    Row* row = world.FindOne(tag, fields);
    return row ? *row : world.Add(tag, fields);
}

int64_t BuildingLevel(RealmView& world, int64_t tmplId) {
    if (auto* row = world.FindOne<record::homebuilding>({.tmplId = tmplId})) return row->level();
    return City().GetBuildingTmpl(tmplId).upgrade()[0].IsNil() ? 1 : 0;
}

int64_t LevelOfFunc(RealmView& world, int func) {
    return BuildingLevel(world, City().BuildingOfFunc(func).id());
}

}  // namespace dev

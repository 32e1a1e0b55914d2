// A lord's title and chariots.
#include "config/season.h"
#include "config/warmap.h"
#include "devserver/features/countries.h"
#include "devserver/server.h"
#include "message/country.h"
#include "record/country.h"
#include "record/player.h"
#include "record/season.h"
#include "rules/economy/currencytypes.h"
#include "rules/tables/config.h"
#include "rules/tables/findrow.h"
#include "rules/tables/logicglobaldef.h"

namespace dev {

record::warjoiner& Joiner(Lord& lord) {
    return lord.FindOrThrow<record::warjoiner>({.warPlayerId = lord.playerId()});
}
record::warcountry& Country(Lord& lord) {
    return lord.FindOrThrow<record::warcountry>({.countryId = Joiner(lord).countryId()});
}

config::season Campaign(RealmView& world) {
    const config::season campaign =
        FindRow(Config<config::season>(), "id", world.FindOrThrow<record::wartime>().warTmplId());
    if (!campaign) throw std::runtime_error("war/warcampaign doesn't contain the season");
    return campaign;
}

config::wartitle WarTitle(RealmView& world, int64_t title) {
    return ConfigList<config::wartitle>(Campaign(world).mapId()).Sub(title);
}

namespace {

const OnRequest visitCountry{[](Lord&, const request::War_VisitCountryOnce&) {}};

const OnChange devotion{{"warjoiner"}, [](Lord& lord) {
    const auto* joiner = lord.FindOne<record::warjoiner>({.warPlayerId = lord.playerId()});
    const int64_t sum = joiner ? Devotion(*joiner) : 0;
    if (auto& player = lord.FindOrThrow<record::player>(); player.devote() != sum)
        player.Set({.devote = sum});
}};

const OnRequest raiseTitle{[](Lord& lord, const request::War_UpgradeWarTitle&) {
    auto& joiner = Joiner(lord);
    int64_t title = joiner.workId();
    const config::wartitle now = WarTitle(lord, title);
    Require(now && WarTitle(lord, title + 1), "已达到最高爵位");
    Require(Country(lord).level() >= now.countrylevel(), "国家等级不足");
    Require(Devotion(joiner) >= now.countrydevote(), "国家贡献不足");
    joiner.Set({.workId = title + 1});
}};

const OnRequest takeTitleReward{[](Lord& lord, const request::War_TakeWarTitleReward&) {
    auto& joiner = Joiner(lord);
    Require(!lord.IsToday(joiner.workRefreshTime()), "今日奖励已领取");
    joiner.Set({.workRefreshTime = lord.Now()});
    Give(lord, ReadDrops(WarTitle(lord, joiner.workId()).dropList()));
}};

const OnRequest raiseChariot{[](Lord& lord, const request::War_UpgradeChariot& request) {
    int64_t kind = request.kind;
    Require(kind == 1 || kind == 2, "战车不存在");
    auto& joiner = Joiner(lord);
    const char* field = kind == 1 ? "crossbowChariotLv" : "attackCityChariotLv";
    Require(joiner.workId() >= LogicGlobalDef.Int("War_ChariotWarTitleLeveLimit"), "爵位不足");
    int64_t level = std::max<int64_t>(1, joiner.Int(field));
    Require(level < WarTitle(lord, joiner.workId()).chariotlvlimit(), "爵位不足");
    const auto step = Config<config::chariot>().Sub(kind).levelcost().Sub(level);
    Pay(lord, {{DROP_TYPE::Currency, CURRENCY_TYPE::Silver, step.costVal()}});
    joiner.Set(field, level + 1);
}};

}  // namespace
}  // namespace dev

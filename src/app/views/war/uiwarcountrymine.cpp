#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/hintbase.h"
#include "app/controls/portraitutil.h"
#include "app/controls/signalcolors.h"
#include "app/controls/tableviewutil.h"
#include "app/views/base/features.h"
#include "config/country.h"
#include "engine/button.h"
#include "engine/loadingbar.h"
#include "message/country.h"
#include "record/country.h"
#include "record/warmap.h"
#include "rules/clock/servertime.h"
#include "rules/records/perplayer.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/countrylevel.h"

using namespace engine;

namespace {

using Holder = reply::War_VisitCountryWork::Lord;

// The country's members with titles. They are requested at most every 15 minutes, and after each new country
// level.
struct Holders {
    std::vector<Holder> list;
    int64_t freshUntil = 0, country = 0, countryLevel = -1;
};
PerPlayer<Holders> holders;

ConfigTable<config::countrytitle> TitlesOf(const record::warcountry& country) {
    return War().GetCountryWorkTmpl(country.level()).work();
}

class HolderRow final : public ViewBase {
    Member<Node> ndIcon{*this, "ndIcon"};
    Member<Text> lbTitle{*this, "lbTitle"}, lbName{*this, "lbName"}, lbDevote{*this, "lbDevote"};

  public:
    void onUpdate(const record::warcountry& country, const Holder& holder) {
        constexpr Color other{255, 255, 255}, panelOwn{255, 192, 112}, panelOther{128, 192, 192};
        const config::countrytitle title = TitlesOf(country).Sub(holder.title);
        lbTitle->SetText(GetDesc(title.name()));
        SetIcon(*ndIcon, "nation/noble" + std::to_string(title.icon(1)));
        SetLocalString(*lbName, holder.name, holder.level);
        lbDevote->SetText(std::to_string(holder.devotion));
        bool inPanel = getName().starts_with("war.country"), isOwn = holder.playerId == PlayerId();
        lbName->SetTextColor(inPanel ? (isOwn ? panelOwn : panelOther) : isOwn ? ownNameColor : other);
    }
};

class UIWarCountryMine final : public ViewBase {
    Member<Node> ndFlag{*this, "ndFlag"}, lyList{*this, "lyList"};
    Member<Text> lbName{*this, "lbName"}, lbLevel{*this, "lbLevel"}, lbRank{*this, "lbRank"},
        lbCities{*this, "lbCities"}, lbForce{*this, "lbForce"}, lbTitle{*this, "lbTitle"},
        lbDevote{*this, "lbDevote"};
    Member<LoadingBar> barForce{*this, "barForce"};
    Member<Button> btHint{*this, "btHint"}, btTitles{*this, "btTitles"}, btSeason{*this, "btSeason"};
    std::shared_ptr<ListView> list;
    PtrTo<record::warcountry> country;

    void onCreate(CallArgs) override {
        country = CampaignMapMgr::Country();
        if (!country) return;
        ShowCountry();
        SetHintString(*btHint, GetDesc("国家等级越高，开放的爵位越多"), *btHint, HintSide::Up);
        list = AddGrid(*lyList, {.viewName = "war.uiwarcountryminenode",
                                 .cellSize = {0, 71},
                                 .update = [this](HolderRow& view, const script::Value&, int index) {
                                     view.onUpdate(*country, holders->list.at(static_cast<size_t>(index)));
                                 }});
        int64_t id = country->dataId(), level = country->level();
        if (!holders->list.empty() && ServerTime() <= holders->freshUntil && holders->country == id &&
            holders->countryLevel == level)
            return ShowHolders();
        AskServer(*this, request::War_VisitCountryWork(),
                  [this, id, level](const reply::War_VisitCountryWork& reply) {
                      constexpr int64_t freshFor = 900;
                      *holders = {reply.lords, ServerTime() + freshFor, id, level};
                      ShowHolders();
                  });
    }

    void ShowCountry() {
        int64_t id = country->countryId(), force = country->force();
        CountryLevel level = LevelOf(*country);
        lbName->SetText(War().GetHomePlaceName(id));
        SetIcon(*ndFlag, "nation/flag" + std::to_string(id));
        SetLocalString(*lbRank, RankOf(RankedCountries(), id));
        SetLocalString(*lbCities,
                       static_cast<int64_t>(AllRecords<record::warcity>({.countryId = id}).size()));
        if (level.now) lbLevel->SetText(GetDesc(level.now.name()));
        int64_t next = level.next.force();
        lbForce->SetText(level.next ? std::to_string(force) + "/" + std::to_string(next)
                                    : GetDesc("已达到满级"));
        barForce->SetPercent(next ? 100.f * static_cast<float>(force) / static_cast<float>(next) : 100);
    }

    void ShowHolders() {
        const auto titles = TitlesOf(*country);
        int64_t own = titles.Length();
        for (const Holder& holder : holders->list)
            if (holder.playerId == PlayerId() && titles.Sub(holder.title)) own = holder.title;
        list->UpdateData(ListRows(holders->list.size()));
        if (own) lbTitle->SetText(GetDesc(titles.Sub(own).name()));
        lbDevote->SetText(std::to_string(SeasonDevotion()));
        btTitles->OnClick([level = War().GetCountryWorkTmpl(country->level()), own] {
            OpenFeature("war.uiwarcountryreward", level, own, War().SeasonWorldLevel(), "dropId", "dropList");
        });
        btSeason->OnClick([] { OpenFeature("war.uinationmainreward"); });
    }
};

const ViewClass holderRowView{
    "war.uiwarcountryminenode", {.layout = "ui/country/info_holder.csb"}, Make<HolderRow>};
const ViewClass panelRow{
    "war.country.uicountryminenode", {.layout = "ui/country/info_holder.csb"}, Make<HolderRow>};
const ViewClass warCountryMineView{
    "war.uiwarcountrymine", {.layout = "ui/country/info_mine.csb"}, Make<UIWarCountryMine>};

}  // namespace

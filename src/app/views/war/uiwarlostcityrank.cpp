#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/listening.h"
#include "app/controls/tableviewutil.h"
#include "app/views/war/countryflags.h"
#include "message/warmap.h"
#include "record/player.h"
#include "record/season.h"
#include "rules/clock/servertime.h"
#include "rules/records/sortby.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"

using namespace engine;

namespace {

struct LostCityRank final : ViewBase {
    Members<Node> imgRank{*this, "imgRank"};
    Member<engine::Text> lbRank{*this, "lbRank"}, lbName{*this, "lbName"}, lbDevote{*this, "lbDevote"};

    void onUpdate(const record::lostdevoterank& row) {
        int64_t rank = row.rank();
        constexpr int others = 0;  // index of the picture for all other ranks, if the layout has one
        const bool hasPicture = rank != others && imgRank.ShowOnly(rank);
        if (!hasPicture) imgRank.ShowOnly(others);
        lbRank->SetVisible(!hasPicture);
        lbRank->SetText(std::to_string(rank));
        lbName->SetText(row.warPlayerName());
        lbDevote->SetText(std::to_string(row.devote()));
    }
};

// The ranking of one country. It is requested from the server, at most every 30 seconds for each country.
class UIWarLostCityRank final : public ViewBase {
    Members<CountryFlag> country{*this, "country"};
    Member<Node> imgOwn{*this, "imgOwn"}, lyList{*this, "lyList"};
    Member<engine::Text> lbDevote{*this, "lbDevote"}, lbRank{*this, "lbRank"};
    std::shared_ptr<ListView> list;
    int64_t own = 1, chosen = 1, ownRank = 0;
    std::map<int64_t, int64_t> askAfter;  // time of the next request, by country

    void onCreate(CallArgs) override {
        if (auto info = War().Profile()) own = info->countryId();
        chosen = own;
        ShowCountryFlags(country, [this](int number) {
            chosen = number;
            Refresh();
        });
        MarkOwnFlag(country, own, *imgOwn);
        list = AddList(*lyList, {.viewName = "war.lostcity.uiwarlostcityranknode",
                                 .cellSize = {0, 55},
                                 .update = [](LostCityRank& cell, const record::lostdevoterank& row) {
                                     cell.onUpdate(row);
                                 }});
        ListenPlayerDataChange(*this, {"lostdevoterank", "lostdevote"}, [this] { Refresh(); });
        Refresh();
    }

    void Refresh() {
        RequestRanking();
        for (int i = 1; i <= country.Count(); ++i) country[i].imgSelect->SetVisible(i == chosen);
        auto devote = OneRecord<record::lostdevote>({.warPlayerId = PlayerId()});
        SetLocalString(*lbDevote, devote ? devote->devote() : 0);

        auto rows = AllRecords<record::lostdevoterank>({.countryId = chosen});
        SortBy(rows, &record::lostdevoterank::rank);
        // Only the ranking of the player's own country contains the player. Another country's ranking doesn't
        // change `ownRank`.
        if (chosen == own) ownRank = 0;
        for (const auto& row : rows)
            if (row->warPlayerId() == PlayerId()) ownRank = row->rank();
        SetLocalString(*lbRank, ownRank > 0 ? std::to_string(ownRank) : GetDesc("未进入排名"));
        list->UpdateData(ListRows(rows.begin(), rows.end()));
    }

    void RequestRanking() {
        constexpr int64_t pause = 30;
        int64_t now = ServerTime();
        if (now <= askAfter[chosen]) return;
        askAfter[chosen] = now + pause;
        AskServerInBackground(request::War_LostCityRank{.countryId = chosen}, nullptr,
                              WeakCallback([this, asked = chosen] { askAfter.erase(asked); }));
    }
};

const ViewClass warLostCityRankView{"war.lostcity.uiwarlostcityrank",
                                    {.layout = "ui/war/campaign_shengyou_paiming.csb"},
                                    Make<UIWarLostCityRank>};
const ViewClass rankRowView{"war.lostcity.uiwarlostcityranknode",
                            {.layout = "ui/war/campaign_shengyou_paiming_node.csb"},
                            Make<LostCityRank>};

}  // namespace

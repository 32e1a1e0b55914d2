// The summary of the simulated player's day.
#include "base/format.h"
#include "bench/pace/life.h"
#include "config/season.h"
#include "devserver/economy.h"
#include "devserver/features/warseason.h"
#include "record/army.h"
#include "record/guide.h"
#include "record/season.h"
#include "record/warmap.h"
#include "record/world.h"
#include "row/player.h"
#include "rules/economy/tavernmgr.h"
#include "rules/tables/localization.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/tasks/taskmgr.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/world/buildingmanager.h"

namespace pace {

using namespace dev;

std::string SimulatedPlayer::CityCounts() {
    std::map<int64_t, int> cities;
    for (const auto* city : lord_.All<record::warcity>())
        if (RoomOf(*city).kind != Room::Lord && city->countryId() > 0) ++cities[city->countryId()];
    const int64_t own = Profile(lord_).countryId();
    std::string text = std::to_string(cities[own]);
    for (const auto& [country, held] : cities)
        if (country != own) text += ":" + std::to_string(held);
    return text;
}

void SimulatedPlayer::CompareWithOthers() {
    const auto power = [](Lord* lord) {
        return static_cast<double>(lord->FindOrThrow<row::dsplayerinfo>().teamFightPowerHistroy());
    };
    std::vector<double> others;
    for (Lord* other : lord_.realm().Lords())
        if (other != &lord_) others.push_back(power(other) / power(&lord_));
    if (others.empty()) return;
    std::ranges::sort(others);
    today_.place = 1 + static_cast<int>(std::ranges::count_if(others, [](double each) { return each > 1; }));
    today_.others = others[others.size() / 2];
    today_.strongest = others.back();
}

void SimulatedPlayer::SummarizeDay() {
    constexpr int arena = 14;  // a bit of the "openfunc" record
    ScopedRecordSource scope(lord_);
    if (lord_.FindOrThrow<record::openfunc>({.index = 0}).value0() >> arena & 1) NoteNews("Arena");
    if (const auto* joiner = lord_.FindOne<record::warjoiner>(); joiner && joiner->workId() > 1)
        NoteNews(GetDesc(War().GetWarTitleTmpl(joiner->workId()).name()));
    for (const auto* type : lord_.All<record::soldier>())  // types that badges or the barracks have unlocked
        NoteNews(GetDesc(Soldiers().GetSoldierTemplate(type->tmplId()).name()));
    today_.level = lord_.FindOrThrow<record::player>().level();
    today_.hall = BuildingLevel(lord_, 101);
    for (int64_t team : Ids("team")) today_.power += Power(team);
    CompareWithOthers();
    for (const auto* task : lord_.All<record::task>())  // including those with unclaimed rewards
        today_.goals += TaskMgr::IsAimTask(task->tmplId()) && task->value() == -1;
    today_.places = std::ranges::count_if(lord_.All<record::building>(), [](const record::building* place) {
        return (place->status() & BUILDING_STATUS::OCCUPIED) != 0;
    });
    today_.cities = CityCounts();
    std::ranges::sort(odds_);
    if (!odds_.empty()) today_.odds = odds_[odds_.size() / 2];
    odds_.clear();
    SummarizeIncome();
}

void SimulatedPlayer::SummarizeIncome() {
    today_.prizes = 100 * static_cast<double>(std::exchange(prizes_, 0)) /
                    static_cast<double>(std::max<int64_t>(1, income_[CURRENCY_TYPE::Coin]));
    for (size_t i = 0; i < income_.size(); ++i) {
        best_[i] = std::max(best_[i], income_[i]);
        week_[i] += income_[i];
    }
    income_ = {};
    double* store = today_.stores.data();
    for (int currency : yieldedCurrencies) *store++ = DaysOfIncome(currency);
    *store = static_cast<double>(lord_.FindOrThrow<record::player>().crystal()) /
             (LogicGlobalDef.Number("TavernVIPPay") * TavernMgr::drawsADay);
    if (today_.number % 7 == 0) SummarizeWeek();
}

double SimulatedPlayer::DaysOfIncome(int currency) {
    const auto i = static_cast<size_t>(currency);
    return static_cast<double>(CurrencyAmounts()[i]) / static_cast<double>(std::max<int64_t>(1, best_[i]));
}

// Writes the week's summary: for each currency the income per day and, in brackets, how many days' income is
// unspent.
void SimulatedPlayer::SummarizeWeek() {
    for (int currency :
         {CURRENCY_TYPE::RMB, CURRENCY_TYPE::Crystal, CURRENCY_TYPE::SkillExp, CURRENCY_TYPE::Soldierium,
          CURRENCY_TYPE::Honor, CURRENCY_TYPE::Achieve, CURRENCY_TYPE::Silver})
        today_.week +=
            base::Format("%s %d (%.1f), ", CURRENCY_NAME(currency),
                         static_cast<int>(week_[static_cast<size_t>(currency)] / 7), DaysOfIncome(currency));
    const auto legends = std::ranges::count_if(
        lord_.All<record::hero>(), [this](const record::hero* hero) { return Quality(*hero) >= legend; });
    today_.week += base::Format("%d legends", static_cast<int>(legends));
    week_ = {};
}
}  // namespace pace

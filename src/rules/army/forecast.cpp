#include "rules/army/forecast.h"

#include "rules/tables/localization.h"

Forecast ForecastFight(double own, double enemies) {
    // The formula returns two texts, or a list of them.
    const auto tell = [](double ratio) {
        const std::vector<script::Value> told = localization.DescribeAll("战斗预测", {ratio});
        const script::Table list = told.empty() ? script::Table() : told.front().AsTable();
        return list ? list : script::Table::List(told);
    };
    constexpr double best = 100;
    const script::Table told = tell(enemies > 0 ? own / enemies : best);
    const std::string words = told.Text(1), warning = told.Text(2);
    return {GetDesc(words), GetDesc(warning), words == tell(best).Text(1),
            !warning.empty() && words == tell(0).Text(1)};
}

double FightPowerOf(const script::Table& teams) {
    double sum = 0;
    for (int i = 1; i <= teams.Length(); ++i) sum += teams.Sub(i).Number("fightPower");
    return sum;
}

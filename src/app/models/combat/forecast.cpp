#include "app/models/combat/forecast.h"

#include "rules/tables/localization.h"

Forecast ForecastFight(double own, double enemies) {
    const script::Table told =
        localization.Describe("战斗预测", {enemies > 0 ? own / enemies : 100}).AsTable();
    return {told.Text(1), told.Text(2)};
}

double FightPowerOf(const script::Table& teams) {
    double sum = 0;
    for (int i = 1; i <= teams.Length(); ++i) sum += teams.Sub(i).Number("fightPower");
    return sum;
}

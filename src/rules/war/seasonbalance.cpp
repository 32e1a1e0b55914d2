#include "rules/war/seasonbalance.h"

#include <algorithm>

#include "rules/war/campaignmapmgr.h"
#include "rules/war/countrylevel.h"

namespace seasonbalance {

std::vector<Row> Rows(Table table) {
    std::vector<Row> rows;
    auto list = War().getWarResultRewardTmpl(table).Rows();
    std::reverse(list.begin(), list.end());
    for (const script::Table& each : list) {
        Row row{each, each.Int(table == Force ? "force" : "devote")};
        if (!rows.empty()) row.to = rows.back().from - 1;
        rows.push_back(row);
    }
    return rows;
}

int64_t OwnValue(Table table) { return table == Force ? War().getTotalForce() : SeasonDevotion(); }

Place OwnRewardRow(Table table) {
    Place place;
    for (const Row& row : Rows(table)) {
        if (row.from <= OwnValue(table)) {
            place.row = row.row;
            break;
        }
        place.next = row.from;
    }
    return place;
}

}  // namespace seasonbalance

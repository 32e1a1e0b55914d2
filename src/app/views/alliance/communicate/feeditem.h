// What stands in the feed of an alliance or of a country.
#pragma once
#include "rules/records/records.h"

namespace CELL_TYPE {
enum : int { TALK = 1, RED, INVEST, HELP, TIME, LOADING, ASSIST_DEF, ASSIST_RAID };
}

struct FeedItem final : script::Object {
    FeedItem(int type, int64_t time, RecordPtr data, std::string notice = {})
        : type(type), time(time), data(std::move(data)), notice(std::move(notice)) {}
    std::string Key() const {
        return data ? data->tag() + "_" + std::to_string(data->dataId()) + "_" + std::to_string(type)
                    : "time";
    }

    int type;
    int64_t time;
    RecordPtr data;      // null for a time
    std::string notice;  // a line that the client writes itself, in place of the record's
};
using FeedItems = std::vector<std::shared_ptr<FeedItem>>;

// Who asks and who lent. A request that nobody answered stands for a day.
void AddLoan(FeedItems& items, const RecordPtr& loan);
// A building that is at work and still lacks helpers.
void AddBuildingHelp(FeedItems& items, const RecordPtr& request);

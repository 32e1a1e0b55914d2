// Entries in the feed of an alliance or a country.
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
    RecordPtr data;  // null for TIME
    std::string notice;  // text from the client, shown instead of the record's
};
using FeedItems = std::vector<std::shared_ptr<FeedItem>>;

// Adds a loan request, which expires after a day without a lender,
// or a notice about who has granted the loan.
void AddLoan(FeedItems& items, const RecordPtr& loan);
// Adds the request if the building is still under construction and needs more helpers.
void AddBuildingHelp(FeedItems& items, const RecordPtr& request);

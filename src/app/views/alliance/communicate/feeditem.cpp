#include "app/views/alliance/communicate/feeditem.h"

#include "rules/clock/servertime.h"
#include "rules/economy/currencymanager.h"
#include "rules/social/helprequests.h"
#include "rules/tables/localization.h"

void AddLoan(FeedItems& items, const RecordPtr& loan) {
    const int64_t asked = loan->Int("borrowTime");
    if (loan->Int("lendPlayerId") == 0) {
        if (IsInFuture(asked + secondsPerDay))
            items.push_back(std::make_shared<FeedItem>(CELL_TYPE::INVEST, asked, loan));
        return;
    }
    const std::string line =
        GetDesc("{1}借给了{2}{3}{4}", loan->Text("lendPlayerName"), loan->Text("borrowPlayerName"),
                loan->Int("borrowAmt"), Currencies().GetCurrencyName(loan->Int("borrowType")));
    items.push_back(std::make_shared<FeedItem>(CELL_TYPE::TALK, loan->Int("lendTime"), loan, line));
}

void AddBuildingHelp(FeedItems& items, const RecordPtr& request) {
    if (IsInFuture(request->Int("endTime")) &&
        std::ssize(HelpersOf(*request)) < request->Int("helpTotleAmount"))
        items.push_back(std::make_shared<FeedItem>(CELL_TYPE::HELP, request->Int("helpTime"), request));
}

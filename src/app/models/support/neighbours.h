// What these models need of models that may not be there yet.
#pragma once
#include <string>
#include <vector>

#include "script/value.h"

// A call by names: `otherwise` when there is no such manager, or it has no such method.
script::Value AskManager(const char* manager, const char* method, const std::vector<script::Value>& arguments = {},
                         script::Value otherwise = {});

std::string CountryName(int64_t country);
// True when one of the condition's alternatives holds: then what it leads to has run, in place of what was about to happen.
bool TriggerCondition(const script::Value& condition);
void GoTo(const script::Table& steps);  // opens what a list of steps leads to
double PlayerLevelExperience(int64_t level);  // from there to the next level; 0: unknown, or the last one
void ReportSpending(double gold);  // premium currency, to the channel's statistics

// The channel side of "login.loginmanager", by the names GatherGameData, PreparePayment and Payment.
bool AskDeviceBeforePayment();  // true when the answer continues the purchase
void SendPayment(const script::Table& purchaseRequest);

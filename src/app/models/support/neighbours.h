// What these models need of models that may not be there yet.
#pragma once
#include "script/value.h"

bool IsFuncOpen(int function);     // a function of the game that tasks unlock
void ReportSpending(double gold);  // premium currency, to the channel's statistics

// The login's channel side: payments and the settings of the channel that runs.
script::Value ChannelSetting(const char* table);  // nil without a channel
bool AskDeviceBeforePayment();                    // true when the answer continues the purchase
void SendPayment(const script::Table& purchaseRequest);

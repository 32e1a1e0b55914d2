// Asks the player who has just tapped a priced button for the price. If they can't pay, tells them what is
// missing. Returns true if they can pay and have had time to read the price (hastytap.h). The next request
// then takes it: the player waits until their records show this (usedup.h).
//
//     if (AskForPayment(costs)) AskServer(...);
//
// To only find out whether the player can pay, use CostMgr::CanPay.
#pragma once
#include "config/names/skills.h"
#include "rules/economy/cost.h"

bool AskForPayment(const Cost& price);
bool AskForPayment(const CostList& prices);  // one after the other, until one fails
// The price of raising a skill from this level. False if there is none.
bool AskForSkillPayment(const config::skill& skill, int64_t level);

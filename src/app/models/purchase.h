// The steps of a purchase with real money: the device's own check if there is one, the question, the order.
// The server delivers the goods as record changes.
#pragma once
#include <string>

#include "script/value.h"

std::string PriceText(const script::Table& product);  // "¥6.00"; "" if the channel doesn't sell the product
void BuyProduct(const script::Table& product);
void ContinuePurchase();  // called after the device's own purchase check, if it has one

// Payments that the account web server confirms only after the kit has finished. The game server keeps a
// "temppay" record for each. The oldest one is requested repeatedly, at growing intervals, until the server
// marks it complete. Payments that the player has possibly cancelled come last, so that they don't delay
// those that were certainly made.
#pragma once
#include "record/names/activity.h"
#include "rules/records/records.h"

class PendingPayments {
  public:
    void SavePaymentDoubt(int64_t dataId, bool isInDoubt);
    void Refresh();  // called when the records have changed
    void Clear();
    static bool HasPaid(int64_t product);  // a payment that was certainly made

  private:
    void Frame(double elapsed);
    static void Confirm(const PtrsTo<record::temppay>& open);

    int64_t head_ = 0, firstTry_ = 0;
    double countdown_ = 0;
    uint64_t timer_ = 0;
};

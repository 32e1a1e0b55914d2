// Payments that the account web server confirms only after the kit has finished. The game server keeps a
// "temppay" record of each; the oldest is asked for again and again, ever more seldom, until the server marks
// it complete. Those that may not have been paid wait behind the others that this device has told, and hold up nobody.
#pragma once
#include "rules/records/records.h"

class PendingPayments {
  public:
    void Know(int64_t dataId, bool isInDoubt);
    void Refresh();  // the records have changed
    void Clear();
    static bool Has(int64_t product);  // that he has surely paid

  private:
    void Frame(double elapsed);
    static void Confirm(const RecordList& open);

    int64_t head_ = 0, firstTry_ = 0;
    double countdown_ = 0;
    uint64_t timer_ = 0;
};

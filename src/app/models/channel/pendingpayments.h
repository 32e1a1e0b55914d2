// Payments that the account web server confirms only after the kit has finished. The game server keeps a
// "temppay" record of each; the oldest is asked for again and again, ever more seldom, until the server marks
// it complete. One that may not have been paid waits behind all others.
#pragma once
#include <cstdint>

class PendingPayments {
  public:
    static void Doubt(int64_t dataId);
    void Refresh();  // the records have changed
    void Clear();

  private:
    void Frame(double elapsed);
    void Confirm(int64_t dataId);

    int64_t head_ = 0, firstTry_ = 0;
    double countdown_ = 0;
    uint64_t timer_ = 0;
};

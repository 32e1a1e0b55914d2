// Whoever tells of new records looks at them without a word until all that a login brings is there. `{}` begins anew, for another
// player; look again at "loggedIn".
//
//     const bool tells = firstLook.IsOver();  // once for each look
#pragma once
#include "app/models/login/loginmanager.h"

class FirstLook {
  public:
    bool IsOver() { return std::exchange(over_, over_ || GetManager<LoginManager>().HasRecords()); }

  private:
    bool over_ = false;
};

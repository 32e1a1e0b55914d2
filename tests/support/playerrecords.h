// One player's rows as a server keeps them, without a server. Changes are returned as the sync messages that
// a client would get.
#pragma once
#include "devserver/realm.h"

struct RealmOfOne {
    dev::Realm realmOfOne;
};

class PlayerRecords : private RealmOfOne, public dev::Lord {
  public:
    explicit PlayerRecords(int64_t playerId = 7) : Lord(realmOfOne, playerId) {
        Enter({dev::Room::Season, 1});
        Enter(dev::Room::OfCountry(1, 1));
        Enter({dev::Room::Alliance, 1});
        listener = &news_;
    }
    std::vector<TqrNetMsg> TakeChanges() { return news_.TakeChanges(); }

  private:
    dev::Listener news_{*this};
};

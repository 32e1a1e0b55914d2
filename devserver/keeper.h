// Keeps the realm in a file: what the server has told is there again when it starts the next time, also after it was killed.
#pragma once
#include <memory>
#include <string>

#include "devserver/worldlock.h"

struct sqlite3;
struct sqlite3_stmt;

namespace dev {

class Realm;

class Keeper {
  public:
    // Reads what the file holds into the empty realm. Throws, and leaves the file as it is, when another server has it, another
    // version wrote it, or it holds something else.
    Keeper(Realm& realm, const std::string& path);
    ~Keeper();
    void Save();  // all that has changed since the last time
    void Limit(int64_t pages);  // a small disk, for tests

  private:
    class Statement;
    void Run(const char* sql);
    void Load();
    void SaveRows();
    void SaveLords();
    void SaveNumbers();

    const WorldLock lock_;
    Realm& realm_;
    sqlite3* file_ = nullptr;
    int64_t savedDay_ = 0;
};

}  // namespace dev

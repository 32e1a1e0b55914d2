// Keeps the realm in a file: what the server has told is there again when it starts the next time, also after it was killed.
#pragma once
#include <functional>
#include <memory>
#include <stdexcept>
#include <string>

#include "devserver/worldlock.h"

struct sqlite3;
struct sqlite3_stmt;

namespace dev {

class Realm;

// A newer version wrote the file, or it holds something else.
struct NoWorld : std::runtime_error {
    using std::runtime_error::runtime_error;
};

class Keeper {
  public:
    // Reads what the file holds into the empty realm. Throws, and leaves the file as it is, when it can't: NoWorld, another server has
    // it, or the disk is full.
    Keeper(Realm& realm, const std::string& path);
    ~Keeper();
    void Save();  // all that has changed since the last time
    void CopyTo(const std::string& path);
    // What `begin` puts into an empty realm takes the place of all that the file holds: at once, or not at all.
    void StartOver(const std::function<void(Realm& next)>& begin);
    void Limit(int64_t pages);  // a small disk, for tests

  private:
    class Statement;
    struct Close {
        void operator()(sqlite3* file) const;
    };
    void Run(const char* sql);
    void Load();
    void Write(Realm& realm, bool anew);
    void WriteRows(Realm& realm);
    void WriteLords(Realm& realm);
    void WriteNumbers(Realm& realm);

    const WorldLock lock_;
    Realm& realm_;
    std::unique_ptr<sqlite3, Close> file_;
    int64_t savedDay_ = 0;
};

}  // namespace dev

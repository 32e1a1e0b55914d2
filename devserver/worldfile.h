// Stores the realm in a file. Whatever the server has told a client is still there after a restart, even
// if the process was killed.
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

// Thrown if the file isn't a world, or if a newer version wrote it.
struct UnreadableWorld : std::runtime_error {
    using std::runtime_error::runtime_error;
};

class WorldFile {
  public:
    // Loads the file into the empty realm. If that fails, throws and leaves the file unchanged:
    // UnreadableWorld, another server is using the file, or the disk is full.
    WorldFile(Realm& realm, const std::string& path);
    ~WorldFile();
    void Save();  // writes all changes since the last save
    void CopyTo(const std::string& path);
    // Replaces everything in the file with what `begin` puts into an empty realm, in one transaction.
    void StartOver(const std::function<void(Realm& next)>& begin);
    void LimitSize(int64_t pages);  // limits the file's size, to simulate a full disk in tests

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

// References to art that a node uses. They are released when the node is cleaned up or destroyed.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/node.h"

struct LoadRecord {
    std::vector<std::string> names;  // names for the resource manager
    bool isDestroyed = false;        // the node was cleaned up
    bool isLoaded = false;
    ~LoadRecord() { Release(); }
    void Release();
};
using LoadRecordPtr = std::shared_ptr<LoadRecord>;

class LoadRecords {
  public:
    // A record for one load of this node. `clean` runs when the node is cleaned up,
    // before it may be used again.
    LoadRecordPtr Begin(engine::Node& node, std::vector<std::string> names, std::function<void()> clean);
    // Whether the loaded art may still be shown. If not, its references are released.
    static bool KeepArtIfWanted(const std::weak_ptr<engine::Node>& node, LoadRecord& record,
                                const std::function<bool()>& isWanted);

  private:
    std::vector<LoadRecordPtr> records_;
    bool hooked_ = false;
};

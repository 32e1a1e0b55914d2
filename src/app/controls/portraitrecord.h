// References that a node holds on art. They are given back when the node is cleaned up or gone.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/node.h"

struct LoadRecord {
    std::vector<std::string> names;  // of the resource manager
    bool isDestroyed = false;        // the node was cleaned up
    bool isLoaded = false;
    ~LoadRecord() { Release(); }
    void Release();
};
using LoadRecordPtr = std::shared_ptr<LoadRecord>;

class LoadRecords {
  public:
    // A record for one load of this node. `clean` runs when the node is cleaned up, before it may be used again.
    LoadRecordPtr Begin(engine::Node& node, std::vector<std::string> names, std::function<void()> clean);
    // Whether what has loaded may still be shown; a stale load gives its references back.
    static bool Finish(const std::weak_ptr<engine::Node>& node, LoadRecord& record,
                       const std::function<bool()>& isWanted);

  private:
    std::vector<LoadRecordPtr> records_;
    bool hooked_ = false;
};

// Loads what views need before they are shown: a list of resource tags, one after another, each held by a shared count.
//
// A tag is a path with its kind: "cloud.png", "a.jpg", "spritesheets/map.spritesheet", "skeleton/ui/arrow.skeleton",
// "effect/snow.particle".
#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "packages/resource/resource.h"

namespace engine {
class Node;
}

class ViewResourceLoader {
  public:
    using Progress = std::function<void(int handled, int total)>;
    using Key = int;  // 0 names no load

    static ViewResourceLoader& Instance();

    Key Load(const std::vector<std::string>& tags, Progress progress = nullptr);
    void Unload(Key key);
    // Held until the node's cleanup, which also ends a load under way. `done` comes after the last tag.
    void LoadViewRes(engine::Node& owner, const std::vector<std::string>& tags, Progress progress,
                     std::function<void()> done);

    // What the view's descriptor and its layout ask for. Repeats do no harm.
    static std::vector<std::string> GetViewResTagAry(const std::string& viewName);
    // A tag, or a tag with "@" and a param; throws when the kind is unknown.
    static ResItem GetResItem(const std::string& text);

  private:
    struct Request;
    void Go(const std::shared_ptr<Request>& request);
    void Completed(Request& request, size_t index);
    void Release(Request& request);

    std::map<Key, std::shared_ptr<Request>> requests_;
    std::map<std::string, int> held_;  // by tag: loads that hold it
    Key lastKey_ = 0;
};

inline ViewResourceLoader& ViewResLoader = ViewResourceLoader::Instance();

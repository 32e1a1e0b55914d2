// Loads the art that views need before they are shown: a list of resource tags, one after another. Requests
// for the same tag share it by a reference count.
//
// A tag is a path with its kind: "cloud.png", "a.jpg", "spritesheets/map.spritesheet",
// "skeleton/ui/arrow.skeleton", "effect/snow.particle".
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
    using Key = int;  // 0: no request

    static ViewResourceLoader& Instance();

    Key Load(const std::vector<std::string>& tags, Progress progress = nullptr);
    void Unload(Key key);
    // Keeps the art until the node's cleanup, which also cancels a running load. `done`
    // is called after the last tag.
    void LoadViewRes(engine::Node& owner, const std::vector<std::string>& tags, Progress progress,
                     std::function<void()> done);

    // The tags that the view's descriptor and its layout require. It may contain duplicates.
    static std::vector<std::string> GetViewResTagAry(const std::string& viewName);
    // Parses a tag, optionally with "@" and a parameter; throws if the type is unknown.
    static ResItem GetResItem(const std::string& text);

  private:
    struct Request;
    void LoadNext(const std::shared_ptr<Request>& request);
    void KeepLoadedItem(Request& request, size_t index);
    void Release(Request& request);

    std::map<Key, std::shared_ptr<Request>> requests_;
    std::map<std::string, int> held_;  // number of requests that hold a tag
    Key lastKey_ = 0;
};

inline ViewResourceLoader& ViewResLoader = ViewResourceLoader::Instance();

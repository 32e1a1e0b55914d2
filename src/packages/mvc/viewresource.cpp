#include "packages/mvc/viewresource.h"

#include "base/log.h"
#include "engine/node.h"
#include "packages/mvc/viewbase.h"

struct ViewResourceLoader::Request {
    Key key;
    Progress progress;
    std::vector<std::string> tags;
    std::vector<ResItem> items;
    std::vector<bool> holds;
    size_t handled = 0;
    bool loading = false;   // an item is being loaded
    bool inCall = false;    // the item's load was just requested and may complete at once
    bool ended = false;     // the request was cancelled

    void ReportProgress() {
        Progress call = progress;  // a copy, since the call may end the request
        if (!ended && call) call(static_cast<int>(handled), static_cast<int>(tags.size()));
    }
};

ViewResourceLoader& ViewResourceLoader::Instance() {
    static auto* loader = new ViewResourceLoader;
    return *loader;
}

ViewResourceLoader::Key ViewResourceLoader::Load(const std::vector<std::string>& tags, Progress progress) {
    if (tags.empty()) return 0;
    auto request = std::make_shared<Request>();
    for (const std::string& tag : tags) {
        if (std::find(request->tags.begin(), request->tags.end(), tag) != request->tags.end()) continue;
        try {
            request->items.push_back(GetResItem(tag));
        } catch (const std::exception&) {  // the tag has an unknown type: this art isn't loaded in advance
            printFlaw("can't convert resTag %s to resItem", tag);
            continue;
        }
        request->tags.push_back(tag);
    }
    if (request->tags.empty()) return 0;
    request->holds.resize(request->tags.size());
    request->progress = std::move(progress);
    request->key = ++lastKey_;
    requests_[request->key] = request;
    LoadNext(request);
    return request->key;
}

void ViewResourceLoader::LoadNext(const std::shared_ptr<Request>& request) {
    while (!request->ended && request->handled < request->tags.size()) {
        size_t index = request->handled++;
        if (auto held = held_.find(request->tags[index]); held != held_.end()) {
            ++held->second;
            request->holds[index] = true;
        } else {
            request->loading = request->inCall = true;
            bool taken =
                RES.loader.loadItemAsync(request->items[index], [this, request, index](const std::string&) {
                    request->loading = false;
                    KeepLoadedItem(*request, index);
                    if (request->inCall) return;
                    request->ReportProgress();
                    LoadNext(request);
                });
            request->inCall = false;
            if (!taken) request->loading = false;  // particles aren't loaded until they are shown
            if (request->loading) return;
        }
        request->ReportProgress();
    }
    if (request->ended) Release(*request);
}

void ViewResourceLoader::KeepLoadedItem(Request& request, size_t index) {
    request.holds[index] = true;
    // If another request has loaded the tag meanwhile, its reference is enough for both.
    if (++held_[request.tags[index]] > 1) RES.loader.unloadRes(request.items[index]);
}

void ViewResourceLoader::Unload(Key key) {
    auto found = requests_.find(key);
    if (found == requests_.end()) return;
    auto request = found->second;
    request->ended = true;
    if (!request->loading) Release(*request);
}

void ViewResourceLoader::Release(Request& request) {
    if (!requests_.erase(request.key)) return;
    for (size_t i = 0; i < request.tags.size(); ++i) {
        if (!request.holds[i] || --held_[request.tags[i]] > 0) continue;
        held_.erase(request.tags[i]);
        RES.loader.unloadRes(request.items[i]);
    }
}

void ViewResourceLoader::LoadViewRes(engine::Node& owner, const std::vector<std::string>& tags,
                                     Progress progress, std::function<void()> done) {
    auto life = owner.LifeToken();
    Key key = Load(tags, [progress = std::move(progress), done](int handled, int total) {
        if (progress) progress(handled, total);
        if (handled == total && done) done();
    });
    if (!key) return done ? done() : void();
    // Callbacks of items that were loaded at once may already have cleaned up the owner.
    if (life.expired()) return Unload(key);
    owner.OnCleanup([this, key] { Unload(key); });
}

std::vector<std::string> ViewResourceLoader::GetViewResTagAry(const std::string& viewName) {
    const ViewClass* view = ViewClass::Find(viewName);
    if (!view) throw std::runtime_error("can't load the resources of the unknown view " + viewName);
    std::vector<std::string> tags;
    auto add = [&](const std::vector<std::string>& more) {
        tags.insert(tags.end(), more.begin(), more.end());
    };
    constexpr std::string_view root = "app.views.", mark = "#view";
    for (const std::string& entry : view->require)  // the view's own art first
        if (!entry.ends_with(mark)) tags.push_back(entry);
    for (const std::string& entry : view->require)
        if (entry.ends_with(mark))
            add(GetViewResTagAry(entry.substr(root.size(), entry.size() - root.size() - mark.size())));
    if (view->requireMore) add(view->requireMore());
    if (!view->layout.empty() && TheViewHooks().layoutTextures)
        add(TheViewHooks().layoutTextures(view->layout));
    return tags;
}

ResItem ViewResourceLoader::GetResItem(const std::string& text) {
    std::string tag = text.substr(0, text.find('@'));
    size_t dot = tag.rfind('.');
    std::string path = tag.substr(0, dot), kind = dot == std::string::npos ? "nil" : tag.substr(dot + 1);
    const auto make = [&](const char* type, const std::string& url, const std::string& textures = "",
                          const std::string& atlas = "") {
        return RES.config.makeCustomItem(path, type, url, textures, atlas);
    };
    ResItem item;
    if (kind == "jpg" || kind == "png")
        item = make(RES_TYPE::IMAGE, tag);
    else if (kind == "skeleton")
        item = make(RES_TYPE::SKELETON, path + "/skeleton.json", path + "/skeleton.png",
                    path + "/skeleton.atlas");
    else if (kind == "spritesheet" || kind == "plist")
        item = make(RES_TYPE::SHEET, path + ".plist", path + ".pvr.ccz");
    else if (kind == "particle")
        item = make("particle", path + ".plist");
    else
        throw std::runtime_error(base::Format("can't get resTag %s resItem tailTag %s", tag, kind));
    if (tag.size() < text.size())
        item.param = text.substr(tag.size() + 1, text.find('@', tag.size() + 1) - tag.size() - 1);
    return item;
}

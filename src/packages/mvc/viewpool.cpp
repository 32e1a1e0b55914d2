#include "packages/mvc/viewpool.h"

#include "base/clock.h"
#include "base/log.h"
#include "engine/engine.h"
#include "packages/mvc/viewbase.h"

void ViewPool::SetViewPoolSize(const std::string& viewName, int size) {
    pools_[viewName].size = size;
    StartViewPrepare();
}

void ViewPool::StartViewPrepare() {
    double now = base::TheClock().MonotonicTime();
    if (nextPrepare_ > now) return;  // a series of preparations is running or has just ended
    nextPrepare_ = now + 10;
    engine::TheEngine().scheduler.Once(0, [this] { Prepare(); });
}

void ViewPool::Prepare() {
    nextPrepare_ = base::TheClock().MonotonicTime() + 10;
    for (auto& [name, pool] : pools_) {
        if (static_cast<int>(pool.views.size()) >= pool.size) continue;
        size_t count = pool.views.size();
        pool.preparing = true;
        bool made = base::RunGuarded("pooled view", [&, &name = name] { create_(name); });
        pool.preparing = false;
        if (made && pool.views.size() > count) {
            pool.views.back().user.reset();
            engine::TheEngine().scheduler.Once(0, [this] { Prepare(); });
        }
        return;
    }
}

ViewPtr ViewPool::PopView(const std::string& viewName) {
    auto found = pools_.find(viewName);
    if (found == pools_.end() || found->second.preparing) return nullptr;
    for (Entry& entry : found->second.views) {
        // A view that was handed out might not have a parent yet.
        bool used = !entry.user.expired() && entry.view.use_count() > 1;
        if (entry.view->Parent() || used) continue;
        ViewPtr view = entry.view;
        entry.user = view->LifeToken();
        view->SetScale(1);
        view->SetPosition(0, 0);
        view->reCreate();
        return view;
    }
    return nullptr;
}

void ViewPool::InitView(const ViewPtr& view) {
    auto found = pools_.find(view->getName());
    int configured = found == pools_.end() ? 0 : found->second.size;
    if (view->GetClass().pool != configured)
        printError("find view %s USEVIEWPOOL %d not equal viewPool config", view->getName(),
                   view->GetClass().pool);
    if (found != pools_.end()) found->second.views.push_back({view, view->LifeToken()});
}

void ViewPool::ClearView() {
    for (auto& [name, pool] : pools_)
        for (Entry& entry : std::exchange(pool.views, {}))
            if (!entry.view->Parent()) entry.view->Cleanup();
}

int ViewPool::Count(const std::string& viewName) const {
    auto found = pools_.find(viewName);
    return found == pools_.end() ? 0 : static_cast<int>(found->second.views.size());
}

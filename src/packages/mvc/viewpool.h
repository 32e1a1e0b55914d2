// Views that lists show by the dozen are built ahead of use, one a frame, and handed out again.
#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

class ViewBase;
using ViewPtr = std::shared_ptr<ViewBase>;

class ViewPool {
  public:
    explicit ViewPool(std::function<void(const std::string& viewName)> create) : create_(std::move(create)) {}

    void SetViewPoolSize(const std::string& viewName, int size);
    void StartViewPrepare();
    // A view that nobody uses; null when there is none. Its former parent cleaned it up: `reCreate` makes it new.
    ViewPtr PopView(const std::string& viewName);
    // Every view that is created passes here; those of a pooled name join their pool.
    void InitView(const ViewPtr& view);
    // Drops all views. Those still shown end with their parent.
    void ClearView();
    int Count(const std::string& viewName) const;

  private:
    struct Entry {
        ViewPtr view;
        std::weak_ptr<void> user;  // the view's life when it was handed out: it ends with the next cleanup
    };
    struct Pool {
        int size = 0;
        bool preparing = false;
        std::vector<Entry> views;
    };
    void Prepare();

    std::function<void(const std::string&)> create_;
    std::map<std::string, Pool> pools_;
    double nextPrepare_ = 0;
};

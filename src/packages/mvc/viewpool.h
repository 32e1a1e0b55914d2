// Views that lists show in large numbers are built in advance, one per frame, and reused.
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
    // A view that isn't in use; null if there is none. The view was cleaned up with its previous parent, so
    // its `reCreate` is called to restore it.
    ViewPtr PopView(const std::string& viewName);
    // Called for every new view. Adds it to the pool of its name, if there is one.
    void InitView(const ViewPtr& view);
    // Drops all views. Views that are still shown are destroyed together with their parent.
    void ClearView();
    int Count(const std::string& viewName) const;

  private:
    struct Entry {
        ViewPtr view;
        std::weak_ptr<void> user;  // expires when the view is cleaned up, which ends its current use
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

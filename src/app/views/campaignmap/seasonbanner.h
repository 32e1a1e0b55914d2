// Banner above the war map that alternates between the season and current events of the war.
#pragma once
#include "engine/text.h"
#include "packages/mvc/viewbase.h"

class SeasonBanner {
  public:
    explicit SeasonBanner(ViewBase& scene) : scene_(scene) {}
    void Start();
    engine::NodePtr Root() const { return ndSeasonInfo.Ptr(); }

  private:
    void Refresh();
    void ShowSeason(bool runs);

    ViewBase& scene_;
    Member<engine::Node> ndSeasonInfo{scene_, "ndSeasonInfo"}, ndAutoSwitch{scene_, "ndAutoSwitch"};
    Member<engine::Text> seasonInfo{scene_, "seasonInfo"};
    Members<engine::Text> lbWarDesc{scene_, "lbWarDesc"};
    std::optional<bool> shown_;  // whether the shown season is running; nullopt while nothing is shown
    bool isAppearing_ = false, needsRefresh_ = false;
};

// The war's lessons: a scripted first war on cities that stand for some of the player's own country.
#pragma once
#include <map>

#include "app/models/support/config.h"
#include "engine/node.h"
#include "packages/mvc/managers.h"

class GuideWarMgr final : public ManagerBase {
  public:
    bool isGuide = false;  // the lessons run

    void initPlayer();     // after the login
    void enterGuideWar();  // whenever the player enters the war map
    void guideOver(int reason = 0);
    void checkGuideOver();

    // Between a real city and the lesson's city on it; the city itself while there are no lessons, 0 for one
    // outside them.
    int64_t getGuideCity(int64_t city) const;
    int64_t getOriginalCity(int64_t city) const;
    int64_t Original(int64_t city) const;  // the real city of any city
    bool isGuideCity(int64_t city) const { return originals_.contains(city); }
    int64_t getBigGuideCityId() const;

    bool checkCityOwnCountry(int64_t city) const;
    // 0 over; 1 small cities are left to take, 2 the big one is, 3 it is under attack, 4 all taken, 5 only
    // the big one is.
    int checkBigCityState() const;
    void onCityChanged();

    void guidePlot();
    void openGuide1(engine::Node* target = nullptr);
    void openGuide2(engine::Node* target = nullptr);
    void finishGuide2() { finished2_ = true; }
    bool isEnterByGuide() const { return enteredByGuide_; }
    void clearEnterByGuide() { enteredByGuide_ = false; }

    void watchPlay();
    void watchOver();

    const script::Methods* ScriptMethods() const override;
    script::Value ScriptGet(std::string_view name) override;

  private:
    void Start();
    void Close();
    void ShowOverlay(const char* step, std::weak_ptr<engine::Node>& target, bool& shown, bool isSecond);
    void FollowOverlay(const std::shared_ptr<engine::Node>& overlay);

    std::map<int64_t, int64_t> guideCities_, originals_;  // real -> lesson's, and back
    bool started_ = false, listening_ = false;
    std::optional<int> state_;
    bool plotShown_ = false, shown1_ = false, shown2_ = false, finished2_ = false, enteredByGuide_ = false;
    std::weak_ptr<engine::Node> target1_, target2_;
    ConfigTable lessons_{"war/warguide_army"};
};

inline GuideWarMgr& WarLessons() { return GetManager<GuideWarMgr>(); }

// Plays the game from the first login on by following what the screen shows: taps where the guide's hand
// points, reads stories to the end, and taps the task bar when there is nothing else to do.
//
//     struct Sleeper : GuidedPlayer {};
//     TEST_F(Sleeper, ...) { Begin(); EXPECT_TRUE(FollowGuides(10, [] { return HasReachedTask(10003); })); }
#pragma once
#include "app/models/guide/guideplaces.h"
#include "devserver/server.h"
#include "support/game.h"

class GuidedPlayer : public Game {
  protected:
    void SetUp() override;
    void TearDown() override;

    // ---- playing the game

    // Returns the value of $KEPT, which can name a file to store the world in. The next run continues from
    // that file.
    static std::string WorldPath();
    void Begin(const std::string& account = "anna");
    void LogIn();
    void LogOut();
    // Logs out, calls `meanwhile`, and logs in again after `seconds`.
    void StayAway(int64_t seconds, const std::function<void()>& meanwhile = nullptr);
    double MinutesPlayed() const { return static_cast<double>(server.realm.Now() - created) / 60; }
    static int64_t CurrentTask();  // the current main task
    static bool HasReachedTask(int64_t task);  // whether the main tasks have got as far as `task`

    // Plays until `isDone` returns true: follows the guide's hand, or the task bar if there is no hand, and
    // closes other windows that open. Returns false if `minutes` have passed or nothing new happens.
    bool FollowGuides(double minutes, const std::function<bool()>& isDone);
    bool ReactToScreen();  // looks at the screen once and reacts; false if there is nothing to react to
    bool ReactWithoutHand();
    virtual void OnActed() {}
    virtual bool ReplacesGuideTap() { return false; }  // returns true to replace the tap that the hand shows
    virtual void OnIdle() {}

    // What most players do on their first day, as soon as they can.
    bool recruitsEarly = true, appointsGreatHero = true, wearsGifts = true;
    void RecruitEarly();
    void AppointGreatHero();
    void WearFirstGift();
    static bool IsArmed();
    void DeploySoldiers();
    static void DeployAll(const std::map<int, int>& slots);  // slots by soldier type
    static void Deploy(size_t stack, int slot);
    bool IsDeploying();
    bool TryDeploy();

    // ---- reading the screen

    static bool IsMap(const std::string& view);
    static constexpr const char* fight = "combat.combatscene";
    engine::Node& TopView();  // ignores guide overlays
    std::string TopViewName() { return TopView().Name(); }
    bool WaitForView(const char* view);
    std::string HandTarget();
    bool HasCameraMoved();  // whether the map has moved since the last call
    static script::Value GuidePlaceOf(const std::string& kind,
                                      int64_t which = 0);  // a place as guides describe it
    static engine::NodePtr FindBelow(engine::Node& from, const std::function<bool(engine::Node&)>& test);

    // ---- input and time

    void RunFor(double seconds);
    virtual void OnFrame(double frame) { static_cast<void>(frame); }
    void PauseFor(double seconds);  // lets time pass that a real player needs to read
    virtual void Note(const std::string& what);
    static void TakePicture();
    void AwaitTouches();
    void Touch(const std::string& name);
    bool Press(const script::Value& at);  // returns false if the place isn't visible
    bool PressAny(const std::function<bool(engine::Node&)>& test);
    void TapMiddle(engine::Node& node);
    bool ClosePopup();  // taps its close button or beside it; returns false on a map and in a fight
    void CloseAllPopups();
    void CloseUntilQuiet();  // reacts to what appears until the screen stays unchanged
    void AdvanceTime(int64_t seconds);

    dev::Server server{0, WorldPath()};
    dev::Lord& Lord() {
        return server.FindOrCreateLord(account_);
    }  // available while the player is logged out, too
    int64_t created = 0;
    std::string last;  // the last noted action
    int again = 0;  // repeats of `last`

  private:
    std::string account_;
    double thought_ = 0;  // seconds that haven't been added to the clock yet
    double away_ = 0;  // minutes spent logged out
    bool giftWaits_ = false;
    engine::Vec2 camera_;
    std::map<int, int> defeats_;  // number of defeats by battle board
};

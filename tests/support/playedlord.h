// A lord who is played from his first login by what the screen shows: he taps where the hand points, hears stories to their end, and asks
// the bar when nothing else calls him.
//
//     struct Sleeper : PlayedLord {};
//     TEST_F(Sleeper, ...) { Begin(); EXPECT_TRUE(FollowHand(10, [] { return HasCome(10003); })); }
#pragma once
#include "app/models/guide/guideplaces.h"
#include "devserver/server.h"
#include "support/game.h"

class PlayedLord : public Game {
  protected:
    void SetUp() override;
    void TearDown() override;

    // ---- his life

    // $KEPT names a file in which the world is kept: the next run goes on there.
    static std::string KeptIn();
    void Begin(const std::string& account = "anna");
    void LogIn();
    void Leave();
    void StayAway(int64_t seconds,
                  const std::function<void()>& meanwhile = nullptr);  // leaves, and comes back then
    double Minutes() const { return static_cast<double>(server.realm.Now() - created) / 60; }
    static int64_t Task();  // of the king's line
    static bool HasCome(int64_t task);  // that far on it

    // Follows the hand, else the bar, and leaves what opens beside them. False: so many minutes weren't enough, or nothing new comes.
    bool FollowHand(double minutes, const std::function<bool()>& isDone);
    bool Act();  // one look at the screen and what follows from it; false: nothing calls him
    bool GoesOnByHimself();  // where no hand hurries him
    virtual void Acted() {}
    virtual bool DoesOtherwise() { return false; }  // than the hand shows
    virtual void IsIdle() {}

    // What most do on their first day, as soon as they may.
    bool recruitsEarly = true, isLedByTheGreatOne = true, wearsGifts = true;
    void RecruitEarly();
    void LetTheGreatOneLead();
    void TakeTheFirstGift();
    static bool IsArmed();
    void Arrange();  // his soldiers, before a fight
    static void DeployAll(const std::map<int, int>& slots);  // by type
    static void Deploy(size_t stack, int slot);
    bool IsDeploying();
    bool Deploys();

    // ---- what he sees

    static bool IsMap(const std::string& view);
    static constexpr const char* fight = "combat.combatscene";
    engine::Node& TopView();  // hands left aside
    std::string Top() { return TopView().Name(); }
    bool Opens(const char* view);
    std::string HandAt();
    bool CameraFlies();  // since he looked last
    static script::Value Kind(const std::string& kind, int64_t which = 0);  // of a guide's place
    static engine::NodePtr FindBelow(engine::Node& from, const std::function<bool(engine::Node&)>& test);

    // ---- what he does

    void Watch(double seconds);
    virtual void Watched(double frame) { static_cast<void>(frame); }
    void Think(double seconds);  // what a player reads takes time, too
    virtual void Note(const std::string& what);
    static void TakePicture();
    void Touch(const std::string& name);
    bool Press(const script::Value& at);  // false: it isn't there, or takes no taps now
    bool PressAny(const std::function<bool(engine::Node&)>& test);
    void TapMiddle(engine::Node& node);
    bool LeavePopup();  // by its button, or a tap beside it; false on a map
    void LeaveAll();
    void ComeToRest();  // whatever tells something is heard to its end
    void Pass(int64_t seconds);

    dev::Server server{0, KeptIn()};
    dev::Lord& Lord() { return server.LordOf(account_); }  // also while he is away
    int64_t created = 0;
    std::string last;  // that he did
    int again = 0;  // so often

  private:
    std::string account_;
    double thought_ = 0;  // seconds
    double away_ = 0;  // minutes
    bool giftWaits_ = false;
    engine::Vec2 camera_;
    std::map<int, int> defeats_;  // by board
};

// One place of the city's two work queues: at work, free, or to be hired.
#pragma once
#include "app/views/city/hiring.h"
#include "engine/button.h"
#include "engine/loadingbar.h"
#include "packages/mvc/viewbase.h"
#include "rules/records/records.h"

bool IsBeginnersCity();  // its free queues draw attention

class QueueRow final : public ViewBase {
  public:
    // `leave` closes the panel when another one comes. Rows of the older panel know neither the monthly card
    // nor help, tell each price and finish a building without a question.
    void Setup(Queue queue, int64_t number, std::function<void()> leave, bool isOlder = false);
    void Show(const RecordPtr& work);  // null: nothing is being done here

  private:
    void ShowBuilding(const RecordPtr& work);
    void ShowTraining(const RecordPtr& work);
    void ShowFree();
    void ShowPrice(int64_t currency, double price);
    void ShowWork(const std::string& icon, const std::string& name, int64_t left, double percent);
    void ScaleIcon(float artists);
    void SpeedUp();
    void SpeedUpBuilding();
    void SpeedUpTraining();
    void Hire();
    void GoToWork();

    Member<engine::Node> ndIcon{*this, "ndIcon"}, working{*this, "working"},
        optCostType{*this, "optCostType"};
    Maybe<engine::Node> rest{*this, "rest"},
        unlock{*this, "unlock"};  // panels of a free place and of a new one
    Maybe<engine::Node> lyTime{*this, "lyTime"};
    Member<engine::Text> lbName{*this, "lbName"}, lbTime{*this, "lbTime"},
        optCostValue{*this, "optCostValue"}, optCostFree{*this, "optCostFree"};
    Member<engine::LoadingBar> timeBar{*this, "timeBar"};
    Member<engine::Button> btSpeed{*this, "btSpeed"}, btHelp{*this, "btHelp"}, btAdd{*this, "btAdd"},
        btOpon{*this, "btOpon"};
    Member<engine::Node> imgDot{*this, "imgDot"};

    std::optional<float> iconScale_;  // the layout's
    Queue queue_ = Queue::Build;
    int64_t number_ = 0;
    bool isOlder_ = false;
    RecordPtr work_;
    std::function<void()> leave_;
};

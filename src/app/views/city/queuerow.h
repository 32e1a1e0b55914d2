// A row for one place of the city's two work queues: busy, free, or available for hire.
#pragma once
#include "app/views/city/hiring.h"
#include "engine/button.h"
#include "engine/loadingbar.h"
#include "packages/mvc/viewbase.h"
#include "record/names/army.h"
#include "record/names/city.h"
#include "rules/records/records.h"

bool IsBeginnersCity();  // in a beginner's city free queues are highlighted

class QueueRow final : public ViewBase {
  public:
    // `leave` closes the panel when another screen opens. Rows of the older panel offer neither the monthly
    // card nor help, show all prices and finish a building without a confirmation.
    void Setup(Queue queue, int64_t number, std::function<void()> leave, bool isOlder = false);
    void Show(const RecordPtr& work);  // null for a place without work

  private:
    void ShowBuilding(const PtrTo<record::homebuilding>& work);
    void ShowTraining(const PtrTo<record::trainsoldier>& batch);
    void ShowFree();
    void ShowPrice(int64_t currency, double price);
    void ShowWork(const std::string& icon, const std::string& name, int64_t left, double percent);
    void ScaleIcon(float customScale);
    void SpeedUp();
    void SpeedUpBuilding();
    void SpeedUpTraining();
    void Hire();
    void OpenWorkScreen();

    Member<engine::Node> ndIcon{*this, "ndIcon"}, working{*this, "working"},
        optCostType{*this, "optCostType"};
    Maybe<engine::Node> rest{*this, "rest"},
        unlock{*this, "unlock"};  // panels for a free place and for one that can be hired
    Maybe<engine::Node> lyTime{*this, "lyTime"};
    Member<engine::Text> lbName{*this, "lbName"}, lbTime{*this, "lbTime"},
        optCostValue{*this, "optCostValue"}, optCostFree{*this, "optCostFree"};
    Member<engine::LoadingBar> timeBar{*this, "timeBar"};
    Member<engine::Button> btSpeed{*this, "btSpeed"}, btHelp{*this, "btHelp"}, btAdd{*this, "btAdd"},
        btOpon{*this, "btOpon"};
    Member<engine::Node> imgDot{*this, "imgDot"};

    std::optional<float> iconScale_;  // scale from the layout
    Queue queue_ = Queue::Build;
    int64_t number_ = 0;
    bool isOlder_ = false;
    RecordPtr work_;
    std::function<void()> leave_;
};

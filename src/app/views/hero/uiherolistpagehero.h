// The player's heroes, with the training slots. In dismissal mode, heroes are selected to be dismissed.
#pragma once
#include <map>

#include "app/controls/tableviewutil.h"
#include "engine/text.h"
#include "record/names/army.h"
#include "rules/records/records.h"

class UIHeroListPageHero final : public ViewBase {
  public:
    enum Status { NORMAL = 1, DISMISS };
    // Mode in which the next page opens. The tavern leads directly to the dismissal.
    inline static Status initStatus = NORMAL;

  private:
    using HeroMap = std::map<int64_t, PtrTo<record::hero>>;
    struct TrainSlot : Scope {
        Member<engine::Node> ndHead{*this, "ndHead"}, imgLock{*this, "imgLock"}, imgAdd{*this, "imgAdd"},
            imgDot{*this, "imgDot"}, lyTime{*this, "lyTime"}, imgBell{*this, "imgBell"},
            trainComplete{*this, "trainComplete"};
        Member<engine::Text> lbTime{*this, "lbTime"};
    };
    struct QualityButton : Scope {
        Member<engine::Node> qualityBG{*this, "qualityBG"}, qualityGou{*this, "qualityGou"};
    };

    void onCreate(CallArgs) override;
    void SetStatus(Status status);
    void Refresh();
    void FillCell(engine::Node& cell, const RecordPtr& hero);
    void HandleTap(const PtrTo<record::hero>& hero, int index);
    void OpenHero(const PtrTo<record::hero>& hero);

    // Training
    void ShowTraining();
    void ShowTrainSlot(int number, const PtrTo<record::herotrain>& training);
    void TapTrainSlot(int number);
    static bool IsSlotUnlocked(int number);

    // Dismissal
    void ToggleForDismissal(const PtrTo<record::hero>& hero, int index);
    void PickQuality(int number);
    void ClearPicks();
    void Dismiss();
    void EndDismissal();
    void CheckTimeout(double elapsed);

    Member<engine::Node> panelHeroTable{*this, "panelHeroTable"}, lyNormal{*this, "lyNormal"},
        lyHeroSacrifice{*this, "lyHeroSacrifice"}, panelDismiss{*this, "panelDismiss"};
    Member<engine::Widget> btnDismiss{*this, "btnDismiss"}, btnCancelDismiss{*this, "btnCancelDismiss"},
        buttonDismiss{*this, "buttonDismiss"};
    Member<engine::Text> labelHeroCount{*this, "labelHeroCount"};
    Members<TrainSlot> btTrain{*this, "btTrain"};
    Members<QualityButton> selQuality{*this, "selQuality"};

    std::shared_ptr<ListView> grid_;
    Status status_ = NORMAL;
    PtrsTo<record::hero> shown_;
    PtrsTo<record::herotrain> trainings_;
    bool canTrain_ = false;

    HeroMap picked_, removing_;
    // Seconds without a refresh, while a dismissal waits for its reply or its effect is running.
    double refreshPause_ = 0;
};

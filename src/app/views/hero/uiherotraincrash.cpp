#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/feedback.h"
#include "app/controls/hastytap.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/popup.h"
#include "app/controls/usedup.h"
#include "app/models/askforpayment.h"
#include "app/models/guide/guideplaces.h"
#include "app/views/base/costwidgets.h"
#include "app/views/hero/heroinfo.h"
#include "base/format.h"
#include "config/heroes.h"
#include "engine/engine.h"
#include "engine/loadingbar.h"
#include "message/heroes.h"
#include "record/army.h"
#include "record/player.h"
#include "rules/economy/currencytypes.h"
#include "rules/economy/droptypes.h"
#include "rules/hero/heromanager.h"
#include "rules/hero/heroraising.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {

// Buys experience immediately for a hero in training. The first purchases of a day can be free.
class UIHeroTrainCrash final : public ViewBase {
    Member<engine::Text> lbExp{*this, "lbExp"}, lbDesc{*this, "lbDesc"}, lbFreeTimes{*this, "lbFreeTimes"},
        lbCost{*this, "lbCost"};
    Member<LoadingBar> expBar{*this, "expBar"};
    Member<Node> lbFree{*this, "lbFree"}, ndFreeTimes{*this, "ndFreeTimes"}, ndCost{*this, "ndCost"},
        ndCostIcon{*this, "ndCostIcon"};
    Member<Widget> btCrash{*this, "btCrash"};
    int64_t trainingId = 0;
    PtrTo<record::herotrain> training;
    PtrTo<record::hero> hero;

    void onCreate(CallArgs args) override {  // args: the training's dataId
        trainingId = args[0].Int();
        btCrash->OnClick([this] { SpeedUp(); });
        // Guides don't lead to purchases that cost something.
        RegisterGuidePlace(*this, "crash", [this](int64_t) {
            return Heroes().IsTrainCrashFree() ? GuidePlace{btCrash->Self()} : GuidePlace{};
        });
        Refresh();
        hero ? OpenSecondaryView(*this) : CloseSecondaryView(*this);
    }

    static config::trainingspeedup SpeedUpOffer(int64_t ahead = 0) {
        return Heroes().GetTrainCrashTmpl(Heroes().GetTrainCrashTimes() + 1 + ahead);
    }
    static Cost Price() { return {DROP_TYPE::Currency, CURRENCY_TYPE::RMB, SpeedUpOffer().cost()}; }

    int64_t GainedExp() const { return ExpOfTraining(SpeedUpOffer().exptime(), training->trainLv()); }

    // Number of consecutive free purchases. The last row of the table applies to all further purchases,
    // so counting stops at 100.
    static int64_t CountFreeSpeedUps() {
        int64_t count = 1;
        while (count < 100) {
            const config::trainingspeedup next = SpeedUpOffer(count);
            if (!next || next.cost() > 0) return count;
            ++count;
        }
        return count;
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        training = GetRecord<record::herotrain>(trainingId);
        hero = training ? GetRecord<record::hero>(training->heroId()) : nullptr;
        if (!hero) return CloseSecondaryView(*this);  // the training has ended
        if (!SpeedUpOffer()) return;
        HeroInfo info(hero);
        script::Value whole = Heroes().GetLevelMaxExp(info.quality(), info.level());
        int64_t percent = whole.IsNil() ? 100 : info.exp() * 100 / std::max<int64_t>(1, whole.Int());
        SetLocalString(*lbExp, info.level(), whole.IsNil() ? "100" : base::Format("%02d", percent));
        expBar->SetPercent(static_cast<float>(percent));
        SetLocalString(*lbDesc, GainedExp());
        bool free = Heroes().IsTrainCrashFree();
        int64_t times = free ? CountFreeSpeedUps() : 0;
        lbFree->SetVisible(free);
        ndFreeTimes->SetVisible(times > 1);
        SetLocalString(*lbFreeTimes, times);
        ndCost->SetVisible(!free);
        SetCostComp({.icon = &*ndCostIcon, .amount = &*lbCost}, Price());
    }

    void SpeedUp() {
        if (!hero || !training || !SpeedUpOffer()) return;
        if (hero->level() >= PlayerRecord()->level()) return FloatMsg("英雄等级不能超过领主等级", false);
        if (Price().value > 0) {
            Refresh();
            if (!AskForPayment(Price())) return;
        } else {
            ExpectRecordChange("herotraincrash");
            if (CountFreeSpeedUps() == 1) RefuseHastyNextTap();  // the next purchase isn't free
        }
        AskServer(*this, request::Hero_TrainCrash{.heroId = hero->dataId()}, [this, gain = GainedExp()] {
            FloatMsg(GetDesc("英雄经验+{1}", gain), true);
            Refresh();
        });
    }
};

const ViewClass heroTrainCrashView{
    "hero.uiherotraincrash", {.layout = "ui/hero/hero_train_crash.csb"}, Make<UIHeroTrainCrash>};

}  // namespace

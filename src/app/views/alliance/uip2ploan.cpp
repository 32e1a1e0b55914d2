#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/hastytap.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/sliderbar.h"
#include "app/controls/tab.h"
#include "app/controls/timeutil.h"
#include "app/controls/usedplaces.h"
#include "app/views/base/currencywidgets.h"
#include "message/social.h"
#include "record/alliance.h"
#include "rules/clock/servertime.h"
#include "rules/economy/currencymanager.h"
#include "rules/economy/hourlyyields.h"
#include "rules/social/alliancemanager.h"

using namespace engine;

namespace {

enum LoanPage { NORMAL = 1, REFUND, APPLY };

// Amount and hourly repayment of a loan.
struct LoanTerms : Scope {
    Member<Node> ndAmount{*this, "ndAmount"}, ndRefund{*this, "ndRefund"};
    Member<Text> lbAmount{*this, "lbAmount"}, lbRefund{*this, "lbRefund"};

    void Show(int64_t currency, double amount, double hourly) {
        lbAmount->SetText(Currencies().GetCurrencyTotleString(amount));
        SetLocalString(*lbRefund, Currencies().GetCurrencyName(currency), std::ceil(hourly));
        for (Node* icon : {&*ndAmount, &*ndRefund}) SetCurrency(currency, 0, {icon});
    }
};
// A running loan, or a request that waits for a lender. Both last one day.
struct PendingLoan : LoanTerms {
    Member<Text> lbTime{*this, "lbTime"};
    Member<LoadingBar> barTime{*this, "barTime"};
    Maybe<Text> lbLender{*this, "lbLender"};
    Maybe<Button> btCancel{*this, "btCancel"};

    void StartCountdown(int64_t begin) {
        SetTimeCountDown(*lbTime, {}, begin + secondsPerDay, nullptr, [this](int64_t left) {
            barTime->SetPercent(static_cast<float>(left) * 100 / secondsPerDay);
        });
    }
};

struct CurrencyTab : Scope {
    Member<Node> ndIcon{*this, "ndIcon"};
};

struct RunningLoan {
    PtrTo<record::playerborrow> record;
    double hourly = 0;
};
// The loan that the player is paying back. `record` is null if there is none.
RunningLoan OwnLoan() {
    RunningLoan loan;
    for (const auto& record : AllRecords<record::playerborrow>({.borrowPlayerId = PlayerId()})) {
        if (!IsInFuture(record->endTime() + 1)) return {};
        if (!loan.record) loan.record = record;
        loan.hourly += std::ceil(PerHour(record->buildAmt(), record->buildTime()));
    }
    return loan;
}

class UIP2PLoan final : public ViewBase {
    Member<Node> lyNormal{*this, "lyNormal"};
    Members<LoanTerms> terms{*this, "terms"};
    Members<PendingLoan> pending{*this, "pending"};  // running loan, open request
    Members<CurrencyTab> btCurrency{*this, "btCurrency"};
    Member<Button> btnMinus{*this, "btnMinus"}, btnPlus{*this, "btnPlus"}, btnMax{*this, "btnMax"},
        btApply{*this, "btApply"};
    Member<Slider> sliderBuy{*this, "sliderBuy"};
    std::unique_ptr<Tab> tab;
    std::unique_ptr<UISliderBar> steps;
    int currency = 0;
    std::optional<LoanPage> shownPage;

    void onCreate(CallArgs) override {
        steps = std::make_unique<UISliderBar>(
            *this, UISliderBar::Parts{*btnMinus, *btnPlus, &*sliderBuy, nullptr, &*btnMax}, 1,
            [this](int) { ShowTerms(); });
        btApply->OnClick([this] { RequestLoan(); });
        Refresh();
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        const RunningLoan loan = OwnLoan();
        RecordPtr request = OneRecord<record::countryBorrow>({.borrowPlayerId = PlayerId()});
        if (!request)  // between seasons the player has no country, only the alliance gets the request
            request = OneRecord<record::guildborrow>({.borrowPlayerId = PlayerId()});
        const bool waits = request && request->Int("lendPlayerId") == 0 &&
                           IsInFuture(request->Int("borrowTime") + secondsPerDay);
        const LoanPage page = loan.record ? REFUND : waits ? APPLY : NORMAL;
        lyNormal->SetVisible(page == NORMAL);
        for (int i = 1; i <= pending.Count(); ++i) {
            pending[i].Root().SetVisible(page == i + 1);
            if (page != i + 1) StopTimeCountDown(*pending[i].lbTime);
        }
        const bool isNew = std::exchange(shownPage, page) != page;
        if (page == NORMAL) return isNew ? ResetRequest() : steps->setMaxAmount(StepCount());
        PendingLoan& shown = pending[page - 1];
        if (page == REFUND) {
            shown.Show(loan.record->borrowType(), loan.record->borrowAmt(), std::abs(loan.hourly));
            SetLocalString(*shown.lbLender, loan.record->lendPlayerName());
            return shown.StartCountdown(loan.record->lendTime());
        }
        const int64_t type = request->Int("borrowType");
        shown.Show(type, request->Number("borrowAmt"),
                   Alliances().GetRefundRate(type, request->Number("borrowAmt")));
        shown.StartCountdown(request->Int("borrowTime"));
        shown.btCancel->OnClick([this, id = request->dataId()] {
            if (!IsHastyTap()) AskServer(*this, request::Country_BorrowCancel{.borrowId = id});
        });
    }

    // ---- asking for a loan

    void ResetRequest() {
        tab = std::make_unique<Tab>();
        for (int i = 1; i <= HideUnusedAndCountUsed(btCurrency, std::size(yieldedCurrencies)); ++i) {
            SetCurrency(yieldedCurrencies[i - 1], 0, {&*btCurrency[i].ndIcon});
            tab->AddTabButton(btCurrency[i].RootAs<Button>(), [this](int number) {
                currency = yieldedCurrencies[number - 1];
                steps->setMaxAmount(StepCount());
                steps->setCurAmount(1);
            });
        }
        tab->Select(1);
    }
    int StepCount() const {
        const LoanRange range = Alliances().GetLoanLimit(currency);
        return static_cast<int>(std::max<int64_t>(0, range.most - range.least) / LoanStep(range.least)) + 1;
    }
    int64_t RequestedAmount() const {
        const int64_t least = Alliances().GetLoanLimit(currency).least;
        return least + (steps->Amount() - 1) * LoanStep(least);
    }
    void ShowTerms() {
        const auto amount = static_cast<double>(RequestedAmount());
        terms[1].Show(currency, amount, Alliances().GetRefundRate(currency, amount));
    }
    void RequestLoan() {
        if (!IsHastyTap())
            AskServer(*this, request::Country_BorrowCreate{
                                 .playerId = PlayerId(), .currency = currency, .amount = RequestedAmount()});
    }
};

const ViewClass p2PLoanView{"alliance.uip2ploan", {.layout = "ui/alliance/p2p_loan.csb"}, Make<UIP2PLoan>};

}  // namespace

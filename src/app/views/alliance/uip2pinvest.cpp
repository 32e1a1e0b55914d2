#include "app/controls/binding.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/timeutil.h"
#include "app/controls/usedplaces.h"
#include "app/views/base/currencywidgets.h"
#include "config/city.h"
#include "record/alliance.h"
#include "rules/city/citymgr.h"
#include "rules/clock/servertime.h"
#include "rules/economy/currencymanager.h"
#include "rules/economy/hourlyyields.h"
#include "rules/tables/logicglobaldef.h"

using namespace engine;

namespace {

// Seconds that a city building needs to produce the currency once.
int64_t ProductionSeconds(int64_t currency) {
    for (const script::Entry& entry : City().GetBuildingTmpls().Entries()) {
        const config::building building = entry.value.AsTable();
        if (!CityMgr::IsProducer(building) || building.param() != currency) continue;
        if (const config::producer first = City().GetOreTmpl(building.tmplId()).Sub(1))
            return std::max<int64_t>(1, first.buildTime());
    }
    return 1;
}

struct Investment {
    PtrTo<record::playerborrow> loan;  // a loan can have several records; this is the first
    double income = 0;  // per hour
};

// Repayments of the loans that the player has granted.
class UIP2PInvest final : public ViewBase {
    struct Income : Scope {
        Member<Node> ndIcon{*this, "ndIcon"}, lbNone{*this, "lbNone"};
        Member<Text> lbYield{*this, "lbYield"};
    };
    struct Loan : Scope {
        Member<Text> lbInfo{*this, "lbInfo"}, lbTime{*this, "lbTime"};
    };
    Members<Income> income{*this, "income"};
    Members<Loan> loans{*this, "loans"};
    Member<Text> lbCount{*this, "lbCount"};

    void onCreate(CallArgs) override { Refresh(); }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        std::map<int64_t, Investment> byBorrower;
        std::map<int64_t, double> byCurrency;
        for (const auto& record : AllRecords<record::playerborrow>({.lendPlayerId = PlayerId()})) {
            if (!IsInFuture(record->endTime())) continue;
            const double hourly =
                PerHour(record->buildAmt(), static_cast<double>(ProductionSeconds(record->borrowType())));
            Investment& investment = byBorrower[record->borrowPlayerId()];
            if (!investment.loan) investment.loan = record;
            investment.income += hourly;
            byCurrency[record->borrowType()] += hourly;
        }
        for (int i = 1; i <= HideUnusedAndCountUsed(income, std::size(yieldedCurrencies)); ++i) {
            const double sum = byCurrency[yieldedCurrencies[i - 1]];
            SetCurrency(yieldedCurrencies[i - 1], 0, {&*income[i].ndIcon});
            income[i].lbYield->SetVisible(sum > 0);
            income[i].lbNone->SetVisible(sum <= 0);
            SetLocalString(*income[i].lbYield, sum);
        }
        std::vector<Investment> list;
        for (const auto& [borrower, investment] : byBorrower) list.push_back(investment);
        std::stable_sort(list.begin(), list.end(), [](const Investment& a, const Investment& b) {
            return a.loan->lendTime() < b.loan->lendTime();
        });
        for (int i = 1; i <= loans.Count(); ++i)
            Show(loans[i], i <= static_cast<int>(list.size()) ? &list[static_cast<size_t>(i - 1)] : nullptr);
        SetLocalString(*lbCount, static_cast<int64_t>(list.size()),
                       LogicGlobalDef.Int("Country_BorrowTotleLend"));
    }

    static void Show(Loan& row, const Investment* investment) {
        row.Root().SetVisible(investment != nullptr);
        if (!investment) return StopTimeCountDown(*row.lbTime);
        const auto& loan = *investment->loan;
        SetLocalString(*row.lbInfo, loan.borrowPlayerName(),
                       Currencies().GetCurrencyTotleString(loan.borrowAmt()),
                       Currencies().GetCurrencyName(loan.borrowType()), investment->income);
        SetTimeCountDown(*row.lbTime, {}, loan.lendTime() + secondsPerDay);
    }
};

const ViewClass p2PInvestView{
    "alliance.uip2pinvest", {.layout = "ui/alliance/p2p_invest.csb"}, Make<UIP2PInvest>};

}  // namespace

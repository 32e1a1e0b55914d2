#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/feedback.h"
#include "app/controls/recordwait.h"
#include "app/models/askforpayment.h"
#include "app/views/alliance/communicate/offercard.h"
#include "app/views/base/features.h"
#include "message/social.h"
#include "rules/economy/currencymanager.h"
#include "rules/economy/droptypes.h"
#include "rules/war/campaignmapmgr.h"

using namespace engine;

namespace {

// A loan request without a lender.
class UINodeInvest final : public OfferCard, public FeedCell {
    void onUpdate(const FeedItem& item) override {
        const RecordPtr loan = item.data;
        const int64_t work = loan->Int("borrowPlayerWorkId");
        ShowIcon("other/invest");
        ShowPerson(loan->Text("borrowPlayerName"), 0, work ? War().GetCountryWorkName(work) : "");
        SetLocalString(*lbInfo, loan->Int("borrowAmt"),
                       Currencies().GetCurrencyName(loan->Int("borrowType")));
        BindAction(
            [loan] {
                return loan->Int("borrowPlayerId") == PlayerId() ? "不能自己借给自己"
                       : loan->Int("lendPlayerId")               ? "已经有人投资了"
                                                                 : "";
            },
            [this, loan] { Lend(*loan); });
    }
    void Lend(const Record& loan) {
        if (!AskForPayment({DROP_TYPE::Currency, loan.Int("borrowType"), loan.Number("borrowAmt")})) return;
        AskServer(request::Country_BorrowLend{.playerId = PlayerId(),
                                              .borrowPlayerId = loan.Int("borrowPlayerId"),
                                              .borrowId = loan.dataId()},
                  [hasCome = ChangedSinceNow("playerborrow")] {
                      FloatMsg("投资成功", true);
                      AwaitRecords(hasCome, [] { OpenFeature("alliance.uip2p"); }, WaitMode::PlayerWaits);
                  });
    }
};

const ViewClass nodeInvestView{
    "alliance.communicate.uinodeinvest", {.layout = "ui/alliance/feed_invest.csb"}, Make<UINodeInvest>};

}  // namespace

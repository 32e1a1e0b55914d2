#include "app/controls/binding.h"
#include "app/views/alliance/buildinghelp.h"
#include "app/views/alliance/communicate/offercard.h"
#include "rules/city/citymgr.h"
#include "rules/clock/servertime.h"

using namespace engine;

namespace {

class UINodeHelp final : public OfferCard, public FeedCell {
    void onUpdate(const FeedItem& item) override {
        const RecordPtr request = item.data;
        ShowIcon("other/hammer");
        ShowPerson(request->Text("helpPlayerName"), request->Int("helpPlayerWorkId"));
        SetLocalString(*lbInfo, BuildingName(*request), request->Int("helpBuildLv"));
        ShowProgress(static_cast<int64_t>(HelpersOf(*request).size()), request->Int("helpTotleAmount"));
        BindAction(
            [request]() -> const char* {
                const RecordList helpers = HelpersOf(*request);
                if (request->Int("helpPlayerId") == PlayerId()) return "不能协助自己";
                if (HasHelped(helpers)) return "已经协助过该玩家了";
                if (static_cast<int64_t>(helpers.size()) >= request->Int("helpTotleAmount"))
                    return "已经到达协助上限";
                return request->Int("endTime") < ServerTime() ? "已经建造完成了" : "";
            },
            [request] { SendBuildingHelp(*request); });
    }
};

const ViewClass nodeHelpView{
    "alliance.communicate.uinodehelp", {.layout = "ui/alliance/feed_help.csb"}, Make<UINodeHelp>};

}  // namespace

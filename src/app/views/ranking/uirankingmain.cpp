#include "app/controls/app.h"
#include "app/controls/component/listening.h"
#include "app/controls/component/secondaryview.h"
#include "app/controls/component/tab.h"
#include "app/controls/message/messagedelegate.h"
#include "app/models/support/neighbours.h"
#include "app/views/ranking/uirankingmainpersonal.h"
#include "rules/social/rankmgr.h"
#include "rules/war/campaignmapmgr.h"

using namespace engine;

namespace {

constexpr int64_t fightPowerWarLevel = 3;  // seasons from which on fight power is ranked

class UIRankingMain final : public ViewBase {
    Members<Button> btTab{*this, "btTab"};
    Member<Node> ndList{*this, "ndList"};
    std::shared_ptr<UIRankingMainPersonal> list;
    Tab tab;

    void onCreate(CallArgs args) override {  // parent
        list = std::dynamic_pointer_cast<UIRankingMainPersonal>(
            AppStatic->createView("ranking.uirankingmainpersonal"));
        list->SetPosition(ndList->GetSize().width / 2, ndList->GetSize().height / 2);
        ndList->AddChild(list);
        for (Button& button : btTab) tab.AddTabButton(button, [this](int number) { Ask(number); });
        btTab[2].SetVisible(WarLevel() >= fightPowerWarLevel);
        tab.Select(1);
        OpenSecondaryView(args[0].Need<Node>(), *this, ClosesOutside(*this));
    }

    void Ask(int kind) {
        const char* ranking = kind == 1 ? RankManager::Level : RankManager::FightPower;
        Rankings().clearCache(ranking);
        MsgDelegate.SendSimpleWaitingMsg(MSG_TAG::Rank_Request, {ranking}, true,
                                         SafeAckFunc(*this, [this, kind](const TqrNetMsg& reply) {
                                             if (reply.ReadString().empty()) list->onUpdate(kind);
                                         }));
    }
};

const ViewClass view{"ranking.uirankingmain", {.layout = "ui/ranking/ranking_main.csb"}, Make<UIRankingMain>};

}  // namespace

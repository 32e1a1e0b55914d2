#include "app/controls/app.h"
#include "app/controls/askserver.h"
#include "app/controls/layoutlook.h"
#include "app/controls/tab.h"
#include "app/views/ranking/uirankingmainpersonal.h"
#include "message/player.h"
#include "rules/social/rankmgr.h"
#include "rules/war/campaignmapmgr.h"

using namespace engine;

namespace {

constexpr int64_t fightPowerWarLevel = 3;  // first war level with a ranking by fight power

class UIRankingMain final : public ViewBase {
    Members<Button> btTab{*this, "btTab"};
    Member<Node> ndList{*this, "ndList"};
    std::shared_ptr<UIRankingMainPersonal> list;
    Tab tab;

    void onCreate(CallArgs) override {
        list = std::dynamic_pointer_cast<UIRankingMainPersonal>(
            AppStatic->createView("ranking.uirankingmainpersonal"));
        PutInto(*ndList, list);
        for (Button& button : btTab) tab.AddTabButton(button, [this](int number) { RequestRanking(number); });
        btTab[2].SetVisible(WarLevel() >= fightPowerWarLevel);
        tab.Select(1);
    }

    void RequestRanking(int kind) {
        const char* ranking = kind == 1 ? RankManager::Level : RankManager::FightPower;
        Rankings().clearCache(ranking);
        AskServer(*this, request::Rank_Request{.tag = ranking}, [this, kind] { list->onUpdate(kind); });
    }
};

const ViewClass rankingMainView{
    "ranking.uirankingmain", {.layout = "ui/ranking/ranking_main.csb", .popup = true}, Make<UIRankingMain>};

}  // namespace

#include "app/models/campaignmap/warentry.h"

#include "app/controls/app.h"
#include "app/controls/askserver.h"
#include "app/controls/recordwait.h"
#include "app/models/campaignmap/campaigncourse.h"
#include "app/models/guide/guidemgr.h"
#include "app/models/guide/wartutorialsteps.h"
#include "app/models/screens.h"
#include "engine/engine.h"
#include "message/season.h"
#include "message/warmap.h"
#include "record/player.h"
#include "record/season.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/guidewarmgr.h"
#include "rules/war/warpause.h"

// Blocks input until `isTold` returns true, then calls `again`. This is for a season that was assigned, but
// whose records haven't arrived yet. If the player could go on meanwhile, `again` would interrupt whatever
// they have opened.
static void BlockInputUntil(Kept<bool()> isTold, Kept<void()> again) {
    const auto goOn = [isTold, again = std::move(again)] {
        if (isTold()) again();
    };
    AwaitRecords(isTold, goOn, WaitMode::PlayerWaits);
}

void CheckHaveCountry(engine::Node& view, std::function<void()> pass) {
    if (!IsFuncOpen(GuideMgr::FuncDef_Transport)) return TellPlayer("需要开启世界地图", false);
    const Kept<void()> again = view.WeakCallback([&view, pass] { CheckHaveCountry(view, pass); });
    const auto info = War().Profile();
    const auto player = PlayerRecord();
    if (!info) return BlockInputUntil([] { return War().Profile() != nullptr; }, again);
    const int64_t country = info->countryId(), result = info->warResult(), seasons = info->warCount();
    if (CurrentWarState() == WarState::Ahead)
        return PopUp("war.uiwarselectcountry", {Callback([again] {
                         const auto now = War().Profile();
                         if (now && now->countryId() > 0)
                             return PopUp("war.uiwarnextseason", {now->countryId(), Callback(again)});
                         again();
                     })});
    if (result > 0) return AcknowledgeSeasonResult(info, again);
    if (country > 0 && seasons > player->warCount()) {
        PopUp("war.uiwarnextseason", {country, Callback(again)});
        TellServer(request::Base_ClientChangeData{
            .tag = "player", .recordId = player->dataId(), .column = "warCount", .value = seasons});
        return player->Set({.warCount = seasons});
    }
    if (IsWarPaused()) return PopUp("war.uiwarwaitseason", {Callback(again)});
    const auto hasSeason = [info] {
        return OneRecord<record::wartime>({.warCamId = info->warCampaignId()}) != nullptr;
    };
    hasSeason() ? pass() : BlockInputUntil(hasSeason, again);
}

void doEnterWorld(engine::Node& view, const script::Function& created, const script::Function& shown) {
    if (!War().Map()) return TellPlayer("功能暂未开启", false);  // a season of a newer version
    AskServer(view, request::War_Enter{.x = -1, .y = -1, .width = -1, .height = -1},
              [created, shown] { EnterScene("campaignmap.mapscene", {{}, {}, created, shown}); });
    TutorialSteps().enterGuideWar();
}

void EnterWar(const script::Function& created, const script::Function& shown) {
    engine::Node* scene = engine::TheEngine().RunningScene();
    if (scene) CheckHaveCountry(*scene, [=] { doEnterWorld(*scene, created, shown); });
}

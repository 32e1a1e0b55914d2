#include "app/models/campaignmap/warnotices.h"

#include "app/controls/askserver.h"
#include "app/controls/feedback.h"
#include "app/controls/listening.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/popup.h"
#include "app/controls/screenturn.h"
#include "app/models/campaignmap/campaigncourse.h"
#include "app/models/screens.h"
#include "engine/engine.h"
#include "message/battles.h"
#include "message/season.h"
#include "record/country.h"
#include "record/season.h"
#include "rules/clock/servertime.h"
#include "rules/records/playerdatamgr.h"
#include "rules/tables/localization.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/cityjewels.h"

using engine::TheEngine;

WarNotices& WarNotices::Instance() { return Campaign().Notices(); }

void WarNotices::Start() {
    MsgDelegate.AddMsgHandle([this](const push::War_CastellanFight& end) { OnCastellanFight(end.refusal); });
    MsgDelegate.AddMsgHandle([this](const push::War_PushBattleResult& end) {
        const Assassination known{end.battleTeamId, end.result, end.devote, true};
        for (Assassination& waiting : *assassinations_)
            if (waiting.battleTeamId == known.battleTeamId) {
                waiting = known;
                return;
            }
        std::erase_if(*assassinations_, [](const Assassination& waiting) { return !waiting.isKnown; });
        assassinations_->push_back(known);
        DispatchPlayerDataChange("assasinBattleResult");
    });
    MsgDelegate.AddMsgHandle(
        [this](const push::War_SeeScreen& seen) { (*screenChanges_)[seen.screen] = seen.changes; });
    MsgDelegate.AddMsgHandle([this](const push::War_BattleTeamDrop& won) {
        if (battleTeamDropCallBack) battleTeamDropCallBack(won.battleTeamId, won.prizes, won.winTimes);
    });

    defence_.Start();
    armies_.Start();
    ListenPlayerDataChange({"warcountry"}, [this] { CheckCountryBoxRefresh(); });
    CheckTakenJewels();
    ListenPlayerDataChange({"cityjeweltaken", "playerReset"}, [this] { CheckTakenJewels(); });
    CheckOpenBoxes();
    ListenPlayerDataChange({"cityjewel", "playerReset"}, [this] { CheckOpenBoxes(); });
}

// ---- battles at city gates: assassinations, and the sections of the line of attackers

bool WarNotices::SetAssasinBattleTeam(int64_t battleTeamId) {
    for (const Assassination& waiting : *assassinations_)
        if (waiting.battleTeamId == battleTeamId) return false;
    assassinations_->push_back({.battleTeamId = battleTeamId});
    return true;
}

std::optional<WarNotices::Assassination> WarNotices::AssasinBattleTeamPop() {
    if (assassinations_->empty()) return {};
    const Assassination first = assassinations_->front();
    assassinations_->erase(assassinations_->begin());
    return first;
}

std::optional<int64_t> WarNotices::GetBattleScreenChangeId(int64_t screen) const {
    const auto found = screenChanges_->find(screen);
    if (found == screenChanges_->end()) return {};
    return found->second;
}

// ---- the country's treasure and jewels

void WarNotices::CheckCountryBoxRefresh() {
    const auto treasure = OneRecord<record::wartreasure>({.warPlayerId = PlayerId()});
    const auto country = War().Country();
    if (!treasure || !country || *boxTime_) return;
    const int64_t city = country->treasureCityId();
    const bool isFound = treasure->status() > 0 || treasure->smallNum() >= 4;
    if (!city || city == treasure->cityId() || treasure->hasWish() >= 1 || !isFound) return;
    if (ServerTime() - treasure->treasureEndTime() >= LogicGlobalDef.Int("WarTreasure_BoxLimitTime"))
        *boxTime_ = ServerTime() + 60;
}

static bool IsTreasureUncollected() {
    const auto country = War().Country();
    const auto treasure = OneRecord<record::wartreasure>({.warPlayerId = PlayerId()});
    return country && treasure && treasure->clientRefresh() >= 1 && treasure->hasWish() <= 0 &&
           treasure->cityId() != country->treasureCityId();
}

void WarNotices::CheckHasBox() {
    if (!War().Country()) return;
    if (!IsTreasureUncollected()) return void(*boxTime_ = 0);
    if (!*boxTime_) *boxTime_ = ServerTime() + 60;
    if (ServerTime() < *boxTime_) return;
    *boxTime_ = ServerTime() + 1800;
    if (*isBoxWaiting_ || boxQuestion_.lock()) return;  // a player who was away gets only one question
    *isBoxWaiting_ = true;
    ShowWhenScreenIsFree(ScreenPriority::News, [this] {
        *isBoxWaiting_ = false;
        OnNoticeRefreshTreasure();
    });
}

void WarNotices::OnNoticeRefreshTreasure() {
    engine::Node* scene = TheEngine().RunningScene();
    if (!scene || !FindSceneView("campaignmap.mapscene") || !IsTreasureUncollected()) return;
    const auto answer = [](bool stays) {
        return [stays] { TellServer(request::War_WarTreasure_ConfirmRefreshTreasure{.stays = stays}); };
    };
    boxQuestion_ = Confirm({.text = GetDesc("您的国家宝藏长时间没有捡取，是否重新刷新这个国家宝藏的位置"),
                            .ok = answer(false),
                            .cancel = answer(true),
                            .okTitle = "确定",
                            .cancelTitle = "取消",
                            .replaceTag = "treasureBox"});
}

void WarNotices::CheckTakenJewels() {
    const bool tells = jewelsSync_->CheckIfOver();
    std::set<int64_t> taken;
    for (const auto& record : AllRecords<record::cityjeweltaken>()) {
        const int64_t id = record->cityjewelId();
        const auto jewel = GetRecord<record::cityjewel>(id);
        if (!jewel || !taken.insert(id).second || !tells || takenJewels_->contains(id)) continue;
        if (Campaign().showJewelTaken)
            Campaign().showJewelTaken(jewel->cityId(), record->takenPlayerName(), jewel->tmplId());
    }
    *takenJewels_ = std::move(taken);
}

void WarNotices::CheckOpenBoxes() {
    const bool tells = boxesSync_->CheckIfOver();
    std::set<int64_t> open;
    bool isNew = false;
    for (const auto& jewel : AllRecords<record::cityjewel>()) {
        if (!IsOpenBox(*jewel)) continue;
        open.insert(jewel->dataId());
        isNew = isNew || (tells && !openBoxes_->contains(jewel->dataId()));
    }
    *openBoxes_ = std::move(open);
    if (!isNew) return;
    ShowWhenScreenIsFree(ScreenPriority::News, [this] {
        if (!openBoxes_->empty()) PopUp("war.warluckybag.uiwarfubox");
    });
}

#include "app/models/campaignmap/warnotices.h"

#include "app/controls/askserver.h"
#include "app/controls/feedback.h"
#include "app/controls/listening.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/popup.h"
#include "app/controls/screenturn.h"
#include "app/models/campaignmap/campaigncourse.h"
#include "app/models/guide/warlessonsteps.h"
#include "app/models/screens.h"
#include "engine/engine.h"
#include "native/tags/war.h"
#include "rules/clock/servertime.h"
#include "rules/hero/heromanager.h"
#include "rules/records/notifydispatch.h"
#include "rules/records/playerdatamgr.h"
#include "rules/tables/localization.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/cityjewels.h"
#include "rules/war/guidewarmgr.h"
#include "rules/war/warpause.h"
#include "rules/war/warrecords.h"
#include "rules/world/raidreport.h"

using engine::TheEngine;

namespace {

std::string CityName(int64_t city) {
    const script::Table row = War().GetWarMapTmpl(city);
    return row ? row.Text("name") : "";
}

std::set<int64_t> TeamsOf(const Notification& notification) {
    std::set<int64_t> teams;
    if (!notification.m_Params.empty())
        for (double id : notification.m_Params.front().AsTable().Numbers())
            teams.insert(static_cast<int64_t>(id));
    return teams;
}

bool IsMember(int64_t army, int64_t team) {
    return army > 0 && OneRecord("dsArmyteam", {{"armyId", army}, {"teamId", team}});
}

bool IsBusyWithRaid(int64_t team) {
    for (const RecordPtr& raid :
         AllRecords("raidarmy", {{"raidPlayerType", 0}, {"raidPlayerId", PlayerId()}}))
        if (IsMember(raid->Int("dsArmyId"), team)) return true;
    const RecordPtr own = OwnRaid();
    return own && IsMember(own->Int("defenceArmyId"), team);
}

}  // namespace

WarNotices& WarNotices::Instance() { return Campaign().Notices(); }

void WarNotices::Start() {
    MsgDelegate.AddMsgHandle(MSG_TAG::War_CastellanFight,
                             [this](const TqrNetMsg& reply) { OnCastellanFight(reply); });
    MsgDelegate.AddMsgHandle(MSG_TAG::War_PushBattleResult, [this](const TqrNetMsg& push) {
        push.ReadLLong();
        const Assassination known{push.ReadLLong(), push.ReadLLong(), push.ReadLLong(), true};
        for (Assassination& waiting : assassinations_)
            if (waiting.battleTeamId == known.battleTeamId) {
                waiting = known;
                return;
            }
        std::erase_if(assassinations_, [](const Assassination& waiting) { return !waiting.isKnown; });
        assassinations_.push_back(known);
        DispatchPlayerDataChange("assasinBattleResult");
    });
    MsgDelegate.AddMsgHandle(MSG_TAG::War_SeeScreen, [this](const TqrNetMsg& push) {
        const int64_t screen = push.ReadLLong();
        screenChanges_[screen] = push.ReadLLong();
    });
    MsgDelegate.AddMsgHandle(MSG_TAG::War_BattleTeamDrop, [this](const TqrNetMsg& push) {
        const int64_t team = push.ReadLLong(), keepWin = push.ReadLLong();
        DropList drops;
        for (int64_t left = push.ReadLLong(); left > 0 && !push.AtEnd(); --left) {
            const int64_t type = push.ReadLLong(), param = push.ReadLLong();
            drops.emplace_back(type, param, push.ReadNumber());
        }
        if (battleTeamDropCallBack) battleTeamDropCallBack(team, drops, keepWin);
    });
    MsgDelegate.AddMsgHandle(MSG_TAG::War_NoticeToPlayer_CityInBattle, [this](const TqrNetMsg& push) {
        const int64_t team = push.ReadLLong();
        attacked_[team] = {push.ReadLLong(), ServerTime()};
        if (std::exchange(followsDefence_, true)) return;
        ListenPlayerDataChange({"team", "raid", "raidarmy", "dsArmy", "dsArmyteam"},
                               [this] { CallDefence(); });
    });
    NotifyDispatch.AddNotifyListener(NOTIFY_TAG::COMBAT_REAL_START,
                                     [this](const Notification& start) { fighting_.merge(TeamsOf(start)); });
    NotifyDispatch.AddNotifyListener(NOTIFY_TAG::COMBAT_END, [this](const Notification& end) {
        for (int64_t team : TeamsOf(end)) fighting_.erase(team);
        CallDefence();
    });

    FollowArmies();
    ListenPlayerDataChange({"loggedIn", "wararmy", "team", "warguidearmy"}, [this] { FollowArmies(); });
    ListenPlayerDataChange({"warcountry"}, [this] { CheckCountryBoxRefresh(); });
    ListenPlayerDataChange({"dsplayerinfo"}, [this] {
        if (WarNow() == WarState::Runs) return;
        attacked_.clear();  // there is nobody to defend any more
        if (const ViewPtr open = defenceCall_.lock()) CloseSecondaryView(*open);
    });
    FollowJewelsTaken();
    ListenPlayerDataChange({"cityjeweltaken"}, [this] { FollowJewelsTaken(); });
    FollowBoxes();
    ListenPlayerDataChange({"cityjewel"}, [this] { FollowBoxes(); });
}

void WarNotices::Reset() {
    armies_.clear();
    news_ = {};
    attacked_.clear();
    fighting_.clear();
    assassinations_.clear();
    boxTime_ = 0;
    FollowArmies();  // a battle may end while the login's last records come
}

// ---- the player's armies

WarNotices::Army WarNotices::Snapshot(const Record& army) {
    const RecordPtr team = GetRecord("team", army.Int("teamId"));
    const int64_t heroId = army.Int("heroTmplId");
    const script::Table hero = heroId ? Heroes().GetHeroTemplate(heroId) : script::Table();
    return {army.Int("moveEndTime"),
            army.Int("cityId"),
            army.Int("status"),
            army.Int("deadTime"),
            team ? TeamState::Of(*team) : TeamState(),
            hero ? hero.Text("name") : ""};
}

bool WarNotices::IsIn(State state, const Army& army) {
    switch (state) {
        case State::Marching: return army.moveEndTime > 0;
        case State::Dead: return army.team.doing == TEAM_STATUS_DEAD;
        case State::Fighting: return army.warStatus < 0;
        default: return false;
    }
}

void WarNotices::FollowArmies() {
    for (const RecordPtr& record : War().Armies()) {
        const Army now = Snapshot(*record);
        Watched& watched = armies_[record->dataId()];
        const Watched before = watched;
        watched.army = now;
        if (IsIn(before.state, now)) continue;
        watched.state = State::None;
        for (State state : {State::Marching, State::Dead, State::Fighting})
            if (watched.state == State::None && IsIn(state, now)) watched.state = state;
        Tell(record->dataId(), before.state, before.army, now);
    }
}

void WarNotices::Tell(int64_t army, State ended, const Army& before, const Army& now) {
    const std::string hero = GetUserGreen(now.heroName);
    if (ended == State::Dead) return TellPlayer(GetDesc("{1}的部队已复活，可以再次出征", now.heroName), true);
    if (ended == State::Fighting && Campaign().IsWatching(before.cityId)) return;  // he has seen it
    const bool isSame = before.cityId == now.cityId, isDead = now.deadTime > ServerTime();
    if (ended == State::Marching && now.warStatus >= 0)
        return AskToGo(
            {GetDesc("英雄{1}的部队已经到达{2}，等候指令", hero, GetUserGreen(CityName(now.cityId))), army,
             now.cityId});
    if (ended == State::Marching && WarLessons().isGuide) LessonSteps().guidePlot();
    if (ended != State::Fighting) return;
    const std::string city = GetUserGreen(CityName(before.cityId));
    if (isSame && !isDead)  // it may have died in its own capital
        return AskToGo({GetDesc("英雄{1}的部队在{2}的战斗中战胜了对手，已经进入空闲状态", hero, city), army,
                        now.cityId});

    std::string text = GetDesc("英雄{1}的部队在{2}的战斗中全军覆没，已经自动返回王城了", hero, city);
    constexpr int64_t revived = 1, isProtected = 2;  // bits of `protectStyle`
    const RecordPtr season = War().Season(), joiner = War().Joiner(), player = OneRecord("player");
    const script::Table rules = War().GetWarCampaignTmpl();
    const bool isBeginner = player && player->Int("level") <= 9 && rules && rules.Int("warCount") == 0;
    const int64_t style = joiner ? joiner->Int("protectStyle") : 0;
    const bool isSpared = isBeginner || (season && season->Int("warStatus") != 2 && (style & isProtected));
    if (isSpared && !WarLessons().isGuide)  // what a lesson costs is the server's affair
        text += "<br/>" + GetUserRed(GetDesc(isBeginner || (style & revived)
                                                 ? "领主9级以内，自动恢复一半兵力，并可免费复活"
                                                 : "你的等级太低，受到系统保护，自动恢复一半兵力"));
    AskToGo({text, army, now.cityId, [] {
                 if (WarLessons().checkBigCityState() == 2) LessonSteps().onCityChanged();
             }});
}

void WarNotices::AskToGo(ArmyNews news) {
    if (asking_) return;
    const bool isWaiting = news_.has_value();
    if (isWaiting && !news.closed) news.closed = std::move(news_->closed);
    news_ = std::move(news);
    if (!isWaiting) AskForScreen(Turn::MapNews, [this] { ShowArmyNews(); });
}

void WarNotices::ShowArmyNews() {
    const std::optional<ArmyNews> news = std::exchange(news_, {});
    if (!news || IsWarResting() || !TheEngine().RunningScene()) return;
    const auto army = armies_.find(news->army);  // it may have gone on while the news waited
    if (army == armies_.end() || army->second.state == State::Marching ||
        army->second.army.cityId != news->city) {
        if (news->closed) news->closed();
        return;
    }
    const ViewPtr question = Confirm(
        {.text = news->text, .ok = [city = news->city] { Campaign().ShowCity(city); }, .okTitle = "查看"});
    if (!question) return;
    asking_ = true;
    question->OnCleanup([this, closed = news->closed] {
        asking_ = false;
        if (closed) closed();
    });
}

// ---- the call for defence

void WarNotices::OnWarMoveArmySent(const std::vector<int64_t>& teams) {
    for (int64_t team : teams) attacked_.erase(team);
}

// The siege's record may come after the call.
bool WarNotices::Call::IsOver() const {
    constexpr int64_t patience = 10;
    const RecordPtr there = War().City(city);
    return there && !IsFoughtFor(*there) && ServerTime() - time > patience;
}

// An open call follows what changes.
void WarNotices::CallDefence() {
    const ViewPtr open = defenceCall_.lock();
    if (open && open->Parent()) return AskForDefence();
    if (std::exchange(isCallWaiting_, true)) return;
    AskForScreen(Turn::News, [this] {
        isCallWaiting_ = false;
        AskForDefence();
    });
}

void WarNotices::AskForDefence() {
    std::erase_if(attacked_, [](const auto& call) { return call.second.IsOver(); });
    std::map<int64_t, std::vector<int64_t>> idle;  // by city
    for (const auto& [team, call] : attacked_) {
        const RecordPtr record = GetRecord("team", team);
        const int64_t doing = record ? TeamState::Of(*record).doing : TEAM_STATUS_IDLE;
        const bool isBusy = doing == TEAM_STATUS_DEAD || fighting_.contains(team) ||
                            (doing == TEAM_STATUS_RAID && IsBusyWithRaid(team));
        if (!isBusy) idle[call.city].push_back(team);
    }
    engine::Node* scene = TheEngine().RunningScene();
    if (idle.empty() || !scene) return;
    std::string names;
    for (const auto& [city, teams] : idle) names += (names.empty() ? "" : GetDesc("，")) + CityName(city);
    const ViewPtr question =
        Confirm({.text = GetDesc("您的部队所在城市{1}正在发生战斗，是否及时加入城战，协助防守？", names),
                 .ok =
                     [this, idle] {
                         const RecordPtr joiner = War().Joiner();
                         MessageDelegate::Values pairs;
                         std::vector<int64_t> sent;
                         for (const auto& [city, teams] : idle)
                             for (int64_t team : teams) {
                                 pairs.insert(pairs.end(), {team, city});
                                 sent.push_back(team);
                             }
                         MessageDelegate::Values values{PlayerId(), joiner ? joiner->Int("countryId") : 0,
                                                        static_cast<int64_t>(sent.size())};
                         values.insert(values.end(), pairs.begin(), pairs.end());
                         AskServer(MSG_TAG::War_MoveIn_NoticeCityInBattle, values);
                         OnWarMoveArmySent(sent);
                     },
                 .replaceTag = "world_city_in_battle_enter"});
    if (question) defenceCall_ = question;
}

// ---- assassinations at the gate and changes of its screens

bool WarNotices::SetAssasinBattleTeam(int64_t battleTeamId) {
    for (const Assassination& waiting : assassinations_)
        if (waiting.battleTeamId == battleTeamId) return false;
    assassinations_.push_back({.battleTeamId = battleTeamId});
    return true;
}

std::optional<WarNotices::Assassination> WarNotices::AssasinBattleTeamPop() {
    if (assassinations_.empty()) return {};
    const Assassination first = assassinations_.front();
    assassinations_.erase(assassinations_.begin());
    return first;
}

std::optional<int64_t> WarNotices::GetBattleScreenChangeId(int64_t screen) const {
    const auto found = screenChanges_.find(screen);
    if (found == screenChanges_.end()) return {};
    return found->second;
}

// ---- the country's treasure and jewels

void WarNotices::CheckCountryBoxRefresh() {
    const RecordPtr treasure = OneRecord("wartreasure", {{"warPlayerId", PlayerId()}}),
                    country = War().Country();
    if (!treasure || !country || boxTime_) return;
    const int64_t city = country->Int("treasureCityId");
    const bool isFound = treasure->Int("status") > 0 || treasure->Int("smallNum") >= 4;
    if (!city || city == treasure->Int("cityId") || treasure->Int("hasWish") >= 1 || !isFound) return;
    if (ServerTime() - treasure->Int("treasureEndTime") >= LogicGlobalDef.Int("WarTreasure_BoxLimitTime"))
        boxTime_ = ServerTime() + 60;
}

static bool HasBoxLain() {
    const RecordPtr country = War().Country(),
                    treasure = OneRecord("wartreasure", {{"warPlayerId", PlayerId()}});
    return country && treasure && treasure->Int("clientRefresh") >= 1 && treasure->Int("hasWish") <= 0 &&
           treasure->Int("cityId") != country->Int("treasureCityId");
}

void WarNotices::CheckHasBox() {
    if (!War().Country()) return;
    if (!HasBoxLain()) return void(boxTime_ = 0);
    if (!boxTime_) boxTime_ = ServerTime() + 60;
    if (ServerTime() < boxTime_) return;
    boxTime_ = ServerTime() + 1800;
    if (isBoxWaiting_ || boxQuestion_.lock()) return;  // who has been away finds one question
    isBoxWaiting_ = true;
    AskForScreen(Turn::News, [this] {
        isBoxWaiting_ = false;
        OnNoticeRefreshTreasure();
    });
}

void WarNotices::OnNoticeRefreshTreasure() {
    engine::Node* scene = TheEngine().RunningScene();
    if (!scene || !FindSceneView("campaignmap.mapscene") || !HasBoxLain()) return;
    const auto answer = [](int keep) {
        return [keep] { MsgDelegate.SendSimpleMsg(MSG_TAG::War_WarTreasure_ConfirmRefreshTreasure, keep); };
    };
    boxQuestion_ = Confirm({.text = GetDesc("您的国家宝藏长时间没有捡取，是否重新刷新这个国家宝藏的位置"),
                            .ok = answer(0),
                            .cancel = answer(1),
                            .okTitle = "确定",
                            .cancelTitle = "取消",
                            .replaceTag = "treasureBox"});
}

void WarNotices::FollowJewelsTaken() {
    std::set<int64_t> taken;
    for (const RecordPtr& record : AllRecords("cityjeweltaken")) {
        const int64_t id = record->Int("cityjewelId");
        const RecordPtr jewel = GetRecord("cityjewel", id);
        if (!jewel || !taken.insert(id).second || !takenJewels_ || takenJewels_->contains(id)) continue;
        if (Campaign().showJewelTaken)
            Campaign().showJewelTaken(jewel->Int("cityId"), record->Text("takenPlayerName"),
                                      jewel->Int("tmplId"));
    }
    takenJewels_ = std::move(taken);
}

void WarNotices::FollowBoxes() {
    std::set<int64_t> open;
    bool isNew = false;
    for (const RecordPtr& jewel : AllRecords("cityjewel")) {
        if (!IsOpenBox(*jewel)) continue;
        open.insert(jewel->dataId());
        isNew = isNew || (openBoxes_ && !openBoxes_->contains(jewel->dataId()));
    }
    openBoxes_ = std::move(open);
    if (!isNew) return;
    AskForScreen(Turn::News, [this] {
        if (!openBoxes_->empty()) PopUp("war.warluckybag.uiwarfubox");
    });
}

#include "app/views/war/castellan.h"

#include "app/controls/app.h"
#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/feedback.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/popup.h"
#include "app/controls/portraitutil.h"
#include "app/controls/timeutil.h"
#include "app/models/campaignmap/campaigncourse.h"
#include "app/models/campaignmap/warnotices.h"
#include "app/models/combat/combatmanager.h"
#include "app/views/war/battle/battleteam.h"
#include "config/warmap.h"
#include "engine/engine.h"
#include "engine/scene.h"
#include "message/battles.h"
#include "message/warmap.h"
#include "record/season.h"
#include "record/warmap.h"
#include "rules/army/combatteammgr.h"
#include "rules/clock/servertime.h"
#include "rules/economy/currencytypes.h"
#include "rules/economy/hourlyyields.h"
#include "rules/tables/localization.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/warrecords.h"

using namespace engine;

CastellanSeat::CastellanSeat(int64_t city) : city_(city), holder_(CastellanSeatOf(city)) {
    if (holder_ && holder_->armyPlayerId() == 0) holder_ = nullptr;
}

int64_t CastellanSeat::ProtectedUntil() const { return holder_ ? SeatProtectedUntil(*holder_) : 0; }

std::vector<script::Table> CastellanSeat::Defenders() const {
    constexpr size_t most = 3;
    return holder_ ? CombatTeams().GetTeamInfoListByWarcastellan(city_) : GarrisonOf(city_, most);
}

script::Table CastellanSeat::Hero() const {
    if (holder_) {
        PtrTo<record::warcastellanteam> first;
        for (const auto& team : AllRecords<record::warcastellanteam>({.castellanId = holder_->dataId()}))
            if (!first || team->teamPos() < first->teamPos()) first = team;
        if (!first) return {};
        return script::Table::New(
            {{"tmplId", first->heroTmplId()}, {"level", first->heroLevel()}, {"star", first->heroStar()}});
    }
    const std::vector<script::Table> garrison = GarrisonOf(city_, 1);
    if (garrison.empty()) return {};
    return HeroCardOf(garrison.front());
}

void ShowSeat(const CastellanSeat& seat, Text& name, Text& time, Node& noTime) {
    const auto& holder = seat.Holder();
    name.SetText(holder ? holder->name() : GetDesc("守城将领"));
    noTime.SetVisible(!holder);
    time.SetVisible(holder != nullptr);
    if (holder)
        SetTimeCountDown(time, {}, holder->endTime());
    else
        StopTimeCountDown(time);
}

void ConfirmChallenge(int64_t city, Kept<void()> challenge) {
    const auto joiner = War().Joiner();
    const int64_t held = joiner ? joiner->castellanCityId() : 0;
    if (held == 0 || held == city) return challenge();
    Confirm({.text = GetDesc("确定放弃先前占领的{1}城的城主吗", GetDesc(War().GetWarMapTmpl(held).name())),
             .cancel = std::move(challenge),
             .okTitle = "再想想",
             .cancelTitle = "确定放弃"});
}

void Challenge(int64_t city, const script::Table& defender, const std::vector<int64_t>& teams) {
    const auto waiting = AppStatic->createViewAs<CastellanWait>("war.uinationcityinforesponse", defender, 1);
    Campaign().Notices().castellan = {defender, city, waiting};
    request::War_CastellanFight challenge{.playerId = PlayerId(), .cityId = city};
    if (!teams.empty()) challenge.teamIds = teams;
    // The server replies only after the fight.
    MsgDelegate.SendMsg(challenge, false, nullptr, [shown = std::weak_ptr<ViewBase>(waiting)](NoReply) {
        if (const ViewPtr refused = shown.lock()) CloseSecondaryView(*refused);
    });
}

CastellanBlock::CastellanBlock(Scope& panel)
    : ndCastellanHead(panel, "ndCastellanHead"),
      lyCastellanProtect(panel, "lyCastellanProtect"),
      lbCastellanTimeEmpty(panel, "lbCastellanTimeEmpty"),
      ndRwdType(panel, "ndRwdType"),
      lbCastellanName(panel, "lbCastellanName"),
      lbCastellanTime(panel, "lbCastellanTime"),
      lbCastellanProtectTime(panel, "lbCastellanProtectTime"),
      ndRwdVal(panel, "ndRwdVal"),
      btCastellan(panel, "btCastellan") {}

void CastellanBlock::Start(ViewBase& panel, int64_t city, const char* incomeColumn, int currency) {
    panel_ = &panel;
    city_ = city;
    head_ = AddHeroHead(*ndCastellanHead);
    SetLocalString(*ndRwdVal, std::floor(PerHour(War().GetWarMapTmpl(city).Number(incomeColumn),
                                                 LogicGlobalDef.Number("War_CastellanIncomeTime"))));
    SetIcon(*ndRwdType, CurrencyIcon(currency));
    Show();
    TellServer(request::War_VisitCity{.cityId = city});
}

void CastellanBlock::Show() {
    const KeepCurrent kept(*panel_, [this] { Show(); });
    const CastellanSeat seat(city_);
    ShowSeat(seat, *lbCastellanName, *lbCastellanTime, *lbCastellanTimeEmpty);
    btCastellan->SetVisible(!seat.IsOwn());
    ShowProtection(seat);
    head_->Update(seat.Hero());
}

void CastellanBlock::ShowProtection(const CastellanSeat& seat) {
    const bool isProtected = seat.Holder() && !seat.IsOwn() && IsInFuture(seat.ProtectedUntil());
    lyCastellanProtect->SetVisible(isProtected);
    if (isProtected)
        SetTimeCountDown(*lbCastellanProtectTime, {}, seat.ProtectedUntil());
    else
        StopTimeCountDown(*lbCastellanProtectTime);
}

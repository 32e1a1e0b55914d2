#include "app/views/alliance/memberrow.h"

#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/portraitutil.h"
#include "app/controls/rowplaces.h"
#include "record/alliance.h"
#include "rules/clock/servertime.h"
#include "rules/social/alliancemanager.h"
#include "rules/tables/localization.h"

using namespace engine;

void MemberRow::onCreate(CallArgs args) {  // "guildmember" record and place; both may be missing
    SetIcon(*ndDevote, "currency/devote");
    if (const auto member = args[0].As<record::guildmember>()) onUpdate(member, args[1].Int());
}

void MemberRow::onUpdate(const PtrTo<record::guildmember>& member, int64_t place) {
    const bool medal = place <= 3;
    SetIcon(*ndBadge, medal ? "alln/n" + std::to_string(place) : "");
    lbPlace->SetText(medal ? "" : std::to_string(place));
    const TextTail level(*lbName, *lbLevel);
    lbName->SetText(member->name());
    SetLocalString(*lbLevel, member->level());
    level.Place();
    lbTitle->SetText(Alliances().GetTitle(member));
    lbDevote->SetText(script::Value(Devotion(*member)).Text());
    const bool isAway = member->lastOnline() != 0;
    for (Text* text : {&*lbName, &*lbLevel, &*lbTitle}) GrayNode(*text, isAway);
    lbName->SetOpacity(isAway ? 140 : 255);  // the name is nearly white, so greying it isn't visible
}

Vec2 MemberRow::GetHintPos() const {
    return lbName->ToWorld({lbName->GetSize().width, lbName->GetSize().height / 2});
}

namespace {

class UIInfoNode final : public MemberRow {};

std::string AbsenceText(int64_t seconds) {
    constexpr int64_t minute = 60, hour = 3600, month = 30 * secondsPerDay;
    if (seconds < minute) return GetDesc("刚刚");
    if (seconds < hour) return GetDesc("{1}分钟前", seconds / minute);
    if (seconds < secondsPerDay) return GetDesc("{1}小时前", seconds / hour);
    if (seconds < month) return GetDesc("{1}天前", seconds / secondsPerDay);
    return GetDesc("一个月以上");
}

class UIMemberNode final : public MemberRow {
    Member<Text> lbOnline{*this, "lbOnline"};
    Member<Node> imgOwn{*this, "imgOwn"};

    double Devotion(const record::guildmember& member) const override {
        return member.weekDevote() + member.devote();
    }
    void onUpdate(const PtrTo<record::guildmember>& member, int64_t place) override {
        MemberRow::onUpdate(member, place);
        const auto own = OwnMembership();
        imgOwn->SetVisible(own && own->dataId() == member->dataId());
        const int64_t left = member->lastOnline();
        const bool sees = Alliances().HaveAuthority(own, AllianceManager::Authority::Kick);
        lbOnline->SetText(left == 0 ? GetDesc("在线")
                          : sees    ? AbsenceText(60 * PeriodsSince(left, 60))
                                    : GetDesc("离线"));
        GrayNode(*lbOnline, left != 0);
    }
};

const ViewClass info{"alliance.uiinfonode", {.layout = "ui/alliance/info_node.csb"}, Make<UIInfoNode>};
const ViewClass own{"alliance.uimembernode", {.layout = "ui/alliance/member_node.csb"}, Make<UIMemberNode>};

}  // namespace

#include "app/controls/askserver.h"
#include "app/controls/feedback.h"
#include "app/controls/hastytap.h"
#include "app/controls/hintbase.h"
#include "app/controls/keepcurrent.h"
#include "app/models/alliancerequests.h"
#include "app/views/alliance/memberoperations.h"
#include "app/views/player/otherplayer.h"
#include "base/markup.h"
#include "engine/button.h"
#include "engine/engine.h"
#include "message/alliance.h"
#include "record/alliance.h"
#include "rules/social/alliancemanager.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {

struct Rights {
    bool handsOver = false, promotes = false, demotes = false, kicks = false;
};

Rights RightsOver(const PtrTo<record::guildmember>& own, const PtrTo<record::guildmember>& other) {
    using Right = AllianceManager::Authority;
    if (own->guildId() != other->guildId() || own->dataId() == other->dataId()) return {};
    const int64_t rank = own->authority(), others = other->authority();
    const bool leads = rank == AllianceRank::Leader,
               above = leads || (others != AllianceRank::Leader && others < rank);
    const bool moves = above && Alliances().HaveAuthority(own, Right::Updown),
               isHighest = !Alliances().HasRank(others + 1);
    return {leads && isHighest, moves && !isHighest, moves && others > AllianceRank::Member,
            above && Alliances().HaveAuthority(own, Right::Kick)};
}

// Tooltip with the actions for a member of the alliance.
class HintMember final : public HintBase {
    Member<Button> btProfile{*this, "btProfile"}, btHandOver{*this, "btHandOver"},
        btPromote{*this, "btPromote"}, btDemote{*this, "btDemote"}, btKick{*this, "btKick"};
    int64_t player = 0;
    bool profileOnly = false;

    void onCreate(CallArgs args) override {  // "guildmember" record, 1 to offer only the profile
        player = RecordArgument<record::guildmember>(args, 0)->memPlayerId();
        profileOnly = args[1].Int() == 1;
        btProfile->OnClick([this] {
            OpenOtherPlayer(player);
            HideHint();
        });
        OnTap(*btHandOver,
              [this](const auto&) { ConfirmOperation(GetDesc("确定要转让盟主吗？"), MemberOp::Raise); });
        OnTap(*btKick, [this](const auto& member) {
            ConfirmOperation(GetDesc("确定要踢掉{1}吗？", base::EscapeMarkup(member->name())),
                             MemberOp::Remove);
        });
        OnTap(*btPromote,
              [this](const auto& member) { ChangeRank(member, MemberOp::Raise, "成功将{1}提升为{2}"); });
        OnTap(*btDemote,
              [this](const auto& member) { ChangeRank(member, MemberOp::Lower, "成功将{1}降职为{2}"); });
        Refresh();
    }
    PtrTo<record::guildmember> ShownMember() const {
        return OneRecord<record::guildmember>({.memPlayerId = player});
    }
    // Sets the action of a button. Taps are ignored after the member has left the alliance, while the tooltip
    // is closing.
    void OnTap(Button& button, std::function<void(const PtrTo<record::guildmember>& member)> work) {
        button.OnClick([this, work = std::move(work)] {
            if (const auto member = ShownMember()) work(member);
        });
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        const auto own = OwnMembership(), other = ShownMember();
        if (!other || (!own && !profileOnly)) return HideHint();
        const Rights rights = profileOnly ? Rights() : RightsOver(own, other);
        btHandOver->SetVisible(rights.handsOver);
        btPromote->SetVisible(rights.promotes);
        btDemote->SetVisible(rights.demotes);
        btKick->SetVisible(rights.kicks);
        UpdateContentSize();
    }

    void ConfirmOperation(const std::string& question, int operation) {
        Confirm({.text = question,
                 .ok =
                     [player = player, operation] {
                         AskServerInBackground(
                             request::Guild_Member{.playerId = player, .operation = operation});
                     },
                 .okTitle = "确定",
                 .cancelTitle = "取消"});
        HideHint();
    }
    void ChangeRank(const PtrTo<record::guildmember>& member, int operation, const char* success) {
        if (IsHastyTap()) return;  // ignores a second tap on the member's row, which the tooltip may cover
        // Blocks input until the new rank is known: promoting the highest
        // officer once more would hand over the leadership.
        AskServer(request::Guild_Member{.playerId = player, .operation = operation}, [member, success] {
            ReqAllianceMemberData(member->guildId(), [member, success](const auto&) {
                FloatMsg(GetDesc(success, member->name(), Alliances().GetTitle(member)), true);
            });
        });
        HideHint();
    }
};

const ViewClass hintMemberView{
    "alliance.hintmember", {.layout = "ui/alliance/hint_member.csb"}, Make<HintMember>};

}  // namespace

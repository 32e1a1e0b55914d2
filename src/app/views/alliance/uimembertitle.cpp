#include "app/views/alliance/uimembertitle.h"

#include "app/controls/binding.h"
#include "app/views/base/features.h"
#include "base/log.h"
#include "record/alliance.h"
#include "rules/social/alliancemanager.h"
#include "rules/social/writtentext.h"
#include "rules/tables/localization.h"

void UIMemberTitle::onCreate(CallArgs args) {  // "guild" record
    flag_ = UIFlag::AddTo(*ndFlag);
    onUpdate(RecordArgument<record::guild>(args, 0));
}

void UIMemberTitle::onUpdate(const PtrTo<record::guild>& alliance) {
    const auto member = OwnMembership();
    if (!member) return printMismatch("can't find player guild member data");
    flag_->Show(*alliance);
    const int64_t level = alliance->level(), most = Alliances().GetMaxExp(level);
    SetLocalString(*lbName, alliance->tinyName(), alliance->name());
    SetLocalString(*lbLevel, level);
    SetLocalString(*lbMembers, alliance->memberAmt(), Alliances().GetMaxMember(level));
    SetLocalString(*lbExp, alliance->exp(), most);
    barExp->SetPercent(most > 0 ? static_cast<float>(100.0 * alliance->exp() / most) : 100);

    const bool edits = Alliances().HaveAuthority(member, AllianceManager::Authority::Change);
    const std::string notice = TranslateServerText(alliance->inDesc());
    SetLocalString(*lbNotice,
                   !notice.empty() ? notice : GetDesc(edits ? "点击此处编辑公告" : "盟主很懒，什么都没写"));
    btNotice->OnClick([notice, edits] {
        if (edits) OpenFeature("alliance.uidescedit", notice, true);
    });
}

namespace {
const ViewClass memberTitleView{
    "alliance.uimembertitle", {.layout = "ui/alliance/member_title.csb"}, Make<UIMemberTitle>};
}

#include "app/views/alliance/uimembertitle.h"

#include "app/controls/binding.h"
#include "app/views/base/features.h"
#include "base/log.h"
#include "rules/social/alliancemanager.h"
#include "rules/social/writtentext.h"
#include "rules/tables/localization.h"

void UIMemberTitle::onCreate(CallArgs args) {  // "guild" record
    flag_ = UIFlag::AddTo(*ndFlag);
    onUpdate(RecordArgument(args, 0, {"guild"}));
}

void UIMemberTitle::onUpdate(const RecordPtr& alliance) {
    const RecordPtr member = OwnMembership();
    if (!member) return printMismatch("can't find player guild member data");
    flag_->Show(*alliance);
    const int64_t level = alliance->Int("level"), most = Alliances().GetMaxExp(level);
    SetLocalString(*lbName, alliance->Text("tinyName"), alliance->Text("name"));
    SetLocalString(*lbLevel, level);
    SetLocalString(*lbMembers, alliance->Int("memberAmt"), Alliances().GetMaxMember(level));
    SetLocalString(*lbExp, alliance->Int("exp"), most);
    barExp->SetPercent(
        most > 0 ? static_cast<float>(100 * alliance->Number("exp") / static_cast<double>(most)) : 100);

    const bool edits = Alliances().HaveAuthority(member, AllianceManager::Authority::Change);
    const std::string notice = TranslateServerText(alliance->Text("inDesc"));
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

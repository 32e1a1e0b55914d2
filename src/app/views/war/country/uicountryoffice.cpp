#include "app/controls/askserver.h"
#include "app/controls/colorutil.h"
#include "app/controls/deliveredart.h"
#include "app/controls/feedback.h"
#include "app/controls/hintbase.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/listening.h"
#include "app/controls/portraitutil.h"
#include "app/controls/qualityutil.h"
#include "app/controls/scriptmodule.h"
#include "app/controls/tab.h"
#include "app/controls/timeutil.h"
#include "app/views/base/features.h"
#include "app/views/hero/uiherohead.h"
#include "app/views/war/country/kingfight.h"
#include "app/views/war/country/officedots.h"
#include "config/country.h"
#include "config/heroes.h"
#include "message/country.h"
#include "record/country.h"
#include "record/player.h"
#include "rules/hero/heromanager.h"
#include "rules/tables/localization.h"
#include "rules/war/guidewarmgr.h"
#include "rules/war/officemgr.h"

using namespace engine;

namespace {

config::hero HeroOf(const record::warCountryServant& servant) {
    constexpr int64_t unknown = 311;
    const config::hero hero = Heroes().GetHeroTemplate(servant.heroTmplId());
    return hero ? hero : Heroes().GetHeroTemplate(unknown);
}

std::string RightsText() {
    std::string text;
    auto heading = [&](const char* title) {
        text += (text.empty() ? "" : "\n") + ("<font color='#FFA500'>" + GetDesc(title) + "</font>");
    };
    auto right = [&](const char* what) { text += "\n    " + GetDesc(what); };
    heading("国王权限：");
    for (const char* what : {"任命官职", "修改国家公告", "使用国战号令功能", "分配国库资源"}) right(what);
    heading("首相权限：");
    for (const char* what : {"修改国家公告", "使用国战号令功能"}) right(what);
    heading("议员权限：");
    right("使用国战号令功能");
    return text;
}

struct Official : Scope {
    Member<Text> lbPost{*this, "lbPost"}, lbName{*this, "lbName"};
    Member<Node> ndIcon{*this, "ndIcon"};
    Member<Button> btAppoint{*this, "btAppoint"};
};

// Shows who holds the country's posts, and leads to the ways of getting one.
class UICountryOffice final : public ViewBase {
    Members<Official> lyOfficial{*this, "lyOfficial"};  // posts 2 to 4
    Member<Node> imgKingDot{*this, "imgKingDot"}, imgServantDot{*this, "imgServantDot"},
        ndKing{*this, "ndKing"}, imgQuality{*this, "imgQuality"}, lyTerm{*this, "lyTerm"},
        lbApply{*this, "lbApply"}, lbApplied{*this, "lbApplied"};
    Member<Text> lbHero{*this, "lbHero"}, lbKing{*this, "lbKing"}, lbTerm{*this, "lbTerm"},
        lbWarning{*this, "lbWarning"};
    Member<Button> btHelp{*this, "btHelp"}, btFight{*this, "btFight"}, btApply{*this, "btApply"};

    void onCreate(CallArgs) override {
        SetHintString(*btHelp, RightsText(), *btHelp, HintSide::Up);
        lbWarning->SetText(GetDesc("需要至少2支部队才可竞选"));
        btFight->OnClick([this] {
            if (!IsGray(*btFight)) ContestKing(*this);
        });
        btApply->OnClick([this] { Apply(); });
        for (int i = 1; i <= lyOfficial.Count(); ++i) {
            lyOfficial[i].lbPost->SetText(GetDesc(Offices().getOfficeTmpl(i + 1).name()));
            lyOfficial[i].btAppoint->OnClick([this, i] {
                AskServer(*this, request::War_ServantRequestApply(),
                          [i] { OpenFeature("war.country.uicountryofficeappoint", i + 1); });
            });
        }
        Refresh();
        constexpr double afterOpening = 0.3;
        CallLater(WeakCallback([] {
                      if (const std::string text = TakeContestMessage(); !text.empty()) FloatMsg(text, false);
                  }),
                  afterOpening);
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        auto officers = Offices().getOfficerMap();
        ShowKing(officers[OfficeMgr::King]);
        bool isKing = Offices().IsKing();
        for (int i = 1; i <= lyOfficial.Count(); ++i) {
            const auto& official = officers[i + 1];
            lyOfficial[i].lbName->SetText(official ? official->playerName() : GetDesc("空缺"));
            SetIcon(*lyOfficial[i].ndIcon, official ? HeroHeadIcon(HeroOf(*official).icon()) : "");
            lyOfficial[i].btAppoint->SetVisible(isKing);
        }
        lyTerm->SetVisible(isKing);
        btFight->SetVisible(!isKing);
        if (isKing) SetTimeCountDown(*lbTerm, {}, Offices().getSelfOffice()->endTime());
        bool hasTeams = isKing || FightingTeams().size() >= OfficeMgr::leastTeams;
        GrayNode(*btFight, !hasTeams);
        lbWarning->SetVisible(!hasTeams);

        bool applied = Offices().SelfInApplyList();
        GrayNode(*btApply, applied || Offices().getSelfOffice() || !officers[OfficeMgr::King]);
        lbApplied->SetVisible(applied);
        lbApply->SetVisible(!applied);
        imgKingDot->SetVisible(IsDotKing());
        imgServantDot->SetVisible(IsDotServant());
    }

    void ShowKing(const PtrTo<record::warCountryServant>& king) {
        config::hero hero = king ? HeroOf(*king) : nullptr;
        hero ? ShowHeroPortrait(*ndKing, hero) : ClearHeroPortrait(*ndKing);
        imgQuality->SetVisible(king != nullptr);
        if (hero) SetQuality(*imgQuality, hero.quality());
        lbHero->SetText(hero ? GetDesc(hero.name()) : "");
        lbKing->SetText(king ? king->playerName() : GetDesc("空缺"));
    }

    void Apply() {
        constexpr const char* waits = "您已经申请官职成功，请等待国王任命";
        if (Offices().IsKing()) return FloatMsg("您已经是国王了", false);
        if (config::office post = Offices().getPlayerOfficeTmpl(PlayerId()))
            return FloatMsg(GetDesc("您已经是{1}了", GetDesc(post.name())), false);
        if (!Offices().getOfficerMap().contains(OfficeMgr::King))
            return FloatMsg("需要拥有国王才可申请官职", false);
        if (Offices().SelfInApplyList()) return FloatMsg(waits, false);
        AskServer(*this, request::War_ServantApply(),
                  [] { FloatMsg(Offices().getSelfOffice() ? "您已经申请官职成功" : waits, false); });
    }
};

const ViewClass countryOfficeView{
    "war.country.uicountryoffice", {.layout = "ui/country/office.csb"}, Make<UICountryOffice>};
const ViewDot countryOfficeDot{"war.country.uicountryoffice", [] {
                                   return PlayerRecord()->warGuide() != TutorialState::Running &&
                                          !Offices().getOfficerMap().contains(OfficeMgr::King);
                               }};
const ScriptModule countryOfficeModule{
    "UICountryOffice",
    {{"IsDot", script::Method<[] { return IsHaveDot("war.country.uicountryoffice"); }>},
     {"IsDotKing", script::Method<&IsDotKing>},
     {"IsDotServant", script::Method<&IsDotServant>}}};

}  // namespace

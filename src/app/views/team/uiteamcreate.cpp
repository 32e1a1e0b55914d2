#include "app/controls/app.h"
#include "app/controls/askserver.h"
#include "app/controls/feedback.h"
#include "app/controls/layoutlook.h"
#include "app/controls/listening.h"
#include "app/controls/recordwait.h"
#include "app/controls/tableviewutil.h"
#include "app/models/guide/guidemgr.h"
#include "app/models/guide/guideplaces.h"
#include "app/views/hero/uiherohead.h"
#include "app/views/team/herodetails.h"
#include "app/views/team/uiteamcreatenode.h"
#include "config/heroes.h"
#include "engine/button.h"
#include "engine/engine.h"
#include "engine/placement.h"
#include "engine/scene.h"
#include "engine/timeline.h"
#include "message/teams.h"
#include "record/army.h"
#include "rules/army/teamchanges.h"
#include "rules/army/teammgr.h"
#include "rules/city/citymgr.h"
#include "rules/clock/servertime.h"
#include "rules/hero/heromanager.h"
#include "rules/tables/localization.h"
#include "rules/tables/logicglobaldef.h"

using namespace engine;

namespace {

// Chooses the hero of a new team, replaces the hero of a team, or disbands the team.
class UITeamCreate final : public ViewBase {
    Member<Widget> blackBg{*this, "blackBg"};
    Maybe<Node> lyHeroList{*this, "lyHeroList"};
    Member<Node> nodeHeroInfo{*this, "nodeHeroInfo"}, selectState{*this, "selectState"};
    struct WaitingHero : Scope {
        Member<Node> ndFigure{*this, "ndFigure"};
    };
    Members<WaitingHero> waiting{*this, "waiting"};  // shown until a hero is chosen: the first candidates
    // The button's title, if the layout has a separate text for it.
    Maybe<engine::Text> labelSure{*this, "labelSure"};
    Member<Button> btSure{*this, "btSure"}, btDismiss{*this, "btDismiss"};
    HeroDetails ownDetails{*this};  // used if the layout itself contains the hero's details
    HeroDetails* details = &ownDetails;
    std::shared_ptr<ListView> list;

    PtrTo<record::team> teamData;
    PtrTo<record::hero> origHeroData;
    PtrTo<record::hero> selHeroData;
    int64_t place = 0;

    void onCreate(CallArgs args) override {  // args: team or nil, its place
        teamData = args[0].As<record::team>();
        place = args[1].Int();
        origHeroData = teamData ? GetRecord<record::hero>(teamData->heroId()) : nullptr;
        selHeroData = origHeroData;
        Size screen = TheEngine().VisibleSize();
        SetPosition(screen.width / 2, screen.height / 2);
        SetScreenBox(*blackBg, {0, 0, screen.width, screen.height});
        blackBg->OnClick([this] { Close(); });
        btSure->OnClick([this] { Confirm(); });
        btDismiss->OnClick([this] { Dismiss(); });
        if (!ownDetails) {
            const auto view = AppStatic->createViewAs<HeroDetailsView>("team.herodetails");
            PutInto(*nodeHeroInfo, view);
            details = &view->parts;
        }
        FillList();
        RegisterGuidePlace(*this, "hero", [this](int64_t) {
            return selHeroData ? GuidePlace{} : FindRowPlace(list, [](auto&) { return true; });
        });
        RegisterGuidePlace(*this, "leader", [this](int64_t) {
            const auto better = teamData ? FindBetterLeader(teamData) : nullptr;
            if (!better) return GuidePlace{};
            if (selHeroData == better) return GuidePlace{btSure->Self()};
            return FindRowPlace(list,
                                [better](const script::Value& hero) { return hero.As<Record>() == better; });
        });
        onUpdate();
        TheEngine().RunningScene()->AddChild(Self(), 2);

        Timeline::Of(*getResourceNode()).Play("in");
        Guides().ForgetView(*this);
    }

    // Lists the heroes that can lead the team. Leaves out heroes of a template that already leads another
    // team.
    void FillList() {
        std::set<int64_t> leading;
        for (const auto& team : AllRecords<record::team>())
            if (auto hero = GetRecord<record::hero>(team->heroId())) leading.insert(hero->tmplId());
        if (origHeroData) leading.erase(origHeroData->tmplId());
        ListRows heroes;
        for (const auto& hero : Heroes().GetHeroList())
            if (!leading.contains(hero->tmplId())) heroes.emplace_back(hero);
        Node& area = FindOrAddArea(lyHeroList, *getResourceNode(),
                                   {std::min(1094.f, TheEngine().VisibleSize().width - 40), 156});
        // Default place: below the hero's details.
        if (!lyHeroList) area.Place({.bottom = Length{20}, .centerX = Length{}});
        const Size cell = getCustomCellSize(area, {150, 170});
        list = AddList(area, {.make = CenteredViewMaker(
                                  cell, [] { return AppStatic->createView("team.uiteamcreatenode"); }),
                              .cellSize = cell,
                              .update =
                                  [this](UITeamCreateNode& cell, const script::Value& hero) {
                                      cell.Update(hero, {.checked = hero.As<Record>() == selHeroData});
                                  },
                              .touched = [this](const PtrTo<record::hero>& hero) { Choose(hero); },
                              .horizontal = true});
        if (!selHeroData) ShowWaitingHeroes(heroes);
        list->UpdateData(std::move(heroes));
    }

    void ShowWaitingHeroes(const ListRows& heroes) {
        std::set<int64_t> shown;
        size_t next = 0;
        for (WaitingHero& place : waiting) {
            while (next < heroes.size() && !shown.insert(heroes[next]["tmplId"].Int()).second) ++next;
            place.Root().SetVisible(next < heroes.size());
            if (next == heroes.size()) continue;
            const auto hero = heroes[next].As<record::hero>();
            ShowHeroFigure(*place.ndFigure, Heroes().GetHeroTemplate(hero->tmplId()));
            place.RootAs<Widget>().OnClick([this, hero] { Choose(hero); });
        }
    }

    void Choose(const PtrTo<record::hero>& hero) {
        selHeroData = hero;
        onUpdate();
    }

    void onUpdate() {
        nodeHeroInfo->SetVisible(selHeroData != nullptr);
        selectState->SetVisible(selHeroData == nullptr);
        btSure->SetVisible(selHeroData && selHeroData != origHeroData);
        const std::string title = GetDesc(origHeroData ? "更换英雄" : "添加英雄");
        labelSure ? labelSure->SetText(title) : btSure->SetTitle(title);
        btDismiss->SetVisible(selHeroData && selHeroData == origHeroData);
        if (selHeroData) details->Show(selHeroData);
        list->Reload();
    }

    void Confirm() {
        if (!selHeroData) return;
        if (std::string refusal = WhyNotLead(selHeroData, place); !refusal.empty())
            return FloatMsg(refusal, false);
        int64_t oldRare = teamData ? City().GetTeamSpRaceLimit(teamData) : 0;
        auto create = WeakCallback(
            [this] { SendAndClose(request::Team_Create{.heroId = selHeroData->dataId(), .pos = place}); });
        const char* loss = City().GetTeamSpRaceLimit(selHeroData) < oldRare
                               ? "英雄带稀有兵数量减少，是否确认更换？"
                           : SoldiersPerSlot(selHeroData) < SoldiersPerSlot(origHeroData)
                               ? "英雄带兵上限减少，是否确认更换？"
                               : nullptr;
        if (!loss) return create();
        ::Confirm({.text = GetDesc(loss), .ok = create, .okTitle = "确定", .cancelTitle = "取消"});
    }

    void Dismiss() {
        if (std::string refusal = WhyNotDissolve(teamData); !refusal.empty()) return FloatMsg(refusal, false);
        ::Confirm({.text = GetDesc("确定要删除这只队伍吗？"),
                   .ok = WeakCallback(
                       [this] { SendAndClose(request::Team_Destroy{.teamId = teamData->dataId()}); }),
                   .okTitle = "解 散"});
    }

    void SendAndClose(const TqrNetMsg& request) {
        const auto leader = [place = place] {
            const auto team = OneRecord<record::team>({.pos = place});
            return team ? team->heroId() : 0;
        };
        AskServer(*this, request, [this, leader, former = leader()] {
            AwaitRecords([leader, former] { return leader() != former; }, WeakCallback([this] { Close(); }),
                         WaitMode::PlayerWaits);
        });
    }

    void Close() {
        Timeline::Of(*getResourceNode()).PlayWithEvents("out", {{"close", [this] {
                                                                     CallLater(WeakCallback(
                                                                         [this] { FinishClosing(); }));
                                                                 }}});
    }
    void FinishClosing() {
        RemoveFromParent();
        Guides().Trigger();
    }
};

const ViewClass teamCreateView{
    "team.uiteamcreate", {.layout = "ui/troops/troops_create.csb", .parentFirst = true}, Make<UITeamCreate>};

}  // namespace

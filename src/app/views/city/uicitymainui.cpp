#include "app/controls/app.h"
#include "app/controls/colorutil.h"
#include "app/controls/feedback.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/layoutlook.h"
#include "app/controls/letters.h"
#include "app/controls/listening.h"
#include "app/controls/rowplaces.h"
#include "app/controls/tab.h"
#include "app/controls/timeutil.h"
#include "app/models/campaignmap/campaigncourse.h"
#include "app/models/campaignmap/warnotices.h"
#include "app/models/combat/combatmanager.h"
#include "app/models/guide/guidemgr.h"
#include "app/models/guide/guideplaces.h"
#include "app/models/guide/guideview.h"
#include "app/views/base/features.h"
#include "app/views/city/chatbubble.h"
#include "app/views/city/livenessbar.h"
#include "app/views/city/queuerow.h"
#include "app/views/city/taskbanner.h"
#include "app/views/war/eventscores.h"
#include "base/format.h"
#include "engine/action.h"
#include "engine/button.h"
#include "engine/loadingbar.h"
#include "engine/placement.h"
#include "engine/timeline.h"
#include "record/city.h"
#include "record/mail.h"
#include "record/player.h"
#include "record/season.h"
#include "rules/city/citywork.h"
#include "rules/clock/servertime.h"
#include "rules/economy/activitymgr.h"
#include "rules/economy/currencymanager.h"
#include "rules/tables/localization.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/abyssmgr.h"
#include "rules/war/arenamgr.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/world/gathering.h"
#include "rules/world/guards.h"

using namespace engine;
using namespace WAR_ACTIVITY_TYPE;

namespace {

constexpr bool isArenaHidden = true;

struct WorkButton : Scope {
    Maybe<Node> homeWorkTimeBg{*this, "homeWorkTimeBg"}, imgDot{*this, "imgDot"},
        homeWorkTime{*this, "homeWorkTime"};
    // Marks for work that can be finished for free, and for free places.
    Maybe<Node> homeWorkFree{*this, "homeWorkFree"}, homeWorkEmpty{*this, "homeWorkEmpty"};
    Button& Self() const { return RootAs<Button>(); }
    void ShowTimeOrPlaces(const std::string& time, const std::string& places = "") const {
        const LetterStyle digits{.spacing = -2};
        homeWorkEmpty->SetVisible(!places.empty());
        SetSpriteFrameStr(*homeWorkEmpty, places, digits);
        homeWorkTime->SetVisible(places.empty() || !homeWorkEmpty);
        SetSpriteFrameStr(*homeWorkTime, places.empty() ? time : places, digits);
    }
};

// Buttons for features, shown above every map. There is a single instance, which is passed from scene to
// scene.
class UICityMainUi final : public ViewBase, public TaskLights {
    Member<Button> btMail{*this, "btMail"}, btnRank{*this, "btnRank"};
    Member<Widget> lyWarActivity{*this, "lyWarActivity"}, lyFubox{*this, "lyFubox"};
    Member<Button> btnAcitiviy{*this, "btnAcitiviy"}, btnAbyss{*this, "btnAbyss"},
        btnArena{*this, "btnArena"};
    Member<Node> warInHoly{*this, "warInHoly"}, warInCountryFight{*this, "warInCountryFight"};
    Member<Node> ndFubox{*this, "ndFubox"};
    Member<LoadingBar> barFubox{*this, "barFubox"};
    Members<WorkButton> btHomeWork{*this, "btHomeWork"};
    std::map<std::string, Widget*> dots;  // buttons with red dots, by the name of the view that they open
    std::map<std::string, float> columnPlaces;
    TaskBanner tasks{*this};
    ChatBubble chat{*this};
    LivenessBar liveness{*this};

    void onCreate(CallArgs) override {
        dots["task.uitask"] = &*tasks.btTask;
        tasks.Start();
        liveness.Start();
        btMail->OnClick([this] {
            ShowDot(*btMail, false);
            OpenFeature("mail.uimail");
        });
        chat.Start();
        BindFeatureWithDot(*btnAcitiviy, "activity.uiactivitymain");
        // The first day's reward is a sword. Guides recommend it before a hard fight and after a defeat.
        RegisterGuidePlace(*this, "gift", [this](int64_t place) {
            const bool waits =
                Activities().signDays.DayToClaim() == 1 && (*Combats().wasBeaten || !IsEasyToTake(place));
            return waits ? GuidePlace{btnAcitiviy->Self()} : GuidePlace{};
        });
        RegisterGuidePlace(*this, "daysGift", [this](int64_t) {
            return Activities().signDays.DayToClaim() ? GuidePlace{btnAcitiviy->Self()} : GuidePlace{};
        });
        BindFeatureWithDot(*lyFubox, "war.warluckybag.uiwarluckybag");
        btnRank->OnClick([] {
            if (!CanSeeRanking()) return FloatMsg("需要领主等级达到9级才可查看战力排行", false);
            OpenFeature("ranking.uirankingmain");
        });
        btnAbyss->OnClick([] {
            if (Abyss().IsOpening()) return void(AppStatic->enterScene("abyss.abyssscene"));
            FloatMsg(GetDesc("玩家等级达到{1}级，才会开启该系统。", LogicGlobalDef.Int("Abyss_OpenLevel")),
                     false);
        });
        BindArena();
        for (const char* name : {"nameBtnAcitiviy", "nameBtnArena", "nameBtnAbyss"})
            if (auto* label = dynamic_cast<engine::Text*>(BoundNode(name).get())) label->SetLetterSpacing(-2);
        for (const char* name : {"dotAbyss", "dotFubox"})  // these features never have news
            if (const NodePtr dot = BoundNode(name)) dot->SetVisible(false);
        lyWarActivity->OnClick([this] { OpenWarActivity(); });
        for (const WorkButton& work : btHomeWork) work.homeWorkFree->SetVisible(false);
        btHomeWork[1].Self().OnClick([] { OpenFeature("city.uicitycdgroup", 1); });
        btHomeWork[3].Self().OnClick([] { OpenFeature("worldmap.ui.uimapcollection"); });
        RegisterGuidePlace(*this, "gathering", [this](int64_t currency) {
            Node& gathers = btHomeWork[3].Self();
            const bool isOpen = gathers.IsVisible() && btHomeWork[3].imgDot->IsVisible();
            return isOpen && !IsStorageFull(currency) && GatheringYield(static_cast<int>(currency)) > 0
                       ? GuidePlace{gathers.Self()}
                       : GuidePlace{};
        });
        MoveOutOfCutout({BoundNode("btTaskBg"), BoundNode("btnMailBG"), BoundNode("btnAllianceBG"),
                         BoundNode("btnChatBG"), BoundNode("btnRankBG"), BoundNode("lyActive"),
                         BoundNode("lyWarActivity"), BoundNode("lyFubox")},
                        ScreenEdge::Left);
        std::vector<NodePtr> right{BoundNode("btnAcitiviy"), BoundNode("btnArena"), BoundNode("btnAbyss")};
        for (const WorkButton& work : btHomeWork) right.push_back(work.Self().Self());
        MoveOutOfCutout(right, ScreenEdge::Right);
        Refresh();
        ShowJewels();
        SetFrequenceCall(*this, 1, [] { Campaign().Notices().CheckHasBox(); });
    }

    void init(CallArgs args) override {  // whether it is shown above the war map
        liveness.Show(args[0].IsTrue());
        MoveColumn(args[0].IsTrue() ? 0 : 30);
    }

    // Moves the buttons next to the liveness bar up to close its gap, in
    // layouts that position them individually.
    void MoveColumn(float up) {
        if (!BoundNode("btnMailBG")) return;
        for (const char* name :
             {"btTask", "taskQuick", "btnMailBG", "btnRankBG", "btnChatBG", "btnAllianceBG"}) {
            const NodePtr node = BoundNode(name);
            if (!node || IsPlacedByParent(*node)) continue;
            const float rest = columnPlaces.try_emplace(name, node->Position().y).first->second;
            node->SetPosition(node->Position().x, rest + up);
        }
    }

    // Sets up the arena's button. It is hidden although the config tables enable the arena, because the arena
    // isn't released yet.
    void BindArena() {
        dots["arena.arenascene"] = &*btnArena;
        btnArena->SetVisible(!isArenaHidden && Arena().IsSystemShow() == 1);
        btnArena->OnClick([] {
            if (!IsFuncOpen(GuideMgr::FuncDef_Arena))
                return FloatMsg("需玩家达到25级，完成任务【竞技争雄】后开启", false);
            AppStatic->enterScene("arena.arenascene");
        });
    }

    static bool CanSeeRanking() {
        constexpr int64_t rankingLevel = 9;
        return PlayerRecord()->level() >= rankingLevel;
    }

    void BindFeatureWithDot(Widget& button, const char* viewName) {
        BindFeature(button, viewName);
        dots[viewName] = &button;
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        auto player = OneRecord<record::player>();
        if (!player) return;
        GrayNode(*btnRank, !CanSeeRanking());
        GrayNode(*btnAbyss, !Abyss().IsOpening());
        int64_t activity = War().GetCurWarActivityType();
        bool joined = OneRecord<record::warjoiner>({.warPlayerId = PlayerId()}) != nullptr;
        lyWarActivity->SetVisible((joined && activity & TypeDef_Holy) || activity & TypeDef_Fight);
        warInHoly->SetVisible(activity & TypeDef_Holy);
        warInCountryFight->SetVisible(!(activity & TypeDef_Holy));
        lyFubox->SetVisible(joined && activity & TypeDef_CityJewel);
        ShowDot(*btMail, HasNewMail());
        RefreshWork();
    }

    // ---- the war's events

    static const char* WarActivityView(int64_t activity) {
        return activity & TypeDef_Holy ? "war.warholyactivity.uiwarholyactivity"
                                       : "war.warcampainfight.uiwarcampaignfight";
    }
    void OpenWarActivity() {
        const char* view = WarActivityView(War().GetCurWarActivityType());
        War().GetCurWarActivityType() & TypeDef_Holy ? void(OpenFeature(view))
                                                     : RequestScoresAndOpen(*this, view);
    }

    // The country's progress towards the next lucky bag.
    void ShowJewels() {
        const KeepCurrent kept(*this, [this] { ShowJewels(); });
        const auto status = OneRecord<record::cityjewelstatus>();
        ShowWithBackground({&*ndFubox, &*barFubox}, status != nullptr);
        if (!status) return;
        const int64_t value = status->bigJewelValue(),
                      most = std::max<int64_t>(
                          1, LogicGlobalDef.List("War_ActivityCityBigJewelMaxValue").Int(War().GetMapId()));
        SetSpriteFrameStr(*ndFubox, base::Format("%d/%d", value, most), {.spacing = -1});
        barFubox->SetPercent(100.f * static_cast<float>(value) / static_cast<float>(most));
    }

    // ---- work queues and red dots

    void RefreshWork() {
        if (!OneRecord<record::player>()) return;
        for (const auto& [viewName, button] : dots)
            ShowDot(*button, button->IsVisible() && IsHaveDot(viewName));
        btHomeWork[1].Self().SetVisible(IsFuncOpen(GuideMgr::FuncDef_HomeWork));
        btHomeWork[3].Self().SetVisible(IsFuncOpen(GuideMgr::FuncDef_GatherWork));
        ShowTimes();
    }

    void ShowTimes() {
        const KeepCurrent kept(*this, [this] { ShowTimes(); });
        if (!OneRecord<record::player>()) return;
        ShowBuilders(btHomeWork[1]);
        ShowGathering(btHomeWork[3]);
    }

    static bool HasNewMail() {
        constexpr int kinds[] = {2, 3, 4};
        return std::any_of(std::begin(kinds), std::end(kinds), [](int kind) {
            auto mail = OneRecord<record::playermail>({.type = kind});
            return mail && mail->curMailId() != mail->lastMailId();
        });
    }

    void ShowBuilders(const WorkButton& button) const {
        int64_t earliest = 0, busy = 0;
        for (const auto& work : AllRecords<record::homebuilding>()) {
            int64_t end = work->upgradeTime();
            if (end == 0) continue;
            earliest = busy++ ? std::min(earliest, end) : end;
        }
        int64_t places = BuildSlotCount(), free = places - busy;
        if (free > 0)
            button.ShowTimeOrPlaces("", std::to_string(free) + "/" + std::to_string(places));
        else
            button.ShowTimeOrPlaces(ClockText(SecondsUntil(earliest)));
        bool dot = free > 0 && IsBeginnersCity();
        button.imgDot->SetVisible(dot);
        ShowFree(*button.homeWorkFree, !dot && busy > 0 && !IsInFuture(earliest - FreeFinishWindow + 1));
    }

    // Shows that a builder's work can be finished for free.
    void ShowFree(Node& mark, bool shows) const {
        if (mark.IsVisible() == shows) return;
        mark.SetVisible(shows);
        if (Timeline& drawn = Timeline::Of(*getResourceNode()); drawn.Has("shake"))
            return drawn.Play("shake", shows, nullptr, shows ? 0 : -1);  // -1: jumps to the last frame
        mark.StopActions();
        mark.SetScale(1);
        if (shows) mark.Run(Forever(Sequence({ScaleTo(0.4, 1.12f), ScaleTo(0.4, 1)})));
    }

    static void ShowGathering(const WorkButton& button) {
        const int64_t left = SecondsUntil(PlayerRecord()->gatherCdTime());
        button.homeWorkTimeBg->SetVisible(left > 0);
        button.ShowTimeOrPlaces(left > 0 ? ClockText(left) : "");
        button.imgDot->SetVisible(
            left == 0 && Currencies().CheckCurrency(CURRENCY_TYPE::Token,
                                                    LogicGlobalDef.Number("BuildingCurrencyGatherToken")));
    }

    void HighlightTaskBar(const std::string& reason, bool on) override {
        tasks.setBtTaskLightTag(reason, on);
        tasks.setTaskQuickLightTag(reason, on);
    }

    // ---- for scripts in the game data

    void setBtTaskLightTag(const std::string& tag, bool on) { tasks.setBtTaskLightTag(tag, on); }
    void setTaskQuickLightTag(const std::string& tag, bool on) { tasks.setTaskQuickLightTag(tag, on); }
    void onUpdateTask() { tasks.onUpdateTask(); }
    void updateLiveness() { liveness.Update(); }
    void IgnoreXP() {}  // this bar doesn't show experience
    const script::Methods* ScriptMethods() const override {
        using script::Method;
        static const script::Methods methods{
            {{"onUpdate", Method<&UICityMainUi::Refresh>},
             {"onUpdateActivity", Method<&UICityMainUi::RefreshWork>},
             {"onUpdateInfo", Method<&UICityMainUi::Refresh>},
             {"LockXP", Method<&UICityMainUi::IgnoreXP>},
             {"AddXP", Method<&UICityMainUi::IgnoreXP>},
             {"UnlockXP", Method<&UICityMainUi::IgnoreXP>},
             {"onUpdateJewel", Method<&UICityMainUi::ShowJewels>},
             {"updateLiveness", Method<&UICityMainUi::updateLiveness>},
             {"onUpdateTask", Method<&UICityMainUi::onUpdateTask>},
             {"setBtTaskLightTag", Method<&UICityMainUi::setBtTaskLightTag>},
             {"setTaskQuickLightTag", Method<&UICityMainUi::setTaskQuickLightTag>}},
            ViewBase::ScriptMethods()};
        return &methods;
    }
};

const ViewClass cityMainUiView{
    "city.uicitymainui", {.layout = "ui/city/city_main_ui.csb", .autoLayout = true}, Make<UICityMainUi>};

}  // namespace

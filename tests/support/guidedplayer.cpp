#include "config/heroes.h"
#include "config/tasks.h"
#include "support/guidedplayer.h"

#include "app/controls/feedback.h"
#include "app/controls/hastytap.h"
#include "app/controls/hintbase.h"
#include "app/controls/scenestack.h"
#include "app/models/combat/combatmanager.h"
#include "app/models/guide/guidemgr.h"
#include "app/models/guide/guideview.h"
#include "app/models/login/loginmanager.h"
#include "app/views/campaignmap/campaignmap.h"
#include "app/views/campaignmap/mapscene.h"
#include "app/views/city/cityviews.h"
#include "app/views/team/uiteamcreatenode.h"
#include "app/views/worldmap/mapscene.h"
#include "base/clock.h"
#include "base/format.h"
#include "config/heroes.h"
#include "devserver/people.h"
#include "engine/rendertexture.h"
#include "record/army.h"
#include "record/city.h"
#include "record/goods.h"
#include "record/guide.h"
#include "record/player.h"
#include "rules/clock/servertime.h"
#include "rules/clock/synctimer.h"
#include "rules/economy/signdays.h"
#include "rules/hero/heromanager.h"
#include "rules/tasks/taskmgr.h"
#include "script/script.h"

using engine::Node;
using engine::NodePtr;

void GuidedPlayer::SetUp() {
    Game::SetUp();
    ForgetPlayer();
    script::SetGlobal("SERVER_PORT", server.Port());
}

void GuidedPlayer::TearDown() {
    if (server.worldFile) server.worldFile->Save();
    GetManager<LoginManager>().DoDisConnect();
    RunUntil([&] { return !server.FirstLord(); }, 1);
    Game::TearDown();
}

// ---- playing the game

std::string GuidedPlayer::WorldPath() {
    const char* file = std::getenv("KEPT");
    return file ? file : "";
}

void GuidedPlayer::Begin(const std::string& account) {
    dev::AddServerLords(server.realm);
    EXPECT_FALSE(*Combats().wasBeaten) << "no defeat is left from the last player";
    RememberAccount(account_ = account);
    scenestack.rootScene.clear();
    AppStatic->enterScene("MainScene");
    LogIn();
}

void GuidedPlayer::LogIn() {
    ASSERT_TRUE(RunUntil([&] { return Shows("btLogin"); }));
    Step(0.1);
    Tap("btLogin");
    ASSERT_TRUE(RunUntil([] { return IsMap(scenestack.rootScene) && !scenestack.IsChanging(); }));
    created = PlayerRecord()->createTime();
}

void GuidedPlayer::LogOut() {
    GetManager<LoginManager>().DoReturnToLoginScene(true);
    ASSERT_TRUE(RunUntil([&] { return !server.FirstLord(); }));
}

void GuidedPlayer::StayAway(int64_t seconds, const std::function<void()>& meanwhile) {
    LogOut();
    if (meanwhile) meanwhile();
    ForgetPlayer();  // as if the program had been restarted
    server.realm.timeOffset += seconds;
    away_ += static_cast<double>(seconds) / 60;
    LogIn();
}

int64_t GuidedPlayer::CurrentTask() {
    const auto task = OneRecord<record::task>();
    return task ? task->tmplId() : 0;
}

bool GuidedPlayer::HasReachedTask(int64_t task) {
    for (int64_t id = CurrentTask(); id; id = Tasks().GetTaskTmpl(id).prevId())
        if (id == task) return true;
    return false;
}

bool GuidedPlayer::FollowGuides(double minutes, const std::function<bool()>& isDone) {
    constexpr int patience = 100;  // checks of the screen without progress; a long fight needs many
    constexpr int hesitation = 8;  // idle checks of the screen before the player acts without a hand
    const auto played = [this] { return MinutesPlayed() - away_; };
    const double end = played() + minutes;
    again = 0;
    for (int idle = 0; !isDone();) {
        if (played() > end || again >= patience) return false;
        RunFor(0.25);
        if (ReactToScreen() || (idle % hesitation == hesitation - 1 && ReactWithoutHand())) {
            idle = 0;
            OnActed();
            if (recruitsEarly && last == "names himself" && again == 0) RecruitEarly(), giftWaits_ = true;
            if (giftWaits_ && Shows("btnAcitiviy") &&
                (TopViewName() == "city.uicity" || TopViewName() == "worldmap.mapscene")) {
                giftWaits_ = false;
                if (appointsGreatHero) AppointGreatHero();
                if (wearsGifts) WearFirstGift();
            }
            continue;
        }
        if (HasCameraMoved() || ++idle % hesitation) continue;
        Note("nothing to do in " + TopViewName());
        OnIdle();
        if (ClosePopup()) continue;
        constexpr int walk = 5;  // checks of the screen until the hero has reached any place
        const bool isOnHisWay = TopViewName() == "worldmap.mapscene" && again < walk;
        if (TopViewName() != fight && !isOnHisWay)
            PauseFor(18);  // an army needs time to march or to besiege a city
        if (Shows("taskQuick")) Touch("taskQuick");
    }
    return true;
}

bool GuidedPlayer::ReactToScreen() {
    const std::string top = TopViewName();
    if (Shows("plot.uiplot") && top != "base.view.uialert") return Note("story"), Touch("plotMask"), true;
    for (const char* overlay : {"guide.uiguidetask", "guide.uiguideopenfunc"})
        if (Shows(overlay)) {
            if (Find("imgHand").Opacity() < 255) return true;
            Note(std::string(overlay) == "guide.uiguidetask" ? top + ": " + HandTarget() : "opens");
            if (last == "combat.combatscene: btnStart") DeploySoldiers();
            if (!appointsGreatHero && IsMap(top) && HandTarget() == "leader ")
                Touch("taskQuick");  // ignores the guide's advice to replace the leader
            else if (!ReplacesGuideTap())
                Touch("touchArea");
            return true;
        }
    if (Shows("base.view.uinameplayer")) {
        Note("names himself");
        Touch("btSure");
        return true;
    }
    // A treasure that can't be reached is moved to another place.
    const auto* question = dynamic_cast<AlertView*>(&TopView());
    if (question && question->replaceTag == script::Value("treasureBox") && Press("btSure"))
        return Note("lets his treasure move"), true;
    return false;
}

bool GuidedPlayer::IsDeploying() {
    constexpr int deployment = 1;
    return TopViewName() == fight && TopView().ScriptGet("m_nSceneStatus").Int() == deployment;
}

// Deploys the soldiers and starts the fight, where no hand points to the start button. Archers and footmen
// swap places, as the guide has taught.
bool GuidedPlayer::TryDeploy() {
    if (!IsDeploying()) return false;
    Deploy(1, Combats().field->GetTeam(false)->m_tSoldiers[0]->initPos);
    Note(std::string(fight) + ": btnStart");
    Touch("btnStart");
    return true;
}

// Repeats what the guides have taught: set out with full ranks, leave a fight that is over, and complete a
// building's upgrade for free.
bool GuidedPlayer::ReactWithoutHand() {
    const std::string top = TopViewName();
    if (TryDeploy()) return true;
    if (top == "combat.uisingleprepare" && Press("btnCombat")) return Note(top + ": btnCombat"), true;
    if (top == fight && Shows("combat.uicombatresult") && Press("btnClose")) return Note("leaves it"), true;
    return top == "city.uicity" &&
           std::ranges::any_of(AllRecords<record::homebuilding>(), [&](const auto& building) {
               const script::Value bubble = GuidePlaceOf("bubble", building->tmplId());
               return Press(bubble) && (Note(top + ": bubble"), true);
           });
}

// Recruits a hero in the tavern, which can be opened before any guide leads there.
void GuidedPlayer::RecruitEarly() {
    RunFor(1);
    CityViews().OpenFuncView(CityMgr::BuildingFunc_Tavern);
    EXPECT_TRUE(WaitForView("tavern.uitavern")) << TopViewName();
    EXPECT_TRUE(Press(GuidePlaceOf("draw")));
    CloseUntilQuiet();
    CloseAllPopups();
    EXPECT_EQ(AllRecords<record::hero>().size(), 2);
}

// Makes the great hero, whom every player gets from the tavern, the leader of the first team. Most players do
// so at once.
void GuidedPlayer::AppointGreatHero() {
    Press("func_7");
    EXPECT_TRUE(WaitForView("team.uiteam")) << TopViewName();
    Press("nodeHero");
    EXPECT_TRUE(WaitForView("team.uiteamcreate")) << TopViewName();
    RunFor(1);
    for (size_t place = 0; place < 2 && !Shows("btSure"); ++place) {
        size_t at = 0;
        const NodePtr cell = FindBelow(
            Scene(), [&](Node& node) { return dynamic_cast<UITeamCreateNode*>(&node) && at++ == place; });
        ASSERT_TRUE(cell);
        const engine::Rect card = cell->WorldBox();
        TapAt({card.x + card.width / 2, card.y + card.height / 2});
        RunFor(0.5);
    }
    EXPECT_TRUE(Press("btSure"));
    CloseAllPopups();
    constexpr int64_t great = 5;
    const auto leader = GetRecord<record::hero>(OneRecord<record::team>({.pos = 1})->heroId());
    EXPECT_EQ(Heroes().GetHeroTemplate(leader->tmplId()).quality(), great);
}

// Claims the login reward of the first day, which is a sword, and equips the first team's hero with it.
void GuidedPlayer::WearFirstGift() {
    if (!SignDays::IsTodayClaimed()) {  // otherwise the hand has already led to the reward
        Press("btnAcitiviy");
        EXPECT_TRUE(WaitForView("activity.uiactivitymain")) << TopViewName();
        EXPECT_TRUE(Press("imgToday"));
        RunFor(2);  // CloseUntilQuiet() would follow a guide's hand to another screen
        CloseAllPopups();
    }
    Press("func_4");
    EXPECT_TRUE(Press(GuidePlaceOf("unarmed")));
    EXPECT_TRUE(Press(GuidePlaceOf("equipment")));
    EXPECT_TRUE(Press("btSelect"));
    CloseAllPopups();
    EXPECT_TRUE(IsArmed());
}

bool GuidedPlayer::IsArmed() {
    return OneRecord<record::equip>({.heroId = OneRecord<record::team>({.pos = 1})->heroId()}) != nullptr;
}

// Deploys the soldiers before a fight. Considers where the enemy comes from, and which soldiers have to stand
// in front of the gap in the stakes or at the river's ford.
void GuidedPlayer::DeploySoldiers() {
    const int board = Combats().field->m_tMap->m_tConfig->id;
    int& defeats = defeats_[board];
    defeats += *Combats().wasBeaten || *Combats().lostBefore;
    if (defeats) {  // tries another formation after each defeat
        constexpr int slots = static_cast<int>(battle::MAP_INIT_POS.size()), stride = 5, apart = 2;
        const int first = stride * (defeats - 1) % slots;
        Deploy(0, first + 1);
        Deploy(1, (first + apart) % slots + 1);
        return;
    }
    constexpr int footmen = 1101, archers = 1102;
    static const std::map<int, std::map<int, int>> formations{{307, {{footmen, 15}, {archers, 17}}},
                                                              {308, {{footmen, 11}, {archers, 8}}}};
    const auto found = formations.find(board);
    if (found != formations.end()) DeployAll(found->second);
}

void GuidedPlayer::DeployAll(const std::map<int, int>& slots) {
    const auto stacks = Combats().field->GetTeam(false)->m_tSoldiers;
    for (size_t i = 0; i < stacks.size(); ++i)
        if (const auto slot = slots.find(static_cast<int>(stacks[i]->info.tmplid)); slot != slots.end())
            Deploy(i, slot->second);
}

void GuidedPlayer::Deploy(size_t stack, int slot) {
    const auto& stacks = Combats().field->GetTeam(false)->m_tSoldiers;
    if (stack >= stacks.size() || !stacks[stack]->tile) return;  // the stack has fallen
    if (!stacks[stack]->m_sprSoldier) return;  // the next team's figures appear in the next frame
    const battle::SoldierPtr soldier = stacks[stack];
    const battle::CombatMap& map = *Combats().field->m_tMap;
    const auto& figure = dynamic_cast<Node&>(*soldier->m_sprSoldier);
    const battle::Point there = hex_to_pixel(map.m_Layout, map.GetStartPosCoord(false, slot)),
                        here = hex_to_pixel(map.m_Layout, soldier->tile->m_tCoord);
    const engine::Vec2 from = figure.Parent()->ToWorld(figure.Position()),
                       to = figure.Parent()->ToWorld(figure.Position() +
                                                     engine::Vec2{static_cast<float>(there.x - here.x),
                                                                  static_cast<float>(there.y - here.y)});
    Drag(from, to);
    EXPECT_EQ(soldier->initPos, slot);
}

// ---- reading the screen

bool GuidedPlayer::IsMap(const std::string& view) {
    return view == "worldmap.mapscene" || view == "city.uicity" || view == "campaignmap.mapscene";
}

Node& GuidedPlayer::TopView() {
    for (auto child = Scene().Children().rbegin(); child != Scene().Children().rend(); ++child)
        if ((*child)->IsVisible() && !(*child)->Name().empty() &&
            !dynamic_cast<GuideOverlay*>(child->get()) && !(*child)->Attached<IgnoredByGuides>())
            return **child;
    return Scene();
}

bool GuidedPlayer::WaitForView(const char* view) {
    for (int looks = 0; looks < 20 && TopViewName() != view; ++looks) RunFor(0.25);
    return TopViewName() == view;
}

std::string GuidedPlayer::HandTarget() {
    for (const NodePtr& child : Scene().Children())
        if (auto* overlay = dynamic_cast<GuideOverlay*>(child.get())) {
            const script::Value at = overlay->tmpl()["at"];
            return at.AsTable() ? at.AsTable().Text(1) + " " + at.AsTable().Text(2) : at.Text();
        }
    return "";
}

bool GuidedPlayer::HasCameraMoved() {
    auto* world = dynamic_cast<MapScene*>(&TopView());
    auto* war = dynamic_cast<WarMapScene*>(&TopView());
    const engine::Vec2 now = world ? world->Camera().Current().pos
                             : war ? war->mapView->Camera().Current().pos
                                   : camera_;
    return std::exchange(camera_, now) != now;
}

script::Value GuidedPlayer::GuidePlaceOf(const std::string& kind, int64_t which) {
    return script::Evaluate("{'" + kind + "', " + std::to_string(which) + "}", "place");
}

NodePtr GuidedPlayer::FindBelow(Node& from, const std::function<bool(Node&)>& test) {
    if (!from.IsVisible()) return nullptr;
    if (test(from)) return from.Self();
    for (const NodePtr& child : from.Children())
        if (NodePtr found = FindBelow(*child, test)) return found;
    return nullptr;
}

// ---- input and time

// Runs the game for `seconds`. The frames are long, because nobody sees them.
void GuidedPlayer::RunFor(double seconds) {
    constexpr double frame = 0.05;
    for (double passed = 0; passed < seconds; passed += frame) {
        dynamic_cast<base::ManualClock&>(base::TheClock()).Advance(frame);
        engine::TheEngine().RunFrame(frame);
        OnFrame(frame);
    }
}

void GuidedPlayer::PauseFor(double seconds) {
    thought_ += seconds;
    if (thought_ < 20) return;
    const double passed = std::floor(std::exchange(thought_, 0));
    server.realm.timeOffset += static_cast<int64_t>(passed);
    SyncTimer.AdvanceBy(passed);
}

void GuidedPlayer::Note(const std::string& what) {
    PauseFor(3);
    constexpr int stuck = 10;
    if (what == last) {
        if (++again == stuck) TakePicture();
        return;
    }
    printf("%6.2f  %lld  %s%s\n", MinutesPlayed(), static_cast<long long>(CurrentTask()), what.c_str(),
           again ? (" after " + std::to_string(again) + " repeats").c_str() : "");
    TakePicture();
    last = what;
    again = 0;
}

void GuidedPlayer::TakePicture() {
    const char* folder = std::getenv("SHOTS");
    static int number = 0;
    if (folder)
        engine::SaveScreenshot(std::string(folder) + base::Format("/%03d.png", ++number), {1136, 640});
}

void GuidedPlayer::Touch(const std::string& name) {
    Node& node = Find(name);
    const engine::Vec2 place = node.ToWorld({node.GetSize().width / 2, node.GetSize().height / 2});
    AwaitTouches();
    ForgetTaps();
    engine::TheEngine().touches.Began(1, place);
    Guides().Trigger();  // as if a record changed while the finger is down
    RunFor(0.1);
    engine::TheEngine().touches.Ended(1, place);
    RunFor(0.3);  // real players don't tap again at once
}

// Waits until the screen takes taps again, which it doesn't while the map flies to a discovered place.
void GuidedPlayer::AwaitTouches() {
    for (int looks = 0; looks < 400 && !engine::TheEngine().touches.IsEnabled(); ++looks) RunFor(0.05);
}

bool GuidedPlayer::Press(const script::Value& at) {
    AwaitTouches();
    GuidePlace place = FindGuidePlace(TopView(), at);
    if (place.show && (!place.node || !IsOnScreen(*place.node))) {
        place.show();
        RunFor(1);
        place = FindGuidePlace(TopView(), at);
    }
    if (!place.node || !IsOnScreen(*place.node)) return false;
    TapMiddle(*place.node);
    return true;
}

bool GuidedPlayer::PressAny(const std::function<bool(Node&)>& test) {
    const NodePtr node = FindBelow(Scene(), test);
    if (node) TapMiddle(*node);
    return node != nullptr;
}

void GuidedPlayer::TapMiddle(Node& node) {
    Tap(node);
    RunFor(0.75);
}

bool GuidedPlayer::ClosePopup() {
    const std::string top = TopViewName();
    if (IsMap(top) || top == fight) return false;
    for (const char* close : {"btClose", "btnClose", "btBack", "btnBack", "btCancel", "btnCancel"})
        if (const NodePtr button = FindVisibleNode(TopView(), close)) return TapMiddle(*button), true;
    TapAt({5, 320});
    return true;
}

void GuidedPlayer::CloseAllPopups() {
    for (int i = 0; i < 8 && !IsMap(TopViewName()); ++i) ClosePopup(), RunFor(0.5);
}

void GuidedPlayer::CloseUntilQuiet() {
    for (int calm = 0, looks = 0; calm < 5 && looks < 200; ++looks) {
        RunFor(0.25);
        calm = ReactToScreen() || (calm == 4 && ClosePopup()) ? 0 : calm + 1;
    }
}

void GuidedPlayer::AdvanceTime(int64_t seconds) {
    PauseFor(20 + static_cast<double>(seconds));
    RunUntil([&] { return ServerTime() >= server.realm.Now() - 1; });
    CloseUntilQuiet();
}

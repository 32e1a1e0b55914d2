#include "app/controls/app.h"
#include "app/controls/listening.h"
#include "app/controls/popup.h"
#include "app/controls/screenturn.h"
#include "app/models/combat/combatmanager.h"
#include "app/models/guide/guidemgr.h"
#include "app/views/combat/combatresources.h"
#include "app/views/combat/deploydrag.h"
#include "app/views/combat/uicombat.h"
#include "base/log.h"
#include "engine/action.h"
#include "engine/engine.h"

using namespace engine;

namespace {

constexpr double clearSeconds = 0.3;
constexpr int clearTag = 1;
constexpr const char* viewName = "combat.combatscene";

// A full-screen battle. Each round consists of deployment, fight and round
// result; the battle's result follows at the end.
class CombatScene final : public ViewBase, public BattleScreen {
    enum class SceneStatus { NONE, DEPLOY, COMBAT, COMBATEND, RESULT };

    std::shared_ptr<CombatBoard> board;
    std::optional<DeployDrag> drag;
    NodePtr m_uiCombatNode;
    std::shared_ptr<UICombat> m_uiCombat;
    ViewPtr m_uiCombatResult;
    SceneStatus m_nSceneStatus = SceneStatus::NONE;
    bool teamLoadComplete = false;

    void onCreate(CallArgs args) override {  // battle, by default the current one
        board = New<CombatBoard>();
        board->events = {
            .fieldLost = nullptr,
            .roundOver = [this] { SwitchSceneStatus(SceneStatus::COMBATEND); },
            .battleOver = [this] { SwitchSceneStatus(SceneStatus::RESULT); },
            .heroEnters = [this](bool isDefend) { m_uiCombat->PlayHeroSkeleton(isDefend, "skill"); },
            .hud = [this] { return m_uiCombat.get(); }};
        m_uiCombatNode = board->AddToScreen(*this);
        drag.emplace(*board);
        HoldScreen(*this, ScreenPriority::Celebration);
        const FieldPtr given = args[0].As<battle::CombatField>();
        if (const FieldPtr field = given ? given : Combats().field) SetCombatInfo(field);
    }

    void SetCombatInfo(const FieldPtr& field) {
        if (!field->CanBegin()) throw base::Mismatch("a battle needs a board and a team on each side");
        CombatResources::LoadBase(*field);
        board->Show(field);
        SwitchSceneStatus(SceneStatus::DEPLOY);
    }

    std::string Music() const override {
        if (m_uiCombatResult) return m_uiCombatResult->Music();
        if (!board->Field()) return {};
        const battle::CombatMapTmpl& map = *board->Field()->m_tMap->m_tConfig;
        return "audio/music/combat/" + std::to_string(map.bgm >= 0 ? map.bgm : std::max(0, map.bgimage)) +
               ".mp3";
    }

    // State for guides and stories, which start during deployment. When the player repeats a lost fight,
    // guides wait for "isArranged" (a stack was moved) before they point at the start button.
    script::Value ScriptGet(std::string_view name) override {
        if (name == "lostMostOf" && *Combats().lostBefore) return (*Combats().lostBefore)->mostOf;
        if (name == "isArranged") return !*Combats().lostBefore || drag->HasMoved();
        if (name == "m_nSceneStatus") return static_cast<int>(m_nSceneStatus);
        if (name == "SceneStatus")
            return script::Table::New({{"DEPLOY", 1}, {"COMBAT", 2}, {"COMBATEND", 3}, {"RESULT", 4}});
        if (name == "m_tField") return board->FieldPtr();
        return ViewBase::ScriptGet(name);
    }
    const script::Methods* ScriptMethods() const override {
        static const script::Methods methods{
            {{"SetCombatInfo",  // for scenes that were entered without a battle
              [](script::Object& scene, script::Args a) {
                  dynamic_cast<CombatScene&>(scene).SetCombatInfo(
                      a.GetOrThrow<battle::CombatField>(0, "a battle"));
              }}},
            ViewBase::ScriptMethods()};
        return &methods;
    }

    // ---- BattleScreen

    battle::CombatField* Field() const override { return board->Field(); }
    Vec2 ToBoard(Vec2 world) const override { return board->ToLocal(world); }
    bool IsDeploying() const override { return m_nSceneStatus == SceneStatus::DEPLOY; }
    void StartRound() override { SwitchSceneStatus(SceneStatus::COMBAT); }

    // ---- scene states

    void SwitchSceneStatus(SceneStatus status) {
        if (m_nSceneStatus == SceneStatus::DEPLOY) drag->Cancel();
        if (status == SceneStatus::COMBAT && (!IsDeploying() || board->Units().empty())) return;
        m_nSceneStatus = status;
        switch (status) {
            case SceneStatus::DEPLOY: return PrepareDeploy();
            case SceneStatus::COMBAT: return StartFight();
            case SceneStatus::COMBATEND:
                if (!Field()->m_bBattleEnd)
                    ClearField([this] {
                        m_uiCombat->ShowRoundResult(
                            WeakCallback([this] { SwitchSceneStatus(SceneStatus::DEPLOY); }));
                    });
                return;
            case SceneStatus::RESULT: return ClearField([this] { ShowResult(); });
            case SceneStatus::NONE: return;
        }
    }

    void PrepareDeploy() {
        board->RemoveUnits();
        drag->SetEnabled(false);
        Field()->PrepareCombat();
        board->ShowMarkers(true);
        if (!m_uiCombat) {
            m_uiCombat = AppStatic->createViewAs<UICombat>("combat.uicombat", this);
            m_uiCombatNode->AddChild(m_uiCombat);
        }
        teamLoadComplete = false;
        m_uiCombat->SwitchTo(UICombat::UI_STATUS::DEPLOY, [this] {
            if (!Field()->m_bSyncRecord && teamLoadComplete) StartRound();
        });
        CombatResources::LoadTeams(*Field(), WeakCallback([this] { OnTeamsLoaded(); }));
        if (Field()->m_source == battle::FIELD_SOURCE::WarArena ||
            Field()->m_source == battle::FIELD_SOURCE::Abyss)
            m_uiCombat->HideGivingUp();
    }

    void OnTeamsLoaded() {
        if (!Field()) return;
        board->AddUnits();
        teamLoadComplete = true;
        if (Field()->m_bSyncRecord) return drag->SetEnabled(true);
        if (!m_uiCombat->uiAnimaComplete) return;
        if (Field()->isCamera)
            m_uiCombat->OfferReplay([this] { StartRound(); });
        else
            StartRound();
    }

    void StartFight() {
        m_uiCombat->SwitchTo(UICombat::UI_STATUS::COMBAT);
        board->ShowMarkers(false);
        drag->SetEnabled(false);
        board->StartCombat();
    }

    void ClearField(std::function<void()> done) {
        board->Clear();
        StopAction(clearTag);
        Run(Sequence({Wait(clearSeconds), Call(std::move(done))}), clearTag);
    }

    void ShowResult() {
        if (m_uiCombatResult || !Field()) return;
        m_uiCombat->SetVisible(false);
        board->HideCounts();
        m_uiCombatResult = AppStatic->createView("combat.uicombatresult", board->FieldPtr());
        m_uiCombatNode->AddChild(m_uiCombatResult);
        Guides().Trigger();
    }
};

const ViewClass combatSceneView{viewName,
                                {.autoLayout = true,
                                 .require = {"app.views.combat.uicombat#view"},
                                 .requireMore =
                                     [] {
                                         const FieldPtr field = Combats().field;
                                         return field && field->CheckValid()
                                                    ? CombatResources::BaseResourceTags(*field)
                                                    : std::vector<std::string>();
                                     }},
                                Make<CombatScene>};

}  // namespace

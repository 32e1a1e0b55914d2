// The battle that the editor's simulator runs, and the settings of its page.
#pragma once
#include "app/models/combat/combatmanager.h"
#include "app/models/editor/editortags.h"

class CombatSimulator final : public ManagerBase {
  public:
    void init() override;

    FieldPtr m_tField;  // the latest fight
    battle::FightSetup setup;  // of the next fight
    void ResetSetup();  // without map and teams
    // The input fields of the simulator's page write their values into this table: m_nMapID, m_sAtkArmy,
    // m_sDefArmy, m_sAutoTestSkip, m_sAutoTestSeed, m_sMailCamera, m_sAmount and m_sTestParam. So a number
    // may be stored as a text, and the value of an empty input field is nil.
    script::Table settings;

    // Apply the settings to the next fight. A map that doesn't exist leaves the previous one.
    void SetMap();
    void SetArmy();
    void SetRandomArmy(const script::Table& attack, const script::Table& defence);
    bool IsFieldValid() const { return m_tField && m_tField->CheckValid(); }

    void Show(uint32_t seed);  // shows the next fight in the game's battle scene

    TeamInfoList Teams(const char* armySetting) const;  // throws if one of them doesn't exist
    script::Table Team(const char* armySetting) const;  // throws unless there is exactly one

    // Fights without a display. They don't notify the page.
    using Army = std::vector<battle::TeamInfoPtr>;
    Army Read(const TeamInfoList& teams) const;  // read once for many fights
    void Prepare(const Army& attack, const Army& defence);
    battle::RESULT Fight(uint32_t seed, bool gatherLog = false);  // runs to the end
    // Runs the function and prints its exception, if any. Returns false after an exception or a reported
    // error.
    static bool RunAndReport(const std::function<void()>& fight);
    void Replay();  // repeats the last fight and prints its whole log

    script::Table GetCameraInfo() const;  // the battle record that `m_sMailCamera` holds in pieces

    static uint32_t RandomSeed(uint32_t most = 1000000);

    script::Value ScriptGet(std::string_view name) override;
    void ScriptSet(std::string_view name, const script::Value& value) override;

  private:
    void ReadMap();
    void ApplySetup();
};

inline CombatSimulator& Simulator() { return GetManager<CombatSimulator>(); }

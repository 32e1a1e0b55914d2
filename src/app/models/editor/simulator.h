// The battle on which the editor's simulator fights, and what its page sets for that.
#pragma once
#include "app/models/combat/combatmanager.h"
#include "app/models/editor/editortags.h"

class CombatSimulator final : public ManagerBase {
  public:
    void init() override;
    static FieldPtr NewField();  // with the rules of these fights

    FieldPtr m_tField;  // checks put another one in its place
    // m_nMapID, m_sAtkArmy, m_sDefArmy, m_sAutoTestSkip, m_sAutoTestSeed, m_sMailCamera, m_sAmount and
    // m_sTestParam: the page's fields edit this table, so numbers may be texts and an emptied one is nil.
    script::Table settings;

    // What the settings name, put on the field. A map that doesn't exist leaves the former one.
    void SetMap();
    void SetArmy();
    void SetRandomArmy(const script::Table& attack, const script::Table& defence);
    bool IsFieldValid() const { return m_tField && m_tField->CheckValid(); }

    void Show(uint32_t seed);  // the field's fight in the game's battle scene

    TeamInfoList Teams(const char* armySetting) const;  // throws when one of them doesn't exist
    script::Table Team(const char* armySetting) const;  // throws unless it is a single one

    // Fights that nobody sees. They don't tell the page.
    using Army = std::vector<battle::TeamInfoPtr>;
    Army Read(const TeamInfoList& teams) const;  // once, for many fights
    void Prepare(const Army& attack, const Army& defence);
    battle::RESULT Fight(uint32_t seed, bool gatherLog = false);  // to its end
    // What goes wrong in the work is printed, as is what is only reported during it. False then.
    static bool Succeeds(const std::function<void()>& fight);
    void Replay();  // the last fight again, with every line of it on the console

    script::Table GetCameraInfo() const;  // the battle record that `m_sMailCamera` holds in pieces

    static uint32_t RandomSeed(uint32_t most = 1000000);

    script::Value ScriptGet(std::string_view name) override;
    void ScriptSet(std::string_view name, const script::Value& value) override;

  private:
    void PutMap();
};

inline CombatSimulator& Simulator() { return GetManager<CombatSimulator>(); }

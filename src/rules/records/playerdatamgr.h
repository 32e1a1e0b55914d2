// The client's copy of every record that the server keeps of the player. It changes by the server's sync
// messages and by a few local writes; every change is announced as PLAYERDATA_CHANGE.
#pragma once
#include "rules/managers.h"
#include "rules/records/notifydispatch.h"
#include "rules/records/recordtable.h"

class TqrNetMsg;

class PlayerDataMgr : public ManagerBase {
  public:
    PlayerDataMgr();
    ~PlayerDataMgr() override;
    void init() override;

    // Queries. Lists are ordered by dataId. While a ReadsFrom lives (recordsource.h) they answer from its records.
    RecordPtr GetPlayerData(const std::string& tag, int64_t dataId);
    RecordPtr GetPlayerDataOne(const std::string& tag, const RecordFilter& filter = {});
    std::vector<RecordPtr> GetPlayerDataAll(const std::string& tag, const RecordFilter& filter = {});
    int GetPlayerDataAmount(const std::string& tag, const RecordFilter& filter = {});
    RecordPtr FastGetPlayerData(const std::string& tag, const std::string& key, const Datum& value) {
        return GetPlayerDataOne(tag, {{key, value}});
    }
    // Another number whenever a record of the tag has come, gone or changed: for answers that are kept.
    uint64_t ChangedAt(const std::string& tag);
    static script::Table AsTable(const std::vector<RecordPtr>& records);  // dataId -> record
    const RecordSchema* Schema(const std::string& tag) const;  // null when unknown
    std::vector<std::string> Tags() const;

    // Local deletions, announced.
    void DeletePlayerData(const std::string& tag, int64_t dataId);
    void DeletePlayerDataAll(const std::string& tag);

    void ClearFastDataAll(const std::string& tag);  // indexes of the tag, which come back with the next query

    // While set, queries of the tag see each record through the overlay record with equal key fields.
    void setCoverMapping(const std::string& tag, const std::string& overlayTag,
                         const std::vector<std::string>& keyFields);
    void removeCoverMapping(const std::string& tag) { covers_.erase(tag); }

    // Announcing.
    void PauseAutoNotify() { autoNotify_ = false; }
    void ResumeAutoNotify();  // forgets what changed meanwhile
    void PauseNotify() { notifyPaused_ = true; }
    void ResumeNotify();
    void NotifyChange();

    // Login: syncs fill a second store while queries go on reading the first.
    void _createSwap();
    void _setUseSwap(bool on) { useSwap_ = on; }
    void _doSwap();
    int64_t PlayerId() const;  // of whoever asks
    int64_t m_nPlayerID = 0, m_nServerID = 0, lastPlayerID = 0;
    std::string m_sServerName;

    // Holds back the syncs of one server (the low byte of a sync's server key) until it is switched off
    // again.
    void SetDataCache(int serverIndex, bool on);
    bool IsDataCache(int serverIndex) const;

    void OnSyncData(const TqrNetMsg& message);
    void OnSyncDataByFilter(const TqrNetMsg& message);
    bool logFields = false;  // a line for every record and field of a sync; on while DEBUG is above 1

    const script::Methods* ScriptMethods() const override;

  private:
    friend class Record;
    struct ParsedSync;
    struct Store;
    struct Cover {
        std::string overlayTag;
        std::vector<std::string> keys;
    };
    void Receive(const TqrNetMsg& message, bool byFilter);
    ParsedSync Parse(const TqrNetMsg& message, bool byFilter) const;
    void Apply(ParsedSync& sync);
    void Announce(const std::string& tag, int64_t dataId, const RecordPtr& record);
    void ChangeLocally(Record& record, int column, const Datum& value);
    RecordTable* Table(const std::string& tag);
    std::vector<RecordPtr> Covered(const std::string& tag, const std::vector<RecordPtr>& records);

    std::map<std::string, std::unique_ptr<RecordSchema>, std::less<>> schemas_;
    std::shared_ptr<Store> current_, swap_;
    std::map<std::string, Cover> covers_;
    bool useSwap_ = false, autoNotify_ = true, notifyPaused_ = false;
    std::shared_ptr<ChangeSet> pending_;
};

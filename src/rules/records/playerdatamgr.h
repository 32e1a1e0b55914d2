// The client's copy of all records that the server keeps for the player. It is changed by the server's sync
// messages and by a few local writes. Every change is announced as PLAYERDATA_CHANGE.
#pragma once
#include "rules/managers.h"
#include "rules/records/notifydispatch.h"
#include "rules/records/recordsource.h"
#include "rules/records/recordtable.h"

class TqrNetMsg;

class PlayerDataMgr : public ManagerBase, public RecordSource {
  public:
    PlayerDataMgr();
    ~PlayerDataMgr() override;
    // The manager. Exists before its init(), because the clock and texts need a record source from the start.
    static const std::shared_ptr<PlayerDataMgr>& Instance();
    void init() override;

    // Queries of the selected record source (recordsource.h). Lists are ordered by dataId.
    RecordPtr GetPlayerData(const std::string& tag, int64_t dataId);
    RecordPtr GetPlayerDataOne(const std::string& tag, const RecordFilter& filter = {});
    std::vector<RecordPtr> GetPlayerDataAll(const std::string& tag, const RecordFilter& filter = {});
    int GetPlayerDataAmount(const std::string& tag, const RecordFilter& filter = {});
    RecordPtr FastGetPlayerData(const std::string& tag, const std::string& key, const Datum& value) {
        return GetPlayerDataOne(tag, {{key, value}});
    }
    static script::Table AsTable(const std::vector<RecordPtr>& records);  // by dataId
    const RecordSchema* Schema(const std::string& tag) const;  // null for an unknown tag
    std::vector<std::string> Tags() const;

    // Local deletions. They are announced like the server's.
    void DeletePlayerData(const std::string& tag, int64_t dataId);
    void DeletePlayerDataAll(const std::string& tag);

    void ClearFastDataAll(const std::string& tag);  // drops the tag's indexes; the next query rebuilds them

    // Lays the records of `overlayTag` over those of `tag`: queries return each record with the fields of
    // the overlay record that has the same values in the key fields. removeCoverMapping() ends this.
    void setCoverMapping(const std::string& tag, const std::string& overlayTag,
                         const std::vector<std::string>& keyFields);
    void removeCoverMapping(const std::string& tag) { covers_.erase(tag); }

    // Announcements.
    void PauseAutoNotify() { autoNotify_ = false; }
    void ResumeAutoNotify();  // discards the changes made while paused
    void PauseNotify() { notifyPaused_ = true; }
    void ResumeNotify();
    void NotifyChange();

    // During a login, syncs fill a second store while queries keep reading the first one.
    void _createSwap();
    void _setUseSwap(bool on) { useSwap_ = on; }
    void _doSwap();
    int64_t PlayerId() const { return TheRecordSource().SourcePlayerId(); }
    int64_t m_nPlayerID = 0, m_nServerID = 0, lastPlayerID = 0;
    std::string m_sServerName;

    // While on, syncs from this server (the low byte of a sync's server key) are held back. They are applied
    // when it is switched off.
    void SetDataCache(int serverIndex, bool on);
    bool IsDataCache(int serverIndex) const;

    void OnSyncData(const TqrNetMsg& message);
    void OnSyncDataByFilter(const TqrNetMsg& message);
    bool logFields = false;  // logs every record and field of a sync; set if DEBUG is above 1

    const script::Methods* ScriptMethods() const override;

    // The client's copy as a record source.
    RecordPtr FindRecord(const std::string& tag, int64_t dataId) override;
    std::vector<RecordPtr> SelectRecords(const std::string& tag, const RecordFilter& filter,
                                         size_t limit) override;
    uint64_t LastChangeNumber(const std::string& tag) override;
    int64_t SourcePlayerId() const override { return m_nPlayerID; }
    double SourceTime() const override;
    int64_t SourceTimeZone() const override;
    std::string DescribeForPlayer(const std::string& text, const std::string& translation,
                                  const std::vector<script::Value>& values) const override;
    int64_t MapOrLast(int64_t map) override;
    GuideWarMgr& Tutorial() override;
    bool IsFuncOpen(int64_t funcId) override;
    void HandleMissingConstant(const base::Mismatch& missing) override;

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
    std::vector<RecordPtr> ApplyOverlays(const std::string& tag, const std::vector<RecordPtr>& records);

    std::map<std::string, std::unique_ptr<RecordSchema>, std::less<>> schemas_;
    std::shared_ptr<Store> current_, swap_;
    std::map<std::string, Cover> covers_;
    std::map<int64_t, int64_t> lastMaps_;  // by player id
    bool useSwap_ = false, autoNotify_ = true, notifyPaused_ = false;
    std::shared_ptr<ChangeSet> pending_;
};

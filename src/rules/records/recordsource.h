// Selects whose records the rules read. The client has one player and one copy of that player's records
// (PlayerDataMgr). A server has many players: while a ScopedRecordSource exists, all rules use the records,
// the id and the time of its source.
//
//     ScopedRecordSource source(lord);
//     Soldiers().GetTeamFightPower(team);  // a team of this lord
#pragma once
#include "base/mismatch.h"
#include "rules/records/recordtable.h"

class GuideWarMgr;

class RecordSource {
  public:
    virtual ~RecordSource() = default;
    virtual RecordPtr FindRecord(const std::string& tag, int64_t dataId) = 0;
    virtual std::vector<RecordPtr> SelectRecords(const std::string& tag, const RecordFilter& filter,
                                                 size_t limit) = 0;
    // Returns a different number after a record of the tag has changed.
    virtual uint64_t LastChangeNumber(const std::string& tag) = 0;
    virtual int64_t SourcePlayerId() const = 0;
    virtual double SourceTime() const = 0;
    virtual int64_t SourceTimeZone() const = 0;
    // What GetDesc returns for a text with values. The player's client translates it, not a server.
    virtual std::string DescribeForPlayer(const std::string& text, const std::string& translation,
                                          const std::vector<script::Value>& values) const = 0;

    // What a client remembers beside the records. By default there is nothing, as on a server.
    virtual int64_t MapOrLast(int64_t map) { return map; }  // the last season's map if `map` is 0
    virtual GuideWarMgr& Tutorial();
    virtual bool IsFuncOpen(int64_t funcId);
    // Handles an unknown constant. A server refuses the request by throwing it; the client continues.
    virtual void HandleMissingConstant(const base::Mismatch& missing);
};

RecordSource& TheRecordSource();  // the client's copy unless a ScopedRecordSource exists

class ScopedRecordSource {
  public:
    explicit ScopedRecordSource(RecordSource& source);
    ~ScopedRecordSource();
    ScopedRecordSource(const ScopedRecordSource&) = delete;

  private:
    RecordSource* outer_;
};

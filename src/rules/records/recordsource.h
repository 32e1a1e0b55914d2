// Whose records the rules answer from. On a device there is one player and one copy of his records (PlayerDataMgr). A server
// answers many: while a ReadsFrom lives, every rule tells the truth about the records, the id and the time of whoever asks.
//
//     ReadsFrom him(lord);
//     Soldiers().GetTeamFightPower(team);      // his
#pragma once
#include "rules/records/recordtable.h"

class RecordSource {
  public:
    virtual ~RecordSource() = default;
    virtual RecordPtr FindRecord(const std::string& tag, int64_t dataId) = 0;
    virtual std::vector<RecordPtr> SelectRecords(const std::string& tag, const RecordFilter& filter,
                                                 size_t limit) = 0;
    // Another number whenever a record of the tag has changed
    virtual uint64_t ChangedAt(const std::string& tag) = 0;
    virtual int64_t SourcePlayer() const = 0;
    virtual int64_t SourceTime() const = 0;
    virtual int64_t SourceZone() const = 0;
};

class ReadsFrom {
  public:
    explicit ReadsFrom(RecordSource& source);
    ~ReadsFrom();
    ReadsFrom(const ReadsFrom&) = delete;

    static RecordSource* Current();  // null: the player's own copy

  private:
    RecordSource* outer_;
};

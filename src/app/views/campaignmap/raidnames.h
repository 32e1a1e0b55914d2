// How castles that can be raided are told apart by the colour of their names.
#pragma once
#include "engine/text.h"
#include "rules/records/records.h"

engine::Color RaidNameColor(const Record& target, engine::Color plain);  // a "raidtarget"
// The other side of a pairing in which the player stands at that site: a "raidgroup" seen from him.
class RaidOpponent {
  public:
    explicit RaidOpponent(int64_t site);
    explicit operator bool() const { return record_ != nullptr; }
    int64_t Int(const char* field) const { return record_->Int(field + side_); }
    const std::string& Text(const char* field) const { return record_->Text(field + side_); }

    // Both end in a screen of the raids; `done` runs when it has opened.
    void Investigate(std::function<void()> done) const;
    void Dispatch(std::function<void()> done) const;

  private:
    RecordPtr record_;
    std::string side_;
    int64_t site_;
};

// Colours for the names of castles that can be raided, and the opponents who own these castles.
#pragma once
#include "engine/text.h"
#include "record/names/city.h"
#include "rules/records/records.h"

engine::Color RaidNameColor(const record::raidtarget& target, engine::Color plain);

// The player's raid opponent at a site. Reads the opponent's side of the "raidgroup" record.
class RaidOpponent {
  public:
    explicit RaidOpponent(int64_t site);
    explicit operator bool() const { return record_ != nullptr; }
    int64_t Int(const char* field) const { return record_->Int(field + side_); }
    const std::string& Text(const char* field) const { return record_->Text(field + side_); }

    // These functions open a raid screen, then call `done`.
    void Investigate(Kept<void()> done) const;
    void PrepareDispatch(Kept<void()> done) const;

  private:
    RecordPtr record_;
    std::string side_;
    int64_t site_;
};

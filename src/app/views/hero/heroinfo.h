// A hero as the hero screens pass it to one another: one of the player's heroes, or only a template (level 1,
// no star), which can't be upgraded.
#pragma once
#include "config/heroes.h"
#include "record/names/army.h"
#include "rules/records/records.h"
#include "rules/tables/attributemap.h"

class HeroInfo {
  public:
    HeroInfo() = default;
    // `hero`: a "hero" record, any value with its dataId, or {isTmpl = true, tmplId}.
    explicit HeroInfo(const script::Value& hero);

    explicit operator bool() const { return bool(tmpl_); }
    PtrTo<record::hero> OwnedRecord() const;  // the current record; null for a template
    int64_t id() const { return id_; }
    int64_t tmplId() const { return tmplId_; }
    const config::hero& tmpl() const { return tmpl_; }
    int64_t quality() const { return tmpl_.quality(); }
    int star() const { return static_cast<int>(Field("star", 0)); }
    int level() const { return static_cast<int>(Field("level", 1)); }
    int64_t exp() const { return Field("exp", 0); }

    int64_t ExSkill() const;  // 0: none
    int64_t ExSkillLv() const;  // the skill's own level, without the bonus from talents
    AttributeMap Attributes(int star, int level) const;
    double ExtraSkillLevels(int64_t skillId) const;
    PtrTo<record::heroskill> SkillAt(int pos) const;
    bool IsSlotOpen(int pos) const;
    std::optional<int64_t> TalentAt(int pos) const;  // skill id; set by the template or chosen at random

    // Record and template merged into one, for tooltips and scripts.
    script::Value RecordWithTemplate() const { return merged_; }

  private:
    int64_t Field(const char* name, int64_t otherwise) const;

    int64_t id_ = 0, tmplId_ = 0;
    config::hero tmpl_;
    PtrTo<record::hero> record_;
    script::Value merged_;
};

// Returns how much an attribute rises per level. `attribute`: 1 attack, 2 defence, 3 magic, 4 soldiers.
std::string GrowthText(const config::hero& hero, int star, int attribute);

// All heroes of the player in the order of the lists, each with its `heroKey`.
script::Value OwnedHeroEntries();
std::string HeroKey(int64_t heroId);

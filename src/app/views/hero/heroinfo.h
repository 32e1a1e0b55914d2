// A hero as the hero screens hand it to one another: one of the player's, or only its template (level 1, no star), of which
// nothing can be raised.
#pragma once
#include "rules/records/records.h"
#include "rules/tables/attributemap.h"

class HeroInfo {
  public:
    HeroInfo() = default;
    // A "hero" record, anything that has its dataId, or {isTmpl = true, tmplId}.
    explicit HeroInfo(const script::Value& hero);

    explicit operator bool() const { return bool(tmpl_); }
    RecordPtr Owned() const;  // its record as it is now; null for a template's hero
    int64_t id() const { return id_; }
    int64_t tmplId() const { return tmplId_; }
    const script::Table& tmpl() const { return tmpl_; }
    int quality() const { return static_cast<int>(tmpl_.Int("quality")); }
    int star() const { return static_cast<int>(Field("star", 0)); }
    int level() const { return static_cast<int>(Field("level", 1)); }
    int64_t exp() const { return Field("exp", 0); }

    int64_t ExSkill() const;  // 0: none
    int64_t ExSkillLv() const;  // of its own, without what talents add
    AttributeMap Attributes(int star, int level) const;
    double ExtraLevels(int64_t skillId) const;
    RecordPtr SkillAt(int pos) const;
    bool IsSlotOpen(int pos) const;
    std::optional<int64_t> TalentAt(int pos) const;  // given by the template or rolled

    // Record and template as one, for tooltips and data texts.
    script::Value Merged() const { return merged_; }

  private:
    int64_t Field(const char* name, int64_t otherwise) const;

    int64_t id_ = 0, tmplId_ = 0;
    script::Table tmpl_;
    RecordPtr record_;
    script::Value merged_;
};

// By how much each level raises an attribute: 1 attack, 2 defence, 3 magic, 4 soldiers.
std::string GrowthText(const script::Table& hero, int star, int attribute);

// Every hero of the player in the order of the lists, each with its `heroKey`.
script::Value OwnedHeroEntries();
std::string HeroKey(int64_t heroId);

#include "app/views/hero/heroinfo.h"

#include "app/controls/binding.h"
#include "base/format.h"
#include "config/heroes.h"
#include "record/army.h"
#include "rules/hero/heromanager.h"

HeroInfo::HeroInfo(const script::Value& hero) {
    if (hero.IsNil()) return;
    tmplId_ = hero["tmplId"].Int();
    tmpl_ = Heroes().GetHeroTemplate(tmplId_);
    if (!hero["isTmpl"].IsTrue()) {
        id_ = hero["dataId"].Int();
        record_ = GetRecord<record::hero>(id_);
    }
    merged_ = MergeInfo({hero, tmpl_});
    if (!record_) merged_ = MergeInfo({merged_, script::Table::New({{"level", 1}, {"star", 0}})});
}

// Looks the record up each time, since a new login creates new records for the same heroes.
PtrTo<record::hero> HeroInfo::OwnedRecord() const {
    auto current = id_ ? GetRecord<record::hero>(id_) : nullptr;
    return current ? current : record_;
}

int64_t HeroInfo::Field(const char* name, int64_t otherwise) const {
    auto hero = OwnedRecord();
    return hero ? hero->Int(name) : otherwise;
}

int64_t HeroInfo::ExSkill() const {
    return record_ ? Field("exSkillTmplId", 0) : std::max<int64_t>(0, tmpl_.exSkill());
}
int64_t HeroInfo::ExSkillLv() const { return Field("exSkillLv", 1); }

std::string GrowthText(const config::hero& hero, int star, int attribute) {
    const config::herostar row = Heroes().GetStarUpgradeTmpl(hero.quality(), star);
    return base::Format("%0.2f",
                        GrowthPerLevel(hero, row, heroGrowth.at(static_cast<size_t>(attribute - 1))));
}

AttributeMap HeroInfo::Attributes(int star, int level) const {
    return Heroes().GetHeroAttrs(id_, tmplId_, star, level);
}

double HeroInfo::ExtraSkillLevels(int64_t skillId) const {
    return Heroes().GetHeroSkillExLevel(skillId, tmplId_, star(), id_);
}

PtrTo<record::heroskill> HeroInfo::SkillAt(int pos) const {
    return record_ ? OneRecord<record::heroskill>({.heroId = id_, .pos = pos}) : nullptr;
}

bool HeroInfo::IsSlotOpen(int pos) const {
    const config::skillplace row = Heroes().GetSkillPosOpenTmpl(quality(), pos);
    return record_ && row && star() >= row.star();
}

std::optional<int64_t> HeroInfo::TalentAt(int pos) const {
    if (int64_t fixed = tmpl_.talent().Sub(pos).skill()) return fixed;
    if (!record_) return {};
    auto rolled = OneRecord<record::herotalent>({.heroId = id_, .pos = pos});
    return rolled ? std::optional(rolled->tmplId()) : std::nullopt;
}

std::string HeroKey(int64_t heroId) { return "hero_" + std::to_string(heroId); }

script::Value OwnedHeroEntries() {
    std::vector<script::Value> entries;
    for (const auto& hero : Heroes().GetHeroList())
        entries.push_back(MergeInfo({script::Table::New({{"heroKey", HeroKey(hero->dataId())}}), hero}));
    return script::Table::List(entries);
}

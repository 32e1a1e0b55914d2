// Shows the medal, the name and the progress of an arena score group.
#pragma once
#include "app/controls/portraitutil.h"
#include "config/arena.h"
#include "engine/text.h"
#include "packages/mvc/scope.h"
#include "rules/tables/localization.h"
#include "rules/war/arenamgr.h"

inline void ShowMedal(engine::Node& medal, const config::medal& group) {
    const int64_t icon = group.icon();  // 0 above the highest group
    SetIcon(medal, icon > 0 ? "arena/" + std::to_string(icon) : "", {.async = false});
}
inline std::string ScoreGroupName(const config::medal& group) { return GetDesc(group.name()); }
inline void ShowScoreGroup(engine::Node& medal, const Maybe<engine::Text>& name, const config::medal& group) {
    ShowMedal(medal, group);
    name->SetText(ScoreGroupName(group));
}

// Progress of the score within its group. The highest group is always full.
struct GroupProgress {
    double have, span;
    float Percent() const { return span > 0 ? static_cast<float>(have * 100 / span) : 100; }
};
inline GroupProgress ProgressInScoreGroup(double score) {
    const ArenaMgr::Groups groups = Arena().getScoreGroupTmpl(score);
    const double from = groups.reached.score();
    return {score - from, (groups.next ? groups.next : groups.reached).score() - from};
}

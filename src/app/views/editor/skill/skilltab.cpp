#include "app/views/editor/templatetab.h"

namespace {

struct SkillTab final : TemplateTab {
    SkillTab()
        : TemplateTab({{"skill", "editor.skill.skilllistview"}, {"skill prop", "editor.skill.proppage"}}) {}
};

const ViewClass view{"editor.skill.skilltab", {}, Make<SkillTab>};

}  // namespace

#include "app/views/editor/templatetab.h"

namespace {

struct TeamTab final : TemplateTab {
    TeamTab()
        : TemplateTab({{"team", "editor.team.teamlistview"},
                       {"prop", "editor.team.teamproperty"},
                       {"soldier", "editor.team.soldierprop"}}) {}
};

const ViewClass view{"editor.team.teamtab", {}, Make<TeamTab>};

}  // namespace

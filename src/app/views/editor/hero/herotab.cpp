#include "app/views/editor/templatetab.h"

namespace {

struct HeroTab final : TemplateTab {
    HeroTab() : TemplateTab({{"hero", "editor.hero.herolistview"}, {"prop", "editor.hero.heroproperty"}}) {}
};

const ViewClass view{"editor.hero.herotab", {}, Make<HeroTab>};

}  // namespace

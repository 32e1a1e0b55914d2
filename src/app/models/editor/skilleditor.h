// Skills of soldiers and heroes. New skills have their times in seconds, the game's tables in milliseconds of
// combat time. Both are exported as milliseconds.
#pragma once
#include "app/models/editor/templatelist.h"

void ToMilliseconds(script::Table& record, const char* time);

class SkillEditor final : public TemplateEditor {
  public:
    SkillEditor();
};

#include "app/models/editor/skilleditor.h"
#include "app/models/editor/skilltargets.h"
#include "app/views/editor/paramproperty.h"

namespace {

struct TargetParam final : ParamProperty {
    TargetParam() : ParamProperty(GetManager<SkillEditor>().list, "target", TargetTemplates) {}
};

const ViewClass view{"editor.skill.targetparam", {}, Make<TargetParam>};

}  // namespace

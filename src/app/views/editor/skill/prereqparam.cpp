#include "app/models/editor/prereqtemplate.h"
#include "app/models/editor/skilleditor.h"
#include "app/views/editor/paramproperty.h"

namespace {

struct PreReqParam final : ParamProperty {
    PreReqParam() : ParamProperty(GetManager<SkillEditor>().list, "prereq", PreReqTemplates) {}
};

const ViewClass view{"editor.skill.prereqparam", {}, Make<PreReqParam>};

}  // namespace

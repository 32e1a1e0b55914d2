#include "app/models/editor/spelleditor.h"
#include "app/models/editor/spelltargets.h"
#include "app/views/editor/paramproperty.h"

namespace {

struct TargetParam final : ParamProperty {
    TargetParam() : ParamProperty(GetManager<SpellEditor>().list, "target", SpellTargetTemplates) {}
};

const ViewClass view{"editor.spell.targetparam", {}, Make<TargetParam>};

}  // namespace

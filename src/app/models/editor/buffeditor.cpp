#include "app/models/editor/buffeditor.h"

#include "app/models/editor/effecttemplate.h"
#include "app/models/editor/triggertemplate.h"

using script::Table;

namespace {

const ManagerClass<BuffEditor> buffEditor{"editor.buff.buffeditor"};

const TemplateKind effectKind{
    .configFolder = "buff/effect/",
    .exportFolder = "res/config/buff/effects/",
    .listChanged = NOTIFY_TAG::EDITOR_BUFF_EFFECTLIST_CHANGE,
    .selectionChanged = NOTIFY_TAG::EDITOR_BUFF_EFFECT_SELECT_CHANGE,
    .dataChanged = NOTIFY_TAG::EDITOR_BUFF_EFFECTDATA_CHANGE,
    .make = EffectDefault,
    .describe =
        [](const Table& effect) {
            auto kind = EffectTemplates.find(static_cast<int>(effect.Int("type", -1)));
            return kind == EffectTemplates.end() ? std::string() : kind->second.name;
        },
};

const TemplateKind triggerKind{
    .configFolder = "buff/trigger/",
    .exportFolder = "res/config/buff/triggers/",
    .listChanged = NOTIFY_TAG::EDITOR_BUFF_TRIGGERLIST_CHANGE,
    .selectionChanged = NOTIFY_TAG::EDITOR_BUFF_TRIGGER_SELECT_CHANGE,
    .dataChanged = NOTIFY_TAG::EDITOR_BUFF_TRIGGERDATA_CHANGE,
    .make = TriggerDefault,
    .describe =
        [](const Table& trigger) {
            Table effects = trigger.Sub("effectlist");
            return effects && effects.Length() > 0 ? "→ " + effects[1].Text() : std::string();
        },
    .toGame =
        [](Table& trigger) {  // without a formula for its chance, the game never fires a trigger
            if (!trigger.Has("trigprobfunc")) trigger.Set("trigprobfunc", "function(level) return 10000 end");
        },
};

}  // namespace

Table TriggerDefault() {
    return Table::New({{"delay", 0},
                       {"group", 1001},
                       {"inverval", 0},
                       {"maxtimes", 1},
                       {"effectlist", Table::New()},
                       {"timing", 1},
                       {"type", 0},
                       {"params", Table::New()}});
}

BuffEditor::BuffEditor() : effects(effectKind), triggers(triggerKind) {}

void BuffEditor::init() {
    effects.Load();
    triggers.Load();
}

void BuffEditor::Save() {
    const auto aloneWithEffects = effects.LockList(), aloneWithTriggers = triggers.LockList();
    const bool areEffectsSaved = effects.SaveList(), areTriggersSaved = triggers.SaveList();
    if (areEffectsSaved) effects.ExportToClient();
    if (areTriggersSaved) triggers.ExportToClient();
}

void BuffEditor::ExportToClient() {
    effects.ExportToClient();
    triggers.ExportToClient();
}

// Templates of buff effects and triggers, shared by all battles and by the screens that tell about them.
#pragma once
#include "battle/buff/templates.h"
#include "rules/managers.h"

class BuffManager : public ManagerBase {
  public:
    // Nothing when the template is missing or broken; what is broken is reported. The table as data texts read it is
    // its member `table`.
    battle::EffectTmplPtr GetBuffEffectTmpl(int tmplId) { return getter_->GetEffectTmpl(tmplId); }
    battle::TriggerTmplPtr GetBuffTriggerTmpl(int tmplId) { return getter_->GetTriggerTmpl(tmplId); }

    // For a battle field.
    const std::shared_ptr<battle::BuffGetter>& Getter() const { return getter_; }
    // The editor reads a template anew at every call, so that what was edited counts at once.
    void KeepTemplates(bool keep) { getter_ = std::make_shared<battle::BuffTables>(keep); }

    const script::Methods* ScriptMethods() const override;

  private:
    std::shared_ptr<battle::BuffGetter> getter_ = std::make_shared<battle::BuffTables>();
};

// Templates of buff effects and triggers, shared by all battles and by the screens that describe them.
#pragma once
#include "battle/buff/templates.h"
#include "rules/managers.h"

class BuffManager : public ManagerBase {
  public:
    // These return null if the template is missing or broken. A broken template is reported. The member
    // `table` of a template is its data table, for data scripts.
    battle::EffectTmplPtr GetBuffEffectTmpl(int tmplId) { return getter_->GetEffectTmpl(tmplId); }
    battle::TriggerTmplPtr GetBuffTriggerTmpl(int tmplId) { return getter_->GetTriggerTmpl(tmplId); }

    // Access to the templates for a battle field.
    const std::shared_ptr<battle::BuffGetter>& GetBuffGetter() const { return getter_; }
    // Sets whether templates are cached. The editor turns this off: templates are then read again on every
    // call, so that changes take effect at once.
    void SetTemplateCaching(bool keep) { getter_ = std::make_shared<battle::BuffTables>(keep); }

    const script::Methods* ScriptMethods() const override;

  private:
    std::shared_ptr<battle::BuffGetter> getter_ = std::make_shared<battle::BuffTables>();
};

#include "app/controls/app.h"
#include "app/models/editor/teameditor.h"
#include "app/views/editor/templatetab.h"

namespace {

class TeamEditView final : public TemplateEditView {
  public:
    TeamEditView() : TemplateEditView("editor.team.teamtab", 960, [] { GetManager<TeamEditor>().Save(); }) {}

  private:
    void onCreate(CallArgs args) override {
        TemplateEditView::onCreate(args);
        ViewPtr preview = AppStatic->createView("editor.team.preview");
        preview->SetPosition(480, 320);
        preview->SetScale(0.5f);
        AddChild(preview);
    }
};

const ViewClass teamEditView{"editor.team.teameditview", {.autoLayout = true}, Make<TeamEditView>};

}  // namespace

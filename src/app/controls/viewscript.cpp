// Functions with which scripts in the data use views: they bind layouts, open popups and tooltips, and create
// rich texts.
#include "app/controls/binding.h"
#include "app/controls/hintbase.h"
#include "app/controls/listenerlist.h"
#include "app/controls/markup.h"
#include "app/controls/popup.h"
#include "app/controls/scriptmodule.h"
#include "engine/engine.h"
#include "engine/othertext.h"
#include "script/colors.h"
#include "script/points.h"

namespace {

using engine::New;
using engine::Node;
using engine::NodePtr;
using engine::RichText;
using script::Args;
using script::Field;
using script::Function;
using script::Method;
using script::Object;
using script::Table;
using script::Value;

// ---- layouts

// Registers a script's function as a special init. The function gets the node that the scope belongs to, the
// node, the init's name and the view. A node that it returns replaces the original one.
void RegisterInitFromScript(const std::string& name, const Function& init) {
    RegisterSpecialInit(name,
                        [init](Scope& scope, const NodePtr& node, const std::string& own, ViewBase& view) {
                            return init(scope.Root().Self(), node, own, view.Self()).As<Node>();
                        });
}

const ScriptModule bindingModule{
    "component.viewUtil",
    {{"BindComponent", Method<&BindComponent>},
     {"UpdateComponent", Method<&UpdateComponent>},
     {"RegisterSpecialInit", script::Calling<Method<&RegisterInitFromScript>, 1>},
     {"BindRichText",
      Method<[](const Value&, engine::Text& node) { return engine::ReplaceWithRichText(node); }>}}};
// This module is empty, because all special inits exist from the start.
const ScriptModule moreInitsModule{"component.autoViewUtil", {}};

// ---- popups

Value OpenPopups() {
    Table open = Table::New();
    for (ViewBase* popup : ShownSecondaryViews()) {
        Node* parent = popup->Parent();
        open.Append(Table::New({{"parent", parent ? parent->Self() : nullptr}, {"view", popup->Self()}}));
    }
    return open;
}

const ScriptModule popupsModule{
    "component.secondaryview",
    {{"OpenSecondaryView",
      Method<[](Node& parent, ViewBase& popup, std::optional<int> dim, std::optional<int> z,
                const std::function<void()>& touchedOutside, bool anyTouch) {
          if (popup.Parent()) return;  // the popup has opened itself
          const PopupOptions usual;
          OpenSecondaryView(parent, popup,
                            {.dim = std::clamp(dim.value_or(usual.dim), 0, 255),
                             .z = z.value_or(usual.z),
                             .onTouchOutside = touchedOutside,
                             .anyTouch = anyTouch});
      }>},
     {"CloseSecondaryView", Method<[](const Value&, ViewBase& popup) { CloseSecondaryView(popup); }>},
     {"CloseAll", Method<&CloseAllSecondaryViews>},
     {"openingView", Field<&OpenPopups>},
     {"openListener", Field<&ListenerList<&OnSecondaryViewChange>>}}};

// ---- tooltips

Table HintSides() {
    return Table::New({{"LEFT", static_cast<int>(HintSide::Left)},
                       {"RIGHT", static_cast<int>(HintSide::Right)},
                       {"UP", static_cast<int>(HintSide::Up)},
                       {"DOWN", static_cast<int>(HintSide::Down)}});
}

const ScriptModule hintsModule{"HintBase",
                               {{"DIRECTION", Field<&HintSides>},
                                {"changeListener", Field<&ListenerList<&HintBase::OnChange>>},
                                {"CloseHint", Method<&HintBase::CloseHint>}}};

// ---- rich texts

const ScriptModule richTextsModule{"component.richtext", {{"ParseFace", Method<&ParseFace>}}};
const ScriptModule richTextModule{
    "component.richtext.RichText",
    {{"create", Method<[](const std::string& text, float width, const Table& color, const Value& opacity,
                          std::optional<std::string> font, const Value& size) {
          auto rich = New<RichText>();
          rich->SetMaximumWidth(std::max(0.f, width));
          rich->SetDefaults({.color = color ? script::ReadColor(color) : engine::Color(),
                             .opacity = static_cast<uint8_t>(opacity.Int(255)),
                             .font = font.value_or(""),
                             .fontSize = static_cast<int>(size.Int(20))});
          rich->SetText(text);
          return rich;
      }>}}};

}  // namespace

// ---- tooltips

const script::Methods* HintBase::ScriptMethods() const {
    static const script::Methods methods{
        {{"DIRECTION", Field<&HintSides>},
         {"changeListener", Field<&ListenerList<&HintBase::OnChange>>},
         {"ShowHint",
          [](Object& hint, Args args) {
              const Table size = args[2].AsTable();
              dynamic_cast<HintBase&>(hint).ShowHint(
                  script::ReadPoint(args[0].AsTable()), static_cast<HintSide>(args[1].Int()),
                  {static_cast<float>(size.Number("width")), static_cast<float>(size.Number("height"))});
          }},
         {"HideHint", Method<&HintBase::HideHint>},
         {"CloseHint", Method<&HintBase::CloseHint>},
         {"UpdateContentSize", Method<&HintBase::UpdateContentSize>}},
        ViewBase::ScriptMethods()};
    return &methods;
}

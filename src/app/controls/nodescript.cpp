// What data texts do with nodes that they hold.
#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/listening.h"
#include "app/controls/markup.h"
#include "app/controls/popup.h"
#include "app/controls/portraitutil.h"
#include "app/controls/qualityutil.h"
#include "app/controls/scriptmodule.h"
#include "app/controls/viewcache.h"
#include "app/controls/viewfunctions.h"
#include "rules/tables/localization.h"

namespace {

using engine::Node;
using engine::NodePtr;
using engine::Text;
using script::Args;
using script::Function;
using script::Method;
using script::Object;
using script::Results;
using script::Table;
using script::Value;
using Action = std::function<void()>;

// Gives back the node that it was called with; nothing when the function refuses.
template <auto function, auto... absent>
Results OnNode(Object& self, Args args) {
    const Results done = script::Call<function, absent...>(self, args);
    return done.first == Value(false) ? Results() : Results(args[0]);
}

Table ColourTable(engine::Color colour) {
    return Table::New({{"r", colour.r}, {"g", colour.g}, {"b", colour.b}});
}
engine::Color ColourOf(const Table& colour) {
    const auto part = [&](const char* name) { return static_cast<uint8_t>(colour.Int(name)); };
    return {part("r"), part("g"), part("b")};
}

const ScriptModule qualitiesModule{
    "component.qualityUtil",
    {{"GetQualityColor", Method<[](int quality) { return ColourTable(GetQualityColor(quality)); }>},
     {"GetSoldierQualityColor",
      Method<[](int quality) { return ColourTable(GetSoldierQualityColor(quality)); }>},
     {"GetQualityByColor", Method<[](const Table& colour) { return GetQualityByColor(ColourOf(colour)); }>},
     {"SetSpriteQuality", OnNode<&SetSpriteQuality>},
     {"SetTextQuality", OnNode<&SetTextQuality>},
     {"SetQuality", OnNode<&SetQuality, true>},
     {"SetSoliderQuality", OnNode<&SetSoliderQuality, true>},
     {"SetHeroImageQuality", Method<&SetHeroImageQuality>},
     {"SetTiredColor", Method<&SetTiredColor>},
     {"GetTiredEffect", Method<&GetTiredEffect>},
     {"GetTiredIcon", Method<&GetTiredIcon>}}};

const ScriptModule looksModule{
    "component.colorUtil",
    {{"GrayNode", Method<[](Node& node, bool gray, std::optional<bool> recurse, std::optional<bool> sticky) {
          GrayNode(node, gray, recurse.value_or(true), sticky);
      }>},
     {"SetNodeOverlay", Method<&SetNodeOverlay, true>}}};

const ScriptModule picturesModule{
    "component.portraitUtil",
    {{"GetIconNode", Method<&GetIconNode, 1>},
     {"SetIcon",  // by its name, or by a function that gives a whole path
      OnNode<[](Node& node, const Value& icon, const std::string& stencil, std::optional<std::string> ext,
                const Value&, bool async) {
          const Function chosen = icon.AsFunction();
          const Value name = chosen ? chosen() : icon;
          return SetIcon(
              node, name.IsNil() ? "" : name.Text(),
              {.stencil = stencil, .ext = ext.value_or(".png"), .async = async, .exact = bool(chosen)});
      },
             true>},
     {"SetIconCompleteCallBack", Method<&SetIconCompleteCallBack>},
     {"SetSoldierModel", OnNode<&SetSoldierModel>},
     {"IsSkeletonExist", Method<&IsSkeletonExist>},
     {"SetSkeletonAnima", OnNode<[](Node& node, const std::string& path, std::optional<std::string> animation,
                                    const Action& ended, const Action& started) {
          return SetSkeletonAnima(node, path, animation.value_or("animation"), ended, started);
      }>}}};

const ScriptModule cachedViewsModule{
    "component.viewCache", {{"create", Method<&CacheView>}, {"BuildCacheTex", Method<&BuildCacheTex>}}};

// With its place among the scene's children, and how many those are.
Results SceneView(const std::string& name) {
    const ViewPtr view = FindSceneView(name);
    if (!view) return {};
    const std::vector<NodePtr>& all = view->Parent()->Children();
    const auto place = std::ranges::find(all, NodePtr(view)) - all.begin() + 1;
    return {view, static_cast<int>(place), static_cast<int>(all.size())};
}

const ScriptModule nodesModule{
    "component.viewUtil",
    {{"FindSceneView", Method<&SceneView>},
     {"SearchUINode", Method<&SearchUINode>},
     {"SetScreenTouch", Method<[](const Action& touched, Node* node) {
          SetScreenTouch(touched, node ? node->Self() : nullptr);
      }>},
     {"MergeInfo", [](Object&, Args args) { return MergeInfo(ListOf(args)); }},
     {"SetLocalString",
      [](Object&, Args args) {
          SetLocalText(args[0].Need<Text>(), ListOf(args.From(1)));
          return args[0];
      }},
     {"SetSpriteFrame", OnNode<[](Node& node, std::optional<std::string> frame) {
          node.SetVisible(frame.has_value());
          if (auto* image = dynamic_cast<engine::Image*>(&node); image && frame)
              image->SetPicture(localization.DoApplyPicResourceObject(*frame));
      }>},
     {"ApplyDesc", Method<[](const std::string& text, const Table& parameters) {
          std::map<std::string, double> values;
          for (const script::Entry& value : parameters.Entries())
              values[value.key.Text()] = value.value.Number();
          return ApplyDesc(text, values);
      }>},
     {"CheckLongString", Method<&CheckLongString>},
     {"CenterWithParent", Method<&CenterWithParent>},
     {"SetSimpleSkeleton", Method<&SetSimpleSkeleton>},
     {"CreateRadialProgress", Method<&CreateRadialProgress>},
     {"CreateUIView", Method<&CreateUIView>},
     {"CallLater", Method<&CallLater>},
     {"DelayCallQueue", Method<&DelayCallQueue>},
     {"SetFrequenceCall", Method<&SetFrequenceCall>},
     {"SafeAckFunc", Method<[](Node& node, const Function& function, bool keep) {
          const auto call = SafeAckFunc(node, [function](Args args) { function.Call(args); }, keep);
          return Function::Native([call](Args args) { return call(args), Results(); });
      }>}}};

}  // namespace

Value ViewFunction(std::string_view name) {
    static const std::map<std::string_view, const char*> functions{
        {"SetIcon", "component.portraitUtil"},      {"SetQuality", "component.qualityUtil"},
        {"GrayNode", "component.colorUtil"},        {"SetLocalString", "component.viewUtil"},
        {"SetSpriteFrame", "component.viewUtil"},   {"CreateRadialProgress", "component.viewUtil"},
        {"ApplyDesc", "component.viewUtil"},        {"SafeAckFunc", "component.viewUtil"},
        {"SetSimpleSkeleton", "component.viewUtil"}};
    const auto found = functions.find(name);
    if (found == functions.end()) return {};
    const script::ObjectPtr module = ScriptModule::Find(found->second).AsObject();
    return Function::Native(
        [module, call = module->FindMember(name)->call](Args args) { return call(*module, args); });
}

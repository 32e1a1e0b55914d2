// Functions with which scripts in the data change nodes.
#include "app/controls/autoswitch.h"
#include "app/controls/binding.h"
#include "app/controls/callqueue.h"
#include "app/controls/colorutil.h"
#include "app/controls/fillwords.h"
#include "app/controls/floatview.h"
#include "app/controls/letters.h"
#include "app/controls/listening.h"
#include "app/controls/markup.h"
#include "app/controls/measuredbox.h"
#include "app/controls/pager.h"
#include "app/controls/popup.h"
#include "app/controls/portraitutil.h"
#include "app/controls/qualityutil.h"
#include "app/controls/rowplaces.h"
#include "app/controls/scriptmodule.h"
#include "app/controls/viewcache.h"
#include "app/controls/viewfunctions.h"
#include "engine/device.h"
#include "engine/engine.h"
#include "rules/tables/localization.h"
#include "script/colors.h"
#include "script/points.h"

namespace {

using engine::Node;
using engine::NodePtr;
using engine::Text;
using engine::Vec2;
using script::Args;
using script::Calling;
using script::Function;
using script::Method;
using script::Object;
using script::Results;
using script::Table;
using script::Value;
using Action = Kept<void()>;

// Calls `function` for a script and returns the node, which is its first argument. Returns nothing if
// `function` returns false.
template <auto function, auto... absent>
Results ReturningNode(Object& self, Args args) {
    const Results done = script::Call<function, absent...>(self, args);
    return done.first == Value(false) ? Results() : Results(args[0]);
}

const ScriptModule qualitiesModule{
    "component.qualityUtil",
    {{"GetQualityColor", Method<[](int quality) { return script::ColorTable(GetQualityColor(quality)); }>},
     {"GetSoldierQualityColor",
      Method<[](int quality) { return script::ColorTable(GetSoldierQualityColor(quality)); }>},
     {"GetQualityByColor",
      Method<[](const Table& colour) { return GetQualityByColor(script::ReadColor(colour)); }>},
     {"SetSpriteQuality", ReturningNode<&SetSpriteQuality>},
     {"SetTextQuality", ReturningNode<&SetTextQuality>},
     {"SetQuality", ReturningNode<&SetQuality, true>},
     {"SetSoliderQuality", ReturningNode<&SetSoliderQuality, true>},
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

// A picture's name, or a function that returns a whole path.
struct PictureName {
    std::string name;
    bool isExact;
    static PictureName From(const Value& given) {
        const Function chosen = given.AsFunction();
        const Value name = chosen ? chosen() : given;
        return {name.IsNil() ? "" : name.Text(), bool(chosen)};
    }
    IconOptions ToIconOptions(const std::string& stencil, const std::optional<std::string>& ext,
                              std::optional<Vec2> anchor, bool async) const {
        return {stencil, ext.value_or(".png"), anchor.value_or(Vec2{0.5f, 0.5f}), async, isExact};
    }
};

const ScriptModule picturesModule{
    "component.portraitUtil",
    {{"GetIconNode", Method<&GetIconNode, 1>},
     {"SetIcon", ReturningNode<[](Node& node, const PictureName& icon, const std::string& stencil,
                                  std::optional<std::string> ext, std::optional<Vec2> anchor, bool async) {
          return SetIcon(node, icon.name, icon.ToIconOptions(stencil, ext, anchor, async));
      },
                               true>},
     {"CreateClipping", Method<[](Node& node, const PictureName& stencil, std::optional<std::string> ext,
                                  std::optional<Vec2> anchor, bool async) {
          Node* clipping = CreateClipping(node, stencil.name, stencil.ToIconOptions("", ext, anchor, async));
          return clipping ? Value(clipping->Self()) : Value();
      },
                               true>},
     {"SetIconCompleteCallBack", Method<&SetIconCompleteCallBack>},
     {"SetSoldierModel", ReturningNode<&SetSoldierModel>},
     {"IsSkeletonExist", Method<&IsSkeletonExist>},
     {"SetSkeletonAnima",
      ReturningNode<[](Node& node, const std::string& path, std::optional<std::string> animation,
                       const Action& ended, const Action& started) {
          return SetSkeletonAnima(node, path, animation.value_or("animation"), ended, started);
      }>}}};

const ScriptModule cachedViewsModule{
    "component.viewCache", {{"create", Method<&CacheView>}, {"BuildCacheTex", Method<&BuildCacheTex>}}};

// Returns the view, its place among the scene's children, and their number.
Results FindViewAndPlace(const std::string& name) {
    const ViewPtr view = FindSceneView(name);
    if (!view) return {};
    const std::vector<NodePtr>& all = view->Parent()->Children();
    const auto place = std::ranges::find(all, NodePtr(view)) - all.begin() + 1;
    return {view, static_cast<int>(place), static_cast<int>(all.size())};
}

const ScriptModule nodesModule{
    "component.viewUtil",
    {{"FindSceneView", Method<&FindViewAndPlace>},
     {"SearchUINode", Method<&SearchUINode>},
     {"MergeInfo", [](Object&, Args args) { return MergeInfo(ListOf(args)); }},
     {"CenterWithParent", Method<&CenterWithParent>},
     {"SetContentSizeWithChildren", Method<[](Node& node) {
          const engine::Rect box = BoxWithDescendants(node);
          node.SetSize({box.width, box.height});
      }>},
     {"isCutout", Method<[] { return 0 < engine::TheDevice().cutout; }>},
     {"getCutoutOffset", Method<[] { return engine::designSize.height * 44 / 375; }>}}};

const ScriptModule wordsModule{
    "component.viewUtil",
    {{"SetLocalString",
      [](Object&, Args args) {
          if (const auto rich = args[0].As<engine::RichText>())
              SetLocalText(*rich, ListOf(args.From(1)));
          else
              SetLocalText(script::Argument<Text>(args, 0), ListOf(args.From(1)));
          return args[0];
      }},
     {"ApplyDesc", Method<[](const std::string& text, const Table& parameters) {
          std::map<std::string, double> values;
          for (const script::Entry& value : parameters.Entries())
              values[value.key.Text()] = value.value.Number();
          return CalculateDesc(text, values);
      }>},
     {"CheckLongString", Method<&CheckLongString>},
     {"GetStringLen", Method<[](const std::string& text) -> Results {
          const StringLength length = GetStringLen(text);
          return {length.characters, length.width};
      }>},
     {"IsStringChn", Method<[](const std::string& text) {
          const StringLength length = GetStringLen(text);
          return length.characters < length.width;
      }>},
     {"SetSpriteFrameStr", Method<[](Node& node, const std::string& text, float spacing,
                                     std::optional<Vec2> anchor, std::optional<std::string> letters) {
          const LetterStyle usual;
          SetSpriteFrameStr(node, text,
                            {spacing, anchor.value_or(usual.anchor), letters.value_or(usual.letters)});
      }>},
     {"ForEachSpriteFrameSpr", Method<[](Node& node, const Function& function) {
          ForEachSpriteFrameSpr(node, [&](engine::Image& letter) { function(letter.Self()); });
      }>},
     // Scripts call this to forget the sizes of pictures. Sizes are stored with the pictures, so unused
     // pictures are freed.
     {"ClearSprFrameExist", Method<[] { engine::ThePictures().PurgeUnused(); }>}}};

const ScriptModule viewPicturesModule{
    "component.viewUtil",
    {{"SetSpriteFrame", ReturningNode<[](Node& node, std::optional<std::string> frame) {
          node.SetVisible(frame.has_value());
          if (auto* image = dynamic_cast<engine::Image*>(&node); image && frame) image->SetPicture(*frame);
      }>},
     {"SetSimpleSkeleton", Method<[](Node* parent, const std::string& folder) {
          return parent ? Value(SetSimpleSkeleton(*parent, folder)) : Value();
      }>},
     {"PlayTimePartical", Method<&PlayTimePartical, 1, 0.25, 1>},
     {"CreateRadialProgress", Method<&CreateRadialProgress>},
     {"CreateUIView", Method<&CreateUIView>},
     {"GetAnimationDirection", Method<&GetAnimationDirection>}}};

// ---- touches and time

// Pages through a script's list with two arrows, the view's members btSwapLeft and btSwapRight.
void AddPageArrows(Node& view, const Table& list, int start,
                   const std::function<void(const Value& element, int index)>& show, bool managesArrows,
                   Node* sliding, bool swipes) {
    const Value members = view.Self();
    view.ScriptSet("dataAry", list);
    SetSwapDataAction({.view = view,
                       .left = members["btSwapLeft"].GetOrThrow<engine::Widget>(),
                       .right = members["btSwapRight"].GetOrThrow<engine::Widget>(),
                       .count = list.Length(),
                       .show = [list, show](int index) { show(list[index + 1], index + 1); },
                       .start = start - 1,
                       .managesArrows = managesArrows,
                       .swipes = swipes,
                       .sliding = sliding});
}

const ScriptModule motionsModule{
    "component.viewUtil",
    {{"SetSwapDataAction", Method<&AddPageArrows>},
     {"SetScreenTouch", Method<[](const Action& touched, Node* node) {
          SetScreenTouch(touched, node ? node->Self() : nullptr);
      }>},
     {"FloatView",
      Method<[](Node& parent, Node& node) { FloatView(parent, node.Self(), node.Box().height); }>},
     {"CompAutoSwitch", Method<[](Node& node, const std::vector<Node*>& nodes,
                                  const std::vector<std::function<bool()>>& tests) {
          std::vector<Alternative> alternatives;
          for (size_t i = 0; i < std::min(nodes.size(), tests.size()); ++i)
              alternatives.push_back({nodes[i]->Self(), tests[i]});
          CompAutoSwitch(node, alternatives);
      }>}}};

// A function that does nothing after the node was cleaned up, and runs only once unless `keep` is set.
Function MakeNodeCallback(Node& node, const Function& function, bool keep) {
    const auto call = node.WeakCallback([function, keep, done = false](Args args, auto& results) mutable {
        if (!std::exchange(done, true) || keep) results = function.CallAll(args);
    });
    return Function::Native([call](Args args) {
        std::vector<Value> results;
        call(args, results);
        return Results(results);
    });
}

const ScriptModule deferredModule{
    "component.viewUtil",
    {{"CallLater", Calling<Method<&CallLater>, 0>},
     {"DelayCallQueue", Calling<Method<&QueueCall, 0.01>, 0>},
     {"SetFrequenceCall", Method<&SetFrequenceCall>},
     {"SafeAckFunc", Calling<Method<&MakeNodeCallback>, 1>},
     {"extendEnterFrame", Method<[](Node& node) {  // adds functions to the node itself
          const auto add = [&](const char* name, script::Member member) {
              node.ScriptSet(name, Function::Native([name, call = member.call](Args args) {
                                 return call(script::Argument<Node>(args.WithCallee(name), 0),
                                             args.WithCallee(name));
                             }));
          };
          add("addEnterFrame", Method<&addEnterFrame>);
          add("removeEnterFrame", Method<&removeEnterFrame>);
          add("onEnterFrame", Method<&onEnterFrame>);
      }>}}};

}  // namespace

Value FindViewFunction(std::string_view name) {
    static const std::map<std::string_view, const char*> functions{
        {"SetIcon", "component.portraitUtil"},      {"SetQuality", "component.qualityUtil"},
        {"GrayNode", "component.colorUtil"},        {"SetLocalString", "component.viewUtil"},
        {"SetSpriteFrame", "component.viewUtil"},   {"CreateRadialProgress", "component.viewUtil"},
        {"ApplyDesc", "component.viewUtil"},        {"SafeAckFunc", "component.viewUtil"},
        {"SetSimpleSkeleton", "component.viewUtil"}};
    const auto found = functions.find(name);
    if (found == functions.end()) return {};
    const script::ObjectPtr module = ScriptModule::Find(found->second).AsObject();
    return Function::Native([module, name = found->first, call = module->FindMember(name)->call](Args args) {
        return call(*module, args.WithCallee(name));
    });
}

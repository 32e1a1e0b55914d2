#include "app/controls/viewfunctions.h"

#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/listening.h"
#include "app/controls/markup.h"
#include "app/controls/portraitutil.h"
#include "app/controls/qualityutil.h"
#include "rules/tables/localization.h"

using namespace engine;
using script::Args;
using script::Function;
using script::Value;

namespace {

bool OrTrue(const Value& value) { return value.IsNil() || value.Truth(); }

Value ShowIcon(Args args) {
    const Function chosen = args[1].AsFunction();
    const Value icon = chosen ? chosen() : args[1];
    IconOptions options{.async = OrTrue(args[5]), .exact = static_cast<bool>(chosen)};
    if (!args[2].IsNil()) options.stencil = args[2].Text();
    if (!args[3].IsNil()) options.ext = args[3].Text();
    return SetIcon(args[0].Need<Node>(), icon.IsNil() ? "" : icon.Text(), options) ? args[0] : Value();
}

Value ShowQuality(Args args) {
    SetQuality(args[0].Need<Node>(), static_cast<int>(args[1].Int()), OrTrue(args[2]));
    return args[0];
}

Value ShowGray(Args args) {
    std::optional<bool> sticky;
    if (!args[3].IsNil()) sticky = args[3].Truth();
    GrayNode(args[0].Need<Node>(), args[1].Truth(), OrTrue(args[2]), sticky);
    return {};
}

Value FillText(Args args) {
    const Args values = args.From(1);
    SetLocalText(args[0].Need<engine::Text>(), std::vector<Value>(values.begin(), values.end()));
    return args[0];
}

Value ShowFrame(Args args) {
    auto& node = args[0].Need<Node>();
    node.SetVisible(!args[1].IsNil());
    if (auto* image = dynamic_cast<Image*>(&node); image && !args[1].IsNil())
        image->SetPicture(localization.DoApplyPicResourceObject(args[1].Text()));
    return args[0];
}

Value Describe(Args args) {
    std::map<std::string, double> parameters;
    for (const script::Entry& entry : args[1].AsTable().Entries())
        parameters[entry.key.Text()] = entry.value.Number();
    return ApplyDesc(args[0].Text(), parameters);
}

Value WhileNodeLives(Args args) {
    const auto call = SafeAckFunc(
        args[0].Need<Node>(), [function = args[1].AsFunction()](Args given) { function.Call(given); },
        args[2].Truth());
    return Function::Native([call](Args given) { return call(given), Value(); });
}

}  // namespace

Value ViewFunction(std::string_view name) {
    using Call = Value (*)(Args args);
    static const std::map<std::string_view, Call> functions{
        {"SetIcon", ShowIcon},
        {"SetQuality", ShowQuality},
        {"GrayNode", ShowGray},
        {"SetLocalString", FillText},
        {"SetSpriteFrame", ShowFrame},
        {"CreateRadialProgress",
         [](Args args) { return Value(CreateRadialProgress(args[0].Need<Image>())); }},
        {"ApplyDesc", Describe},
        {"SafeAckFunc", WhileNodeLives},
        {"SetSimpleSkeleton",
         [](Args args) { return Value(SetSimpleSkeleton(args[0].Need<Node>(), args[1].Text())); }},
    };
    const auto found = functions.find(name);
    return found == functions.end() ? Value() : Value(Function::Native(found->second));
}
